// Installs manifests at the start and updates them from the data host.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "framework/assets/manifest.h"
#include "framework/assets/operation.h"

// Installs the newer copy of each manifest: the built-in one, or the one saved by an update. Throws if a manifest can't
// be read, but still installs the others.
void InitializeVersions();

// Returns to the built-in manifests if the game can't start after an update. That update isn't installed again during
// this run. Returns false if there was no update.
bool FallBackToBuiltInVersions();

// Downloads one manifest, unless there is a current copy already.
class ManifestAsset : public Operation {
public:
    explicit ManifestAsset(std::string name) : name(std::move(name)) {}

    bool IsChanged() const;
    void Override();  // installs the manifest; if it can't be saved, throws and keeps the old one

    const std::string name;
    ManifestVersion assetVersion;
    std::optional<Manifest> asset;

private:
    void OnStart() override { Fetch(); }
    void Update() override {}
    Task<> Fetch();
    Task<std::string> FetchManifest(std::string url);

    // "Res_hd" is installed as "Res".
    std::string InstalledName() const { return name.substr(0, name.find('_')); }

    std::string mText;
};

// All manifests of an update. Nothing is installed before Override().
class UpdateVersions : public Operation {
public:
    explicit UpdateVersions(const std::vector<std::string>& manifests);

    void Override();         // if a manifest can't be saved, throws after installing the others
    bool IsChanged() const;  // also false for a release that the game couldn't start with
    std::string Version() const;
    std::vector<const Manifest*> Manifests() const;

private:
    void OnStart() override;
    void Update() override;

    std::vector<std::shared_ptr<ManifestAsset>> mAssets;
};
