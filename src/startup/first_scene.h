// Where the client begins.
#pragma once

// Makes all kinds of assets and components known, and opens those that are needed before the bundles.
void OpenResources();

// Does that and loads the first scene, whose component goes on from there.
void LoadFirstScene();
