// Packed bytes, as files ending in .gz hold them.
#pragma once

#include <string>
#include <string_view>

std::string GZipCompress(std::string_view bytes);
std::string GZipDecompress(std::string_view bytes);  // throws when they are damaged or cut short
