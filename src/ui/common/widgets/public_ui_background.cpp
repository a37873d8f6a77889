/*
 * Shows a plain background or a picture, whose path is relative to the folder for large icons.
 * Load leaves the loader's URL as it was.
 */
#include "ui/common/widgets/public_ui_background.h"

#include "engine/ui/controller.h"
#include "engine/ui/loader.h"
#include "framework/assets/asset_paths.h"

namespace common {

void UI_PublicUIbackground::Load() { m_c1->SetSelectedPage(Page_c1::plain); }

void UI_PublicUIbackground::LoadTexture(const std::string& largeIconRelativePath) {
    m_c1->SetSelectedPage(Page_c1::picture);
    m_loader->SetUrl(GlobalDefine::UI_LARGE_ICON_PATH + largeIconRelativePath);
}

}  // namespace common
