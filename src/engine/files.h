// Whole files, read and written in one go.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Nothing for a file that is missing or cannot be read.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// Makes the folder if need be and replaces the file as a whole: after a failure or a crash the old one is still there.
// Throws when it cannot.
void WriteFile(const std::filesystem::path& file, std::string_view content);

// The same for files that belong together: when one cannot be written, all stay as they were.
using FileToWrite = std::pair<std::filesystem::path, std::string_view>;
void WriteFiles(const std::vector<FileToWrite>& files);

// Gives what cannot be read another name, so that nobody overwrites it, and returns that. Throws when it cannot.
std::filesystem::path SetAside(const std::filesystem::path& file);
