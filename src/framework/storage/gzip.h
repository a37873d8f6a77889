#pragma once

#include <string>
#include <string_view>

std::string GZipCompress(std::string_view bytes);
// Throws if the data is damaged or truncated, or decompresses to more than `largest` bytes.
std::string GZipDecompress(std::string_view bytes, size_t largest = 256 << 20);
