#include "ui/ui_tables.h"

#include "config/localization_manager.h"
#include "engine/assets/bundle_file.h"
#include "engine/scene/prefab.h"
#include "engine/ui/texts.h"
#include "engine/ui/outside_pictures.h"
#include "ui/common/bundled_pictures.h"
#include "ui/common/common_table.h"
#include "ui/common/package.h"
#include "ui/common/ui_assets_loading.h"
#include "ui/debug/profiler_debug_gui.h"
#include "ui/framework/ui_ab_package.h"
#include "ui/login/login_table.h"
#include "ui/login/package.h"

void AddUITypes() {
    Assets::Instance().AddLoader(".xml", LoadBytesAsset);
    TextTypes::Instance().AddRecord<ABPackageInfoList>("ABPackageInfoList");
    TextTypes::Instance().AddComponent<ProfilerDebugGUI>("ProfilerDebugGUI");
    TextTypes::Instance().AddComponent<UIAssetsLoading>("UIAssetsLoading");
    ui::Packages::Instance().loader = Unguarded([](const std::string& package, Callback<void()> onLoaded) {
        UIABPackage::Instance().AddPackage(package, std::move(onLoaded));
    });
    ui::Texts::Instance().localize = Unguarded([](const std::string& key) { return LocalizationManager::Instance().GetLocalizedStringInCommon(key); });
    ui::OutsidePictures::Instance().load = LoadBundledPicture;
    common::BindComponents();
    login::BindComponents();
}

void AddWindows(UIWindowManager& manager) {
    AddCommonWindows(manager);
    AddLoginWindows(manager);
}
