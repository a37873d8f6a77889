// Loads UI packages from the assets, each once, with the packages that it needs.
#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "base/singleton.h"
#include "engine/ui/packages.h"
#include "framework/assets/asset_load_kit.h"
#include "ui/framework/ui_view.h"

struct ABPackageInfo {
    std::string PackageName, PackageId;
    std::string DescName;  // its description's file in the folder of the UI packages
    FIELDS(PackageName, PackageId, DescName)
};

// "PackageInfos.asset", which the build makes: all packages there are.
struct ABPackageInfoList : DataAsset {
    std::vector<ABPackageInfo> PackageInfos;
    FIELDS(PackageInfos)

    const ABPackageInfo* GetPackageInfo(std::string_view nameOrId) const;  // null when there is none
};

class UIABPackage : public Singleton<UIABPackage> {
public:
    // Calls back when the package is there, at once if it is loaded already; also when it cannot be had, which is
    // logged.
    void AddPackage(const std::string& name, Callback<void()> onLoaded);
    void RemovePackage(const std::string& name);
    void RemoveAllPackages();
    void OnStartLevelLoad(const std::string& levelName);  // a scene is about to load: only persistent ones stay

    // How a view gets the component of its address; the package is loaded on the way.
    CreateComponentDelegate CreatorOf(const std::string& url);

private:
    struct Package : Tracked {
        AssetLoadKit kit;  // holds the bundle that its pictures are in
        std::vector<Callback<void()>> waiting;
        int missingNeeds = 0;
        bool isDone = false;
    };

    const ABPackageInfoList* Infos();
    void Described(const std::string& name, const std::string& description);
    void NeedLoaded(const std::string& name);
    void Failed(const std::string& name);
    bool IsPackagedependent(const std::string& package, const std::string& on,
                            std::vector<std::string> visited = {}) const;

    AssetLoadKit mInfosKit;
    std::unordered_map<std::string, std::unique_ptr<Package>> mPackages;
};
