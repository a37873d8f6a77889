// The MD5 digest of a text, for what others have named or signed with it. It protects nothing.
#pragma once

#include <string>
#include <string_view>

namespace Utils {

// 32 upper-case digits. Characters beyond ASCII count as question marks.
std::string CalculateMD5Hash(std::string_view text);

}  // namespace Utils
