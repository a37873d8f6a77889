#include "config/database_file.h"

#include "base/log.h"
#include "config/record.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "framework/assets/bundled_asset.h"
#include "framework/assets/checksum.h"
#include "framework/assets/versions.h"

namespace {

// Returns the path of the checksum of an extracted database. Without a checksum, a damaged database may open and return
// wrong rows.
std::string ChecksumFileOf(const std::filesystem::path& copy) { return copy.string() + ".crc"; }

bool IsSoundCopy(const std::filesystem::path& copy) {
    const auto checksum = ReadFile(ChecksumFileOf(copy));
    return checksum && *checksum == std::to_string(ComputeCRC32(copy));
}

bool WriteCopy(const std::filesystem::path& copy, const std::string& bytes) {
    const std::string checksum = std::to_string(ComputeCRC32OfBytes(bytes));
    return RunAndLogErrors([&] { WriteFiles({{copy, bytes}, {ChecksumFileOf(copy), checksum}}); });
}

constexpr const char* kPath = "Assets/InnerResources/Sql/Local.bytes";

struct PackedDatabase {
    PackedDatabase() {
        if (bundle) file = Folders::Instance().writable / "Sql" / bundle->nameWithAppendHash;
        LogInfo("获取DB源文件路径:{}", bundle ? bundle->nameWithAppendHash : kPath);
        LogInfo("获取DB加载文件路径:{}", file.string());
    }

    bool IsOnDevice() const { return bundle ? IsSoundCopy(file) : std::filesystem::exists(file); }
    bool Open() const {
        return RunAndLogErrors([&] { OpenConfigDatabase(file); });
    }

    bool TakeOut(const BundledAsset* packed) const {
        const auto* content = packed ? packed->Get<BytesAsset>() : nullptr;
        if (!content) {
            LogError("{}加载失败", kPath);
            return false;
        }
        // If the disk is full, or only an older bundle is available, the database is opened in memory.
        if (Versions::Instance().IsDownloaded(*bundle, true) && WriteCopy(file, content->bytes)) return Open();
        return RunAndLogErrors([&] { OpenConfigDatabaseInMemory(content->bytes); });
    }

    const BundleInfo bundle = Versions::Instance().GetBundle(kPath);
    std::filesystem::path file = kPath;  // used if there is no bundle
};

}  // namespace

Task<bool> OpenPackedConfigDatabase() {
    const PackedDatabase database;
    if (database.IsOnDevice()) co_return database.Open();
    const auto packed = database.bundle ? BundledAsset::LoadAsync(kPath) : nullptr;
    if (packed) co_await Done(packed);
    co_return database.TakeOut(packed.get());
}

bool OpenPackedConfigDatabaseNow() {
    const PackedDatabase database;
    if (database.IsOnDevice()) return database.Open();
    return database.TakeOut(database.bundle ? BundledAsset::Load(kPath).get() : nullptr);
}
