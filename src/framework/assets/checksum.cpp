/*
 * Computes zlib's CRC-32 for files, in pieces, and for bytes in memory.
 */
#include "framework/assets/checksum.h"

#include <zlib.h>

#include <array>
#include <fstream>

uint32_t ComputeCRC32(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    std::array<char, 65536> buffer;
    uLong crc = crc32(0, nullptr, 0);
    // The last piece is usually shorter than the buffer, which makes read fail, so gcount decides
    // whether there are bytes left to add.
    while (in.read(buffer.data(), buffer.size()), in.gcount() > 0)
        crc = crc32(crc, reinterpret_cast<const Bytef*>(buffer.data()), static_cast<uInt>(in.gcount()));
    return static_cast<uint32_t>(crc);
}

uint32_t ComputeCRC32OfBytes(std::string_view bytes) {
    return static_cast<uint32_t>(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}
