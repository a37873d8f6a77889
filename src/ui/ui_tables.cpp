/*
 * Fills the registries through which the UI engine and the data files reach code of the game.
 * AddUITypes works on global singletons: it enters types under their names, sets the hooks for
 * packages, pictures and texts, and lets the packages bind their component classes. AddWindows
 * fills the manager that it is given, mostly by passing it on to the tables of the single areas.
 */
#include "ui/ui_tables.h"

#include "config/l_sysmail_raw.h"
#include "config/localization_manager.h"
#include "engine/assets/bundle_file.h"
#include "engine/scene/prefab.h"
#include "engine/ui/outside_pictures.h"
#include "engine/ui/texts.h"
#include "services/operator_data/lang_backstage_data.h"
#include "ui/account/login_table.h"
#include "ui/bulletin/slap_face_bulletin_window.h"
#include "ui/common/bundled_pictures.h"
#include "ui/common/common_table.h"
#include "ui/common/package.h"
#include "ui/common/ui_assets_loading.h"
#include "ui/debug/profiler_debug_gui.h"
#include "ui/framework/ui_ab_package.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/help/help_table.h"
#include "ui/jump/jump_target_config_data.h"
#include "ui/lobby/package.h"
#include "ui/login/package.h"

namespace {

// What marked-up texts may contain: texts of the game, of its letters, and of its operators.
void AddTextTags(ui::Texts& texts) {
    // The tags differ in where a key is looked up: the common texts, the table of letters or the
    // backend's texts. The same key may therefore give different texts under different tags.
    texts.tags["loc"] = [](const std::string& key) {
        return LocalizationManager::Instance().GetLocalizedStringInCommon(key);
    };
    texts.tags["mail"] = [](const std::string& key) {
        return LocalizationManager::Instance().GetLocalizedString<l_sysmail_raw>(key);
    };
    texts.tags["l"] = [](const std::string& key) { return GetBackendLocalizedString(key); };
}

}  // namespace

void AddUITypes() {
    Assets::Instance().AddLoader(".xml", LoadBytesAsset);
    // Data files refer to these classes by the quoted names, so a name must stay as it is even if
    // its class is renamed.
    TextTypes::Instance().AddRecord<ABPackageInfoList>("ABPackageInfoList");
    TextTypes::Instance().AddRecord<JumpTargetConfigData>("JumpTargetConfigData");
    TextTypes::Instance().AddComponent<ProfilerDebugGUI>("ProfilerDebugGUI");
    TextTypes::Instance().AddComponent<UIAssetsLoading>("UIAssetsLoading");
    // The callback is handed on, so the engine learns from AddPackage when the package is there.
    ui::Packages::Instance().loader = Unguarded([](const std::string& package, Callback<void()> onLoaded) {
        UIABPackage::Instance().AddPackage(package, std::move(onLoaded));
    });
    ui::OutsidePictures::Instance().load = LoadBundledPicture;
    // Uses the same lookup as the loc tag, so a key gives the same text either way.
    ui::Texts::Instance().localize = Unguarded(
        [](const std::string& key) { return LocalizationManager::Instance().GetLocalizedStringInCommon(key); });
    AddTextTags(ui::Texts::Instance());
    common::BindComponents();
    lobby::BindComponents();
    login::BindComponents();
}

void AddWindows(UIWindowManager& manager) {
    AddCommonWindows(manager);
    AddHelpWindows(manager);
    AddLoginWindows(manager);
    // Entered directly with its address and layer, beside the three tables that add windows of
    // their own areas.
    manager.AddWindow<UISlapFaceBulletinWindow>({"ui://jazmt9m8wa881rl9z2p", UILayerOrder::POP, true});
}
