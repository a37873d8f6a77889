// All loaded assets by path. Loading a path again returns the same object while a shared_ptr to it exists.
#pragma once

#include <fmt/format.h>

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/log.h"
#include "base/singleton.h"
#include "engine/assets/asset.h"

// A source of files: a bundle or a folder.
class AssetSource {
public:
    virtual ~AssetSource() = default;
    virtual std::optional<std::string> Read(const std::string& path) const = 0;
};

class Assets : public Singleton<Assets> {
public:
    // Creates an asset from a file's bytes; throws if they are invalid.
    using Loader = std::function<std::shared_ptr<Asset>(const std::string& bytes, const std::string& path)>;

    // The source opened last is searched first.
    void Open(std::shared_ptr<AssetSource> source);
    void Close(const AssetSource& source);  // assets loaded from the source stay valid

    void AddLoader(const std::string& extension, Loader loader);  // such as ".png"

    // Logs an error and returns null if the asset is missing or has another type.
    template <class T>
    std::shared_ptr<T> Load(const std::string& path) {
        const auto asset = LoadAny(path);
        auto typed = std::dynamic_pointer_cast<T>(asset);
        if (asset && !typed) LogError("{} is no {}", path, typeid(T).name());
        return typed;
    }
    std::shared_ptr<Asset> LoadAny(const std::string& path);
    void Forget() { mLoaded.clear(); }  // call it after files have changed, to read them again

    std::optional<std::string> ReadFile(const std::string& path) const;

private:
    std::vector<std::shared_ptr<AssetSource>> mSources;
    std::map<std::string, Loader> mLoaders;
    std::unordered_map<std::string, std::weak_ptr<Asset>> mLoaded;
};

// For classes with a single asset, such as settings. Keeps the asset until the program ends; later calls ignore the
// path.
template <class T>
const T& KeptAsset(const std::string& path) {
    struct Holder : Singleton<Holder> {
        std::shared_ptr<T> asset;
    };
    auto& asset = Holder::Instance().asset;
    if (!asset) asset = Assets::Instance().Load<T>(path);
    return Need(asset.get(), path.c_str());
}

// A folder on the disk. The path of an asset is `prefix` plus the file's path in the folder.
class FolderSource : public AssetSource {
public:
    FolderSource(std::string folder, std::string prefix) : mFolder(std::move(folder)), mPrefix(std::move(prefix)) {}
    std::optional<std::string> Read(const std::string& path) const override;

private:
    std::string mFolder, mPrefix;
};
