#pragma once

#include <optional>
#include <string>
#include <string_view>

std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);

// Uses "-" and "_" instead of "+" and "/", and no "=", for web addresses and file names.
std::string ToBase64Url(std::string_view bytes);
