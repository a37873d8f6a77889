// Manifests: installed at the start, and brought up to date from the data host.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "framework/assets/download.h"
#include "framework/assets/manifest.h"
#include "framework/assets/operation.h"

// Installs the manifests that the build names, each in the newer of its two copies: the one that came with the program
// and the one that an update left. Throws when one cannot be read, after the others are in.
void InitializeVersions();

// Fetches one manifest from the data host, unless a current copy is here already.
class ManifestAsset : public Operation {
public:
    explicit ManifestAsset(std::string name) : name(std::move(name)) {}

    bool IsChanged() const;  // against the installed one
    void Override();         // installs it

    const std::string name;
    ManifestVersion assetVersion;

private:
    void OnStart() override { Fetch(); }
    void Update() override {}  // goes on with the answers
    Task<> Fetch();
    std::string FetchedText(const std::string& compressed) const;

    // "Res_hd" is installed as "Res".
    std::string InstalledName() const { return name.substr(0, name.find('_')); }

    std::string mText;
};

// All manifests of an update. Nothing is installed before Override.
class UpdateVersions : public Operation {
public:
    explicit UpdateVersions(const std::vector<std::string>& manifests);

    void Override();
    bool IsChanged() const;
    std::string Version() const;

private:
    void OnStart() override;
    void Update() override;

    std::vector<std::shared_ptr<ManifestAsset>> mAssets;
};

// What is still to be fetched of these bundles.
struct GetDownloadSize {
    explicit GetDownloadSize(const std::vector<BundleInfo>& bundles, bool skipDownloaded = true);

    std::vector<DownloadInfo> result;
    int64_t totalSize = 0;
};

// Deletes what earlier versions left in the download folder.
void ClearHistory();
