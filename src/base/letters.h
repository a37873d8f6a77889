// Splits UTF-8 texts into Unicode characters.
#pragma once

#include <string>
#include <string_view>

std::u32string Letters(std::string_view text);
std::u32string Lower(std::u32string letters);  // keeps the number of characters
