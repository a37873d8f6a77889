/*
 * Declares the one call that registers the physics components by name.
 */
#pragma once

void AddPhysicsComponents();
