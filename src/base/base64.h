// Bytes as text that survives files, addresses and form fields.
#pragma once

#include <optional>
#include <string>
#include <string_view>

std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);  // nothing when it is no such text

std::string ToBase64Url(std::string_view bytes);  // for addresses and file names: "-" and "_", no "=" at the end
