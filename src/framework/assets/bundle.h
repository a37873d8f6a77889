// The open bundles. A bundle that isn't on the device yet is downloaded first.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>

#include "engine/assets/bundle_file.h"
#include "framework/assets/download.h"
#include "framework/assets/manifest.h"
#include "framework/assets/operation.h"
#include "framework/assets/versions.h"

class Bundle : public Operation {
public:
    explicit Bundle(BundleInfo info) : mInfo(std::move(info)) {}

    virtual void CompleteNow();
    virtual std::optional<std::string> Read(const std::string& path) const {
        return mFile ? mFile->Read(path) : std::nullopt;
    }

protected:
    void OnStart() override;
    void Update() override;

private:
    void Open();

    const BundleInfo mInfo;
    Versions::Location mLocation;
    std::shared_ptr<Download> mDownload;
    std::unique_ptr<BundleFile> mFile;
};

class Bundles : public Singleton<Bundles> {
public:
    Bundles();
    ~Bundles();

    std::shared_ptr<Bundle> Load(const BundleInfo& info);

    // Creates a special kind of bundle, such as an encrypted one, or returns null for the default.
    std::function<std::shared_ptr<Bundle>(const BundleInfo& info)> customBundleCreator;

    void CloseUnused();

private:
    class Source;

    std::shared_ptr<Source> mSource;
    std::unordered_map<std::string, std::shared_ptr<Bundle>> mBundles;  // by file name
};
