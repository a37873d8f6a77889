// Starts the game once its configuration is loaded.
#pragma once

struct BDLauncherBridge {
    static void Start();  // called again after an update, with the same managers
};
