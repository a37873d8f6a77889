// What players may call themselves and their fleets: letters and digits of the languages that the game speaks.
#pragma once

#include <string_view>

namespace Utils {

bool IsValidPlayerName(std::string_view name);  // 3 to 15 characters, blanks too
bool IsValidFleetName(std::string_view name);   // 4 to 21
bool IsValidFleetTag(std::string_view tag);     // 2 to 4, no blanks
bool IsValidFleetDesc(std::string_view text);   // up to 120, with punctuation and line breaks

}  // namespace Utils
