// Brings the game up when its configuration is there: makes all managers, initialises and starts them.
#pragma once

struct BDLauncherBridge {
    static void Start();  // again after an update, on the same managers
};
