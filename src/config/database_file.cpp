#include "config/database_file.h"

#include "base/log.h"
#include "config/record.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "framework/assets/bundled_asset.h"
#include "framework/assets/checksum.h"
#include "framework/assets/versions.h"

namespace {

// Beside a copy lies its checksum: a damaged database may open well and still give wrong rows.
std::string ChecksumFileOf(const std::filesystem::path& copy) { return copy.string() + ".crc"; }

bool IsSoundCopy(const std::filesystem::path& copy) {
    const auto checksum = ReadFile(ChecksumFileOf(copy));
    return checksum && *checksum == std::to_string(ComputeCRC32(copy));
}

bool WriteCopy(const std::filesystem::path& copy, const std::string& bytes) {
    const std::string checksum = std::to_string(ComputeCRC32OfBytes(bytes));
    return RunAndLogErrors([&] { WriteFiles({{copy, bytes}, {ChecksumFileOf(copy), checksum}}); });
}

}  // namespace

Task<bool> OpenPackedConfigDatabase() {
    const std::string path = "Assets/InnerResources/Sql/Local.bytes";
    const auto bundle = Versions::Instance().GetBundle(path);
    std::filesystem::path file = path;  // who works without bundles has it there
    if (bundle) file = Folders::Instance().writable / "Sql" / bundle->nameWithAppendHash;
    LogInfo("获取DB源文件路径:{}", bundle ? bundle->nameWithAppendHash : path);
    LogInfo("获取DB加载文件路径:{}", file.string());
    if (bundle ? !IsSoundCopy(file) : !std::filesystem::exists(file)) {
        const auto packed = bundle ? BundledAsset::LoadAsync(path) : nullptr;
        if (packed) co_await Done(packed);
        const auto* content = packed ? packed->Get<BytesAsset>() : nullptr;
        if (!content) {
            LogError("{}加载失败", path);
            co_return false;
        }
        // It goes without a file when there is no room, or when an older bundle stands in for one that has not come.
        if (!Versions::Instance().IsDownloaded(*bundle, true) || !WriteCopy(file, content->bytes))
            co_return RunAndLogErrors([&] { OpenConfigDatabaseInMemory(content->bytes); });
    }
    co_return RunAndLogErrors([&] { OpenConfigDatabase(file); });
}
