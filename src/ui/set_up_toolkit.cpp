/*
 * Gives the 2D toolkit the game's own functions for loading packages and pictures and for looking
 * up texts. The text tags differ in where they look up their key: loc in the general texts, mail
 * in the system mail table and l in the texts from the backend.
 */
#include "ui/set_up_toolkit.h"

#include "base/gathered.h"
#include "config/l_sysmail_raw.h"
#include "config/loc.h"
#include "engine/ui/outside_pictures.h"
#include "engine/ui/texts.h"
#include "services/operator_data/lang_backstage_data.h"
#include "ui/common/bundled_pictures.h"
#include "ui/framework/ui_ab_package.h"

namespace {

// Adds tags that insert another text by its key.
void AddTextTags(ui::Texts& texts) {
    texts.tags["loc"] = [](const std::string& key) { return Loc(key); };
    texts.tags["mail"] = [](const std::string& key) { return Loc<l_sysmail_raw>(key); };
    texts.tags["l"] = [](const std::string& key) { return GetBackendLocalizedString(key); };
}

}  // namespace

void SetUpToolkit() {
    ui::Packages::Instance().loader = Unguarded([](const std::string& package, Callback<void()> onLoaded) {
        UIABPackage::Instance().AddPackage(package, std::move(onLoaded));
    });
    ui::OutsidePictures::Instance().load = LoadBundledPicture;
    ui::Texts::Instance().localize = Unguarded([](const std::string& key) { return Loc(key); });
    AddTextTags(ui::Texts::Instance());
    // Comes last, so that whatever runs here finds the hooks in place.
    RunGathered(ui::Packages::Instance());
}
