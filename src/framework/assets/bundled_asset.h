// One asset, with the bundles that it needs. It stays loaded for as long as somebody holds it, and a little longer.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/assets/asset.h"
#include "framework/assets/bundle.h"
#include "framework/assets/operation.h"

class BundledAsset : public Operation {
public:
    // By its path or a short name. Null, with a line in the log, when no manifest has it.
    static std::shared_ptr<BundledAsset> LoadAsync(const std::string& path);
    static std::shared_ptr<BundledAsset> Load(const std::string& path);  // done when this returns
    static void UnloadUnused();                                          // happens every second by itself
    static void ForgetLoaded();  // after an update: whoever asks from now on gets the new ones

    explicit BundledAsset(std::string path) : path(std::move(path)) {}

    template <class T>
    T* Get() const {  // null when it is something else
        return dynamic_cast<T*>(asset.get());
    }

    const std::string path;
    std::shared_ptr<Asset> asset;  // null until it is loaded

protected:
    void OnStart() override;
    void Update() override;
    virtual void CompleteNow();

private:
    void Take();

    std::vector<std::shared_ptr<Bundle>> mBundles;
};

// The bundles that an asset needs, on their way.
std::vector<std::shared_ptr<Bundle>> LoadBundles(const std::string& assetPath);

// Whether all are there. Throws when one could not be loaded.
bool AreLoaded(const std::vector<std::shared_ptr<Bundle>>& bundles, float& progress);
