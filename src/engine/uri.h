#pragma once

#include <string>
#include <string_view>

bool IsAbsoluteUri(std::string_view text);  // true for a scheme, a colon, and no characters that need escaping

std::string EscapeForUri(std::string_view text);  // "a b/c" becomes "a%20b%2Fc"
