// Which stories, dialogs and tips the player has seen, kept on the server: a list of ids under a key of the custom
// data.
#pragma once

#include <string>

bool HasSeenStory(const std::string& key, int id);
void MarkStorySeen(const std::string& key, int id);
