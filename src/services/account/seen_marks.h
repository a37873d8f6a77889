// Remembers what the player has seen: stories, dialogs, announcements of unlocked features. Each kind is a list of ids
// on the server, under a key of the custom data.
#pragma once

#include <string>

bool HasSeen(const std::string& key, int id);
void MarkSeen(const std::string& key, int id);
