// An asset with the bundles that it needs. Stays loaded while it is in use, and up to a second longer.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/assets/asset.h"
#include "framework/assets/bundle.h"
#include "framework/assets/operation.h"

class BundledAsset : public Operation {
public:
    // Takes a path or an alias. Returns null if no manifest contains it.
    static std::shared_ptr<BundledAsset> LoadAsync(const std::string& path);
    static std::shared_ptr<BundledAsset> Load(const std::string& path);  // blocks until the asset is loaded
    static void UnloadUnused();                                          // called every second automatically
    static void ForgetLoaded();  // call this after an update: later requests load the new assets

    explicit BundledAsset(std::string path) : path(std::move(path)) {}

    template <class T>
    T* Get() const {  // null if the asset isn't a T
        return dynamic_cast<T*>(asset.get());
    }

    const std::string path;
    std::shared_ptr<Asset> asset;  // null until loaded

protected:
    void OnStart() override;
    void Update() override;
    virtual void CompleteNow();

private:
    void Take();

    std::vector<std::shared_ptr<Bundle>> mBundles;
};

std::vector<std::shared_ptr<Bundle>> LoadBundles(const std::string& assetPath);

// Throws if a bundle couldn't be loaded.
bool AreLoaded(const std::vector<std::shared_ptr<Bundle>>& bundles, float& progress);
