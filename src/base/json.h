// The one reader of JSON. It refuses what is nested deeper than any real text is: copying, comparing or printing such a
// value would use up the stack.
#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string_view>

inline constexpr int kDeepestJson = 64;

nlohmann::json ParseJson(std::string_view text);     // throws when it cannot be read
nlohmann::json TryParseJson(std::string_view text);  // null then
