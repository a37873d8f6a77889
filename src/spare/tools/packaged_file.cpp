#include "spare/tools/packaged_file.h"

#include <algorithm>
#include <string_view>

#include "base/text.h"
#include "engine/assets/bundle_file.h"
#include "engine/files.h"

namespace {

bool IsInArchive(const std::string& path) {
    const std::string lower = Lower(path);
    constexpr std::string_view kSigns[] = {"jar:file:///", ".jar", ".apk", ".obb", ".zip"};
    return std::ranges::any_of(kSigns, [&](std::string_view sign) { return lower.find(sign) != lower.npos; });
}

std::optional<std::string> ReadEntry(std::string_view url) {
    constexpr std::string_view kScheme = "jar:file://";
    if (url.starts_with(kScheme)) url.remove_prefix(kScheme.size());
    const size_t mark = url.rfind('!');
    if (mark == url.npos) throw std::invalid_argument(std::string(url) + " names no file of the archive");
    std::string_view entry = url.substr(mark + 1);
    if (entry.starts_with('/')) entry.remove_prefix(1);
    return BundleFile(url.substr(0, mark)).Read(std::string(entry));
}

}  // namespace

void CopyFileReadOnlyTo(const std::string& readOnlyPath, const std::filesystem::path& destPath) {
    if (std::filesystem::exists(destPath)) return;
    const bool isInArchive = IsInArchive(readOnlyPath);
    const auto content = isInArchive ? ReadEntry(readOnlyPath) : ReadFile(readOnlyPath);
    if (content) WriteFile(destPath, *content);
    else if (!isInArchive) throw std::runtime_error("cannot read " + readOnlyPath);
}
