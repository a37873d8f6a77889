// Reads JSON. Rejects very deeply nested texts, because copying the value would overflow the stack.
#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string_view>

inline constexpr int kDeepestJson = 64;

nlohmann::json ParseJson(std::string_view text);     // throws if the text is invalid
nlohmann::json TryParseJson(std::string_view text);  // returns null if the text is invalid
