// All windows and UI components of the game, each listed in the table of its folder.
#pragma once

class UIWindowManager;

void AddUITypes();  // the classes of the components, and the kinds of assets that the UI reads
void AddWindows(UIWindowManager& manager);
