// Links in mail, such as to a survey or to the support desk, and what they tell of the player.
#pragma once

#include <string>

#include "base/tracked.h"

// Calls back when the player has been there, or at once for a link that the game does not open.
void HandleLink(std::string url, Callback<void()> onLinkComplete);

// Turns "{{body}}I am {{playerid}}{{/body}}" into the part "body=I%20am%20…" of a mail address.
std::string ReplaceEmailContent(std::string text);
