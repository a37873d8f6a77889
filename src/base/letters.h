// Texts letter by letter, for what has to know more than those of ASCII.
#pragma once

#include <string>
#include <string_view>

std::u32string Letters(std::string_view text);
std::u32string Lower(std::u32string letters);  // one for one
