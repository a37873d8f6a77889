// Remembers which stories, dialogs and announcements the player has seen.
#pragma once

#include <string>

bool HasSeen(const std::string& key, int id);
void MarkSeen(const std::string& key, int id);
