/*
 * Declares the call that registers the shared windows with a manager.
 */
#pragma once

class UIWindowManager;

void AddCommonWindows(UIWindowManager& manager);
