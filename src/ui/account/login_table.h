/*
 * Declares the registration of the login windows with a window manager.
 */
#pragma once

class UIWindowManager;

void AddLoginWindows(UIWindowManager& manager);
