#pragma once

#include <string>

#include "base/tracked.h"

class WhileShown;

// When isOpen returns false, shows the message textId, and calls `leave` when the player confirms it. Call this again
// for each level that the window shows.
void LeaveWhenOver(WhileShown& window, const Callback<bool()>& isOpen, const std::string& textId,
                   const Callback<void()>& leave);

void HidePopUpsOfMode();  // closes everything above the mode's window
