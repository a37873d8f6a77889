// Copies an asset's bundle to a separate file in the download folder, for code that can't read it in place.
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
    std::filesystem::path savePath;  // the copy, complete once the operation is done

private:
    void OnStart() override;
    void Update() override;

    std::shared_ptr<Download> mDownload;
    std::future<void> mCopy;
};
