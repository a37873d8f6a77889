// Starts the game once its configuration is loaded: creates, initialises and starts all managers.
#pragma once

struct BDLauncherBridge {
    static void Start();  // called again after an update, for the same managers
};
