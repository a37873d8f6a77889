#include "spare/tools/md5.h"

#include <openssl/evp.h>

#include "base/bytes.h"

std::string Utils::CalculateMD5Hash(std::string_view text) {
    std::string ascii;
    for (const char letter : text) {
        const bool isAscii = (letter & 0x80) == 0, isLead = (letter & 0xC0) == 0xC0;
        if (isAscii) ascii += letter;
        else if (isLead) ascii.append((letter & 0xF8) == 0xF0 ? 2 : 1, '?');
    }
    std::string digest(EVP_MAX_MD_SIZE, '\0');
    unsigned size = 0;
    if (!EVP_Digest(ascii.data(), ascii.size(), reinterpret_cast<unsigned char*>(digest.data()), &size, EVP_md5(),
                    nullptr))
        throw std::runtime_error("MD5 is not to be had here");
    return ToHex(digest.substr(0, size));
}
