// Reads and writes numbers in either byte order.
#pragma once

#include <bit>
#include <charconv>
#include <concepts>
#include <cstddef>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

template <std::integral T>
void WriteTo(char* bytes, T number, std::endian order = std::endian::big) {
    for (size_t i = 0; i < sizeof(T); ++i) {
        const size_t shift = 8 * (order == std::endian::big ? sizeof(T) - 1 - i : i);
        bytes[i] = static_cast<char>(static_cast<std::make_unsigned_t<T>>(number) >> shift);
    }
}

template <std::integral T>
T ReadFrom(const char* bytes, std::endian order = std::endian::big) {
    std::make_unsigned_t<T> number = 0;
    for (size_t i = 0; i < sizeof(T); ++i) {
        const size_t shift = 8 * (order == std::endian::big ? sizeof(T) - 1 - i : i);
        number |= static_cast<std::make_unsigned_t<T>>(
            static_cast<std::make_unsigned_t<T>>(static_cast<unsigned char>(bytes[i])) << shift);
    }
    return static_cast<T>(number);
}

template <std::integral T>
void AppendTo(std::string& bytes, T number, std::endian order = std::endian::big) {
    bytes.resize(bytes.size() + sizeof(T));
    WriteTo(bytes.data() + bytes.size() - sizeof(T), number, order);
}

inline std::string ToHex(std::string_view bytes) {
    constexpr char kDigits[] = "0123456789ABCDEF";
    std::string text;
    for (const unsigned char byte : bytes) text.append({kDigits[byte >> 4], kDigits[byte & 15]});
    return text;
}

// Accepts both cases; throws if the text is invalid.
inline std::string FromHex(std::string_view text) {
    if (text.size() % 2 != 0)
        throw std::invalid_argument("The binary key cannot have an odd number of digits: " + std::string(text));
    std::string bytes;
    for (size_t i = 0; i < text.size(); i += 2) {
        unsigned char byte = 0;
        const auto [end, error] = std::from_chars(text.data() + i, text.data() + i + 2, byte, 16);
        if (error != std::errc() || end != text.data() + i + 2)
            throw std::invalid_argument("no hexadecimal number: " + std::string(text));
        bytes += static_cast<char>(byte);
    }
    return bytes;
}
