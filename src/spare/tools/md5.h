// MD5 digests, for compatibility with external names and signatures. Not secure.
#pragma once

#include <string>
#include <string_view>

namespace Utils {

// Returns 32 upper-case hexadecimal digits. Non-ASCII characters count as question marks.
std::string CalculateMD5Hash(std::string_view text);

}  // namespace Utils
