// Numbers in files and packets, in either byte order.
#pragma once

#include <bit>
#include <concepts>
#include <cstddef>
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
        number |= static_cast<std::make_unsigned_t<T>>(static_cast<std::make_unsigned_t<T>>(static_cast<unsigned char>(bytes[i])) << shift);
    }
    return static_cast<T>(number);
}

template <std::integral T>
void AppendTo(std::string& bytes, T number, std::endian order = std::endian::big) {
    bytes.resize(bytes.size() + sizeof(T));
    WriteTo(bytes.data() + bytes.size() - sizeof(T), number, order);
}

// Two upper-case digits for each byte.
inline std::string ToHex(std::string_view bytes) {
    constexpr char kDigits[] = "0123456789ABCDEF";
    std::string text;
    for (const unsigned char byte : bytes) text.append({kDigits[byte >> 4], kDigits[byte & 15]});
    return text;
}
