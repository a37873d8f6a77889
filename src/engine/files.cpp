/*
 * Reads whole files and replaces files through fresh copies beside them. WriteFiles first
 * completes every copy and only then renames them over the old files, so an error while writing
 * leaves those untouched.
 */
#include "engine/files.h"

#include <unistd.h>

#include <cstdio>
#include <fstream>
#include <memory>
#include <string>
#include <system_error>

std::optional<std::string> ReadFile(const std::filesystem::path& file) {
    // On Linux a stream can open a directory and report a meaningless size.
    if (std::error_code ignored; std::filesystem::is_directory(file, ignored)) return std::nullopt;
    std::ifstream in(file, std::ios::binary | std::ios::ate);
    const auto size = in.tellg();
    // A missing file ends here; an empty one gives an empty string.
    if (!in || size < 0) return std::nullopt;
    std::string content(static_cast<size_t>(size), '\0');
    in.seekg(0);
    if (!in.read(content.data(), size)) return std::nullopt;
    return content;
}

namespace {

std::filesystem::path FreshCopyOf(const std::filesystem::path& file) { return file.string() + ".new"; }

void WriteFreshCopy(const std::filesystem::path& file, std::string_view content) {
    std::filesystem::create_directories(file.parent_path());
    std::unique_ptr<std::FILE, int (*)(std::FILE*)> out(std::fopen(FreshCopyOf(file).c_str(), "wb"), std::fclose);
    // The data must reach the disk before the rename, or a power failure could leave the new name
    // with incomplete contents.
    const bool written = out && std::fwrite(content.data(), 1, content.size(), out.get()) == content.size() &&
                         std::fflush(out.get()) == 0 && fsync(fileno(out.get())) == 0;
    if (!written)
        throw std::filesystem::filesystem_error("cannot write", file, std::error_code(errno, std::generic_category()));
}

}  // namespace

void WriteFile(const std::filesystem::path& file, std::string_view content) { WriteFiles({{file, content}}); }

void WriteFiles(const std::vector<FileToWrite>& files) {
    try {
        for (const auto& [file, content] : files) WriteFreshCopy(file, content);
    } catch (...) {
        std::error_code ignored;
        // Some copies may not exist yet; ignoring that keeps the original error for the caller.
        for (const auto& [file, content] : files) std::filesystem::remove(FreshCopyOf(file), ignored);
        throw;
    }
    for (const auto& [file, content] : files) std::filesystem::rename(FreshCopyOf(file), file);
}

std::filesystem::path SetAside(const std::filesystem::path& file) {
    // Takes the first free number, so earlier damaged files are kept: if .damaged-1 exists, the
    // file becomes .damaged-2.
    for (int number = 1;; ++number) {
        const std::filesystem::path name = file.string() + ".damaged-" + std::to_string(number);
        if (std::filesystem::exists(name)) continue;
        std::filesystem::rename(file, name);
        return name;
    }
}
