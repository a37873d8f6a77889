#include "base/base64.h"

#include <openssl/evp.h>

#include <algorithm>

std::string ToBase64(std::string_view bytes) {
    // + 1 for the encoder's terminating 0.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(bytes.data()),
                    static_cast<int>(bytes.size()));
    text.pop_back();
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    if (text.size() % 4 != 0) return std::nullopt;
    std::string bytes(text.size() / 4 * 3, '\0');
    const int size =
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                        reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
    if (size != static_cast<int>(bytes.size())) return std::nullopt;
    if (text.ends_with("==")) bytes.pop_back();
    if (text.ends_with("=")) bytes.pop_back();
    return bytes;
}

std::string ToBase64Url(std::string_view bytes) {
    std::string text = ToBase64(bytes);
    std::ranges::replace(text, '+', '-');
    std::ranges::replace(text, '/', '_');
    text.resize(std::min(text.find('='), text.size()));
    return text;
}
