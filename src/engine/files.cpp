#include "engine/files.h"

#include <unistd.h>

#include <cstdio>
#include <fstream>
#include <memory>
#include <system_error>

std::optional<std::string> ReadFile(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary | std::ios::ate);
    const auto size = in.tellg();
    if (!in || size < 0) return std::nullopt;
    std::string content(static_cast<size_t>(size), '\0');
    in.seekg(0);
    if (!in.read(content.data(), size)) return std::nullopt;
    return content;
}

void WriteFile(const std::filesystem::path& file, std::string_view content) {
    std::filesystem::create_directories(file.parent_path());
    const std::filesystem::path fresh = file.string() + ".new";
    std::unique_ptr<std::FILE, int (*)(std::FILE*)> out(std::fopen(fresh.c_str(), "wb"), std::fclose);
    const bool written = out && std::fwrite(content.data(), 1, content.size(), out.get()) == content.size() &&
                         std::fflush(out.get()) == 0 && fsync(fileno(out.get())) == 0;
    if (!written) {
        const std::error_code reason(errno, std::generic_category());
        std::error_code ignored;
        std::filesystem::remove(fresh, ignored);
        throw std::filesystem::filesystem_error("cannot write", file, reason);
    }
    out.reset();
    std::filesystem::rename(fresh, file);
}
