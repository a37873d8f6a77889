// All windows and UI components of the game, gathered from the files that they stand in.
#pragma once

class UIWindowManager;

void AddUITypes();  // the classes of layouts, the gathered classes that data files name, the UI's kinds of assets
void AddWindows(UIWindowManager& manager);
