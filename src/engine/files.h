#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

std::optional<std::string> ReadFile(const std::filesystem::path& file);

// Creates the folder if necessary and replaces the file atomically. Throws on failure.
void WriteFile(const std::filesystem::path& file, std::string_view content);

using FileToWrite = std::pair<std::filesystem::path, std::string_view>;
// If one of the files cannot be written, none is changed.
void WriteFiles(const std::vector<FileToWrite>& files);

// Renames a damaged file, to keep it from being overwritten, and returns the new path.
std::filesystem::path SetAside(const std::filesystem::path& file);
