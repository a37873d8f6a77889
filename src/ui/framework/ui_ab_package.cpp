/*
 * Loads UI packages together with the packages they need, and calls the requesters back when the
 * whole set is ready. AddPackage starts the load of a description, Described adds the package and
 * requests its needs, and NeedLoaded counts these down until the waiting callbacks can run.
 * mPackages has one entry for each package that is loading or done, which later requests for the
 * same name share. Callbacks also run after a failure, so being called back does not prove that
 * the package is there.
 */
#include "ui/framework/ui_ab_package.h"

#include <algorithm>

#include "base/clock.h"
#include "base/gathered.h"
#include "engine/assets/bundle_file.h"
#include "engine/scene/prefab.h"

namespace {

const std::string kFolder = "Assets/InnerResources/UI/";

}  // namespace

const ABPackageInfo* ABPackageInfoList::GetPackageInfo(std::string_view nameOrId) const {
    const auto found = std::ranges::find_if(PackageInfos, [=](const ABPackageInfo& info) {
        return info.PackageName == nameOrId || info.PackageId == nameOrId;
    });
    return found == PackageInfos.end() ? nullptr : &*found;
}

const ABPackageInfoList* UIABPackage::Infos() {
    return mInfosKit.Load<ABPackageInfoList>(kFolder + "PackageInfos.asset");
}

void UIABPackage::AddPackage(const std::string& name, Callback<void()> onLoaded) {
    if (const auto known = mPackages.find(name); known != mPackages.end()) {
        if (known->second->isDone) onLoaded();
        else known->second->waiting.push_back(std::move(onLoaded));
        return;
    }
    const ABPackageInfoList* infos = Infos();
    const ABPackageInfo* info = infos ? infos->GetPackageInfo(name) : nullptr;
    if (!info) {
        LogError("The UI package {} is missing from the list", name);
        // Calls back even for an unknown name; otherwise, a package that needs it would wait
        // forever.
        return onLoaded();
    }
    // The entry must exist before the load starts, because Described, Failed and further requests
    // find it by name.
    Package& package = *(mPackages[name] = std::make_unique<Package>());
    package.waiting.push_back(std::move(onLoaded));
    package.kit.LoadAsync<BytesAsset>(
        kFolder + info->DescName, Guard(&package, [this, name](BytesAsset* description) {
            // A missing description and an exception in Described both end in Failed.
            if (!description || !RunAndLogErrors([&] { Described(name, description->bytes); })) Failed(name);
        }));
}

// The next request loads the package again.
void UIABPackage::Failed(const std::string& name) {
    LogError("The UI package {} cannot be loaded", name);
    // Taken out of the map before the callbacks run, so that a callback can request the same
    // package again and start a new load.
    auto package = std::move(mPackages.extract(name).mapped());
    const auto waiting = std::exchange(package->waiting, {});
    // This runs inside a callback of the package's own kit, so the package must outlive the call.
    DestroyLater(std::move(package));
    for (const auto& onLoaded : waiting) onLoaded();
}

void UIABPackage::Described(const std::string& name, const std::string& description) {
    const ui::Package& added = ui::Packages::Instance().Add(
        description, Unguarded([name](const std::string& file) {
            return Assets::Instance().ReadFile(fmt::format("{}{}/{}", kFolder, name, file));
        }));
    const std::vector<std::string> needs = added.Needs();
    // The extra 1 keeps the count above zero during the loop, since a need that is already loaded
    // calls back at once. With needs X and Y the count starts at 3; if X is loaded it drops to 2,
    // the last line of this method makes it 1, and the arrival of Y makes it 0.
    Package* const package = mPackages[name].get();
    package->missingNeeds = static_cast<int>(needs.size()) + 1;  // 1 for this package itself
    for (const std::string& need : needs) {
        // Two packages that need each other would both wait forever, so such a need counts as
        // loaded. If A needs B and B needs A, A waits for B, but B finds A already added and does
        // not wait for it.
        if (ui::Packages::Instance().Get(need) && IsPackagedependent(need, name)) {
            LogError("The UI packages {} and {} need each other", name, need);
            NeedLoaded(name);
        } else {
            AddPackage(need, Guard(package, [this, name] { NeedLoaded(name); }));
        }
    }
    NeedLoaded(name);
}

void UIABPackage::NeedLoaded(const std::string& name) {
    const auto found = mPackages.find(name);
    // The entry may have been removed while its needs were loading.
    if (found == mPackages.end() || --found->second->missingNeeds > 0) return;
    found->second->isDone = true;
    // The list is moved out first, so a callback may even remove this package. As isDone is
    // already set, a new request for it is answered at once.
    for (const auto& onLoaded : std::exchange(found->second->waiting, {})) onLoaded();
}

// Follows the needs of the added packages, depth first. With A needing B and B needing C, A
// depends on C through B. `visited` is copied for each call and holds the path down to this
// package, which ends the search in a cycle. A package that is not added yet counts as
// independent.
bool UIABPackage::IsPackagedependent(const std::string& package, const std::string& on,
                                     std::vector<std::string> visited) const {
    const ui::Package* known = ui::Packages::Instance().Get(package);
    if (!known || std::ranges::find(visited, package) != visited.end()) return false;
    visited.push_back(package);
    return std::ranges::any_of(
        known->Needs(), [&](const std::string& need) { return need == on || IsPackagedependent(need, on, visited); });
}

void UIABPackage::RemovePackage(const std::string& name) {
    ui::Packages::Instance().Remove(name);
    // Callbacks that still wait for this package are dropped with the entry and do not run.
    mPackages.erase(name);
}

void UIABPackage::RemoveAllPackages() {
    ui::Packages::Instance().RemoveAll();
    mPackages.clear();
    mInfosKit.Dispose();
}

void UIABPackage::OnStartLevelLoad(const std::string&) {
    // The names are collected first, because RemovePackage erases from the map that the loop
    // walks. Persistent packages stay, and so do those whose description has not been added yet.
    std::vector<std::string> removed;
    for (const auto& [name, package] : mPackages)
        if (const ui::Package* loaded = ui::Packages::Instance().Get(name); loaded && !loaded->IsPersistent())
            removed.push_back(name);
    for (const std::string& name : removed) RemovePackage(name);
}

CreateComponentDelegate UIABPackage::CreatorOf(const std::string& url) {
    return Unguarded([this, url](Callback<void(ui::Component*)> onCreated) {
        const ABPackageInfoList* infos = Infos();
        const ABPackageInfo* info =
            infos && url.size() > 13 ? infos->GetPackageInfo(std::string_view(url).substr(5, 8)) : nullptr;
        if (!info) {
            LogError("No UI package has {}", url);
            return onCreated(nullptr);
        }
        // An object that is not a component becomes null in the cast, so the callback must be
        // ready for null here too.
        ui::Packages::Instance().CreateLater(info->PackageName, url, Unguarded([onCreated](ui::Object* created) {
                                                 onCreated(dynamic_cast<ui::Component*>(created));
                                             }));
    });
}

GATHERED(TextTypes& types) { types.AddRecord<ABPackageInfoList>("ABPackageInfoList"); }
