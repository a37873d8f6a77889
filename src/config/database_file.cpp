#include "config/database_file.h"

#include "base/log.h"
#include "config/record.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "framework/assets/bundled_asset.h"
#include "framework/assets/versions.h"

Task<bool> OpenPackedConfigDatabase() {
    const std::string path = "Assets/InnerResources/Sql/Local.bytes";
    const auto bundle = Versions::Instance().GetBundle(path);
    std::filesystem::path file = path;  // who works without bundles has it there
    if (bundle) file = Folders::Instance().writable / "Sql" / bundle->nameWithAppendHash;
    LogInfo("获取DB加载文件路径:{}", file.string());
    if (!std::filesystem::exists(file)) {
        const auto packed = bundle ? BundledAsset::LoadAsync(path) : nullptr;
        if (packed) co_await Done(packed);
        const auto* content = packed ? packed->Get<BytesAsset>() : nullptr;
        if (!content) {
            LogError("{}加载失败", path);
            co_return false;
        }
        if (!RunAndLogErrors([&] { WriteFile(file, content->bytes); })) {  // no room left: it goes without the file
            OpenConfigDatabaseInMemory(content->bytes);
            co_return true;
        }
    }
    OpenConfigDatabase(file);
    co_return true;
}
