#pragma once

#include <string>

#include "base/tracked.h"

class WhileShown;

// Checks isOpen every second until the window hides. When it returns false, shows the message textId, and calls `leave`
// after the player has confirmed the message.
void LeaveWhenOver(WhileShown& window, const Callback<bool()>& isOpen, const std::string& textId,
                   const Callback<void()>& leave);

void HidePopUpsOfMode();  // closes everything above the mode's window
