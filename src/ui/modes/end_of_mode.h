// The windows of a mode that closes send the player out.
#pragma once

#include <string>

#include "base/tracked.h"

class WhileShown;

// A box says so when it is over, and leaves when he confirms. Anew for each level that the window shows. A mode that
// only goes on with the next day has not closed, and a battle that is just beginning is not taken from him.
void LeaveWhenOver(WhileShown& window, const Callback<bool()>& isOpen, const std::string& textId,
                   const Callback<void()>& leave);

void HidePopUpsOfMode();  // his presets, a series that he sets up: what lies over the window goes before it
