// Packed bytes, as files ending in .gz hold them.
#pragma once

#include <string>
#include <string_view>

std::string GZipCompress(std::string_view bytes);
// Throws when they are damaged or cut short, or hold more than the largest number of bytes.
std::string GZipDecompress(std::string_view bytes, size_t largest = 256 << 20);
