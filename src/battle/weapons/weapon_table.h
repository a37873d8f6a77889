// Makes the components of weapons, projectiles and skill effects known to the readers of text files.
#pragma once

void AddWeaponComponents();
