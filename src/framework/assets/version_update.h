// Manifests: installed at the start, and brought up to date from the data host.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "framework/assets/manifest.h"
#include "framework/assets/operation.h"

// Installs the manifests that the build names, each in the newer of its two copies: the one that came with the program
// and the one that an update left. Throws when one cannot be read, after the others are in.
void InitializeVersions();

// For an update that the game cannot start with: deletes its manifests and installs those that came with the program.
// The same release is not installed again in this run. False when there was no update.
bool FallBackToBuiltInVersions();

// Fetches one manifest from the data host, unless a current copy is here already.
class ManifestAsset : public Operation {
public:
    explicit ManifestAsset(std::string name) : name(std::move(name)) {}

    bool IsChanged() const;  // against the installed one
    void Override();         // installs it; throws when it cannot be kept, and the old one then stays

    const std::string name;
    ManifestVersion assetVersion;
    std::optional<Manifest> asset;  // once it is there

private:
    void OnStart() override { Fetch(); }
    void Update() override {}  // goes on with the answers
    Task<> Fetch();
    Task<std::string> FetchManifest(std::string url);

    // "Res_hd" is installed as "Res".
    std::string InstalledName() const { return name.substr(0, name.find('_')); }

    std::string mText;  // of the manifest
};

// All manifests of an update. Nothing is installed before Override.
class UpdateVersions : public Operation {
public:
    explicit UpdateVersions(const std::vector<std::string>& manifests);

    void Override();         // throws when a manifest could not be kept, after the others are in
    bool IsChanged() const;  // a release that the game could not start with is no change
    std::string Version() const;
    std::vector<const Manifest*> Manifests() const;  // those that have been fetched

private:
    void OnStart() override;
    void Update() override;

    std::vector<std::shared_ptr<ManifestAsset>> mAssets;
};
