// Entry point of the client.
#pragma once

// Registers all types of assets and components, and opens the folder "Resources", whose assets need no bundles.
void OpenResources();

// Calls OpenResources() first.
void LoadFirstScene();
