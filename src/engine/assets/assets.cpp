#include "engine/assets/assets.h"

#include <algorithm>
#include <filesystem>

#include "engine/files.h"

void Assets::Open(std::shared_ptr<AssetSource> source) { mSources.push_back(std::move(source)); }

void Assets::Close(const AssetSource& source) {
    std::erase_if(mSources, [&](const auto& open) { return open.get() == &source; });
}

void Assets::AddLoader(const std::string& extension, Loader loader) { mLoaders[extension] = std::move(loader); }

std::optional<std::string> Assets::ReadFile(const std::string& path) const {
    for (auto source = mSources.rbegin(); source != mSources.rend(); ++source)
        if (auto bytes = (*source)->Read(path)) return bytes;
    return std::nullopt;
}

std::shared_ptr<Asset> Assets::LoadAny(const std::string& path) {
    if (const auto found = mLoaded.find(path); found != mLoaded.end())
        if (auto asset = found->second.lock()) return asset;
    const std::filesystem::path file(path);
    const auto loader = mLoaders.find(file.extension());
    const auto bytes = ReadFile(path);
    if (!bytes || loader == mLoaders.end()) {
        LogError("{}: {}", path, bytes ? "nothing loads files of this kind" : "no such asset");
        return nullptr;
    }
    std::shared_ptr<Asset> asset;
    RunAndLogErrors([&] { asset = loader->second(*bytes, path); });
    if (!asset) return nullptr;
    asset->name = file.stem();
    asset->path = path;
    mLoaded[path] = asset;
    if (auto* record = dynamic_cast<DataAsset*>(asset.get())) record->OnLoaded();
    return asset;
}

std::optional<std::string> FolderSource::Read(const std::string& path) const {
    if (!path.starts_with(mPrefix)) return std::nullopt;
    return ::ReadFile(mFolder + path.substr(mPrefix.size()));
}
