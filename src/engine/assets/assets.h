// All loaded assets by their path. The same path gives the same object for as long as somebody holds it.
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

// Where files come from: a bundle, a folder.
class AssetSource {
public:
    virtual ~AssetSource() = default;
    virtual std::optional<std::string> Read(const std::string& path) const = 0;  // nothing when it is not in there
};

class Assets : public Singleton<Assets> {
public:
    // Makes an asset from the bytes of a file; throws when they cannot be used.
    using Loader = std::function<std::shared_ptr<Asset>(const std::string& bytes, const std::string& path)>;

    // The source opened last is asked first.
    void Open(std::shared_ptr<AssetSource> source);
    void Close(const AssetSource& source);  // what was taken out of it lives on

    void AddLoader(const std::string& extension, Loader loader);  // ".png"

    // Null, with a line in the log, when no open source has the path or the file holds something else.
    template <class T>
    std::shared_ptr<T> Load(const std::string& path) {
        const auto asset = LoadAny(path);
        auto typed = std::dynamic_pointer_cast<T>(asset);
        if (asset && !typed) LogError("{} is no {}", path, typeid(T).name());
        return typed;
    }
    std::shared_ptr<Asset> LoadAny(const std::string& path);
    void Forget() { mLoaded.clear(); }  // the files have changed: what is asked for from now on is read anew

    std::optional<std::string> ReadFile(const std::string& path) const;

private:
    std::vector<std::shared_ptr<AssetSource>> mSources;
    std::map<std::string, Loader> mLoaders;
    std::unordered_map<std::string, std::weak_ptr<Asset>> mLoaded;
};

// The asset at this path, which is loaded once and kept until the program ends. For settings, of which each class has
// one.
template <class T>
const T& KeptAsset(const std::string& path) {
    struct Holder : Singleton<Holder> {
        std::shared_ptr<T> asset;
    };
    auto& asset = Holder::Instance().asset;
    if (!asset) asset = Assets::Instance().Load<T>(path);
    return Need(asset.get(), path.c_str());
}

// A folder on the disk whose files have the paths that start with the prefix.
class FolderSource : public AssetSource {
public:
    FolderSource(std::string folder, std::string prefix) : mFolder(std::move(folder)), mPrefix(std::move(prefix)) {}
    std::optional<std::string> Read(const std::string& path) const override;

private:
    std::string mFolder, mPrefix;
};
