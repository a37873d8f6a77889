// Addresses: whether a text is one, and how words become part of one.
#pragma once

#include <string>
#include <string_view>

bool IsAbsoluteUri(std::string_view text);  // a scheme, a colon, and nothing that would have had to be escaped

std::string EscapeForUri(std::string_view text);  // "a b/c" gives "a%20b%2Fc"
