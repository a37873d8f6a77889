// Entry point of the client.
#pragma once

// Registers all types of assets and components, and opens the resources needed before the bundles.
void OpenResources();

// Calls OpenResources() first.
void LoadFirstScene();
