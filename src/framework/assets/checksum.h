#pragma once

#include <cstdint>
#include <filesystem>
#include <string_view>

uint32_t ComputeCRC32(const std::filesystem::path& file);  // 0 for a missing file
uint32_t ComputeCRC32OfBytes(std::string_view bytes);
