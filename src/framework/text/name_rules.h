// Rules for the names of players and fleets: letters and digits of the game's languages.
#pragma once

#include <string_view>

namespace Utils {

bool IsValidPlayerName(std::string_view name);  // 3 to 15 characters, including spaces
bool IsValidFleetName(std::string_view name);   // 4 to 21 characters
bool IsValidFleetTag(std::string_view tag);     // 2 to 4 characters, no spaces
bool IsValidFleetDesc(std::string_view text);   // up to 120 characters, with punctuation and line breaks

}  // namespace Utils
