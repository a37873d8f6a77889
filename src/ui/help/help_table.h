/*
 * Declares the function that registers the help windows with a manager.
 */
#pragma once

class UIWindowManager;

void AddHelpWindows(UIWindowManager& manager);
