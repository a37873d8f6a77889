// The bundle of an asset as a file of its own in the download folder, for what cannot read it in its place.
#pragma once

#include <filesystem>
#include <future>
#include <memory>
#include <string>

#include "framework/assets/download.h"
#include "framework/assets/operation.h"

class RawAsset : public Operation {
public:
    static std::shared_ptr<RawAsset> LoadAsync(const std::string& assetPath);

    explicit RawAsset(std::string name) : name(std::move(name)) {}

    const std::string name;
    std::filesystem::path savePath;  // whole once this is done

private:
    void OnStart() override;
    void Update() override;

    std::shared_ptr<Download> mDownload;
    std::future<void> mCopy;
};
