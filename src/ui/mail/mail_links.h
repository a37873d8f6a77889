// Opens links in mail, such as to a survey or the support desk, with the player's details.
#pragma once

#include <string>

#include "base/tracked.h"

// Calls back when the player has closed the page; immediately if the link opens outside the game.
void HandleLink(std::string url, Callback<void()> onLinkComplete);

// Converts "{{body}}I am {{playerid}}{{/body}}" to the part "body=I%20am%20…" of a mail address.
std::string ReplaceEmailContent(std::string text);
