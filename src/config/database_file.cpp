#include "config/database_file.h"

#include "base/log.h"
#include "config/record.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "framework/assets/bundled_asset.h"

Task<bool> OpenPackedConfigDatabase() {
    const std::string path = "Assets/InnerResources/Sql/Local.bytes";
    const auto bundle = Versions::Instance().GetBundle(path);
    if (!bundle) {
        LogError("{}加载失败", path);
        co_return false;
    }
    const auto file = Folders::Instance().writable / "Sql" / bundle->nameWithAppendHash;
    if (!std::filesystem::exists(file)) {
        const auto packed = BundledAsset::LoadAsync(path);
        co_await Done(packed);
        const auto* content = packed->Get<BytesAsset>();
        if (!content) {
            LogError("{}加载失败", path);
            co_return false;
        }
        WriteFile(file, content->bytes);
    }
    OpenConfigDatabase(file);
    co_return true;
}
