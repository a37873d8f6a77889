/*
 * Turns avatar ids into pictures and hides a frame that has expired. The widget with a level
 * passes the icon on to its avatar group, without allowTry, and adds the level.
 */
#include "ui/common/widgets/avatar_group.h"

#include "config/avatar_info_raw.h"
#include "config/loc.h"
#include "engine/ui/loader.h"
#include "engine/ui/text.h"
#include "framework/assets/asset_paths.h"
#include "framework/time_manager.h"

namespace common {

namespace {

std::string IconPath(uint32_t avatarId) {
    const avatar_info_raw* row = avatar_info_raw::GetData(static_cast<int>(avatarId));
    // An unknown id, or a row without an icon, gives an empty URL instead of the bare folder.
    return row && !row->icon.empty() ? GlobalDefine::UI_PLAYER_ICON_PATH + row->icon : "";
}

}  // namespace

void UI_AvatarGroup::SetData(const protocol::IconInfo& icon, bool allowTry) {
    mIconInfo = icon;
    // A frame that expires at 1000 is already hidden at 1000.
    const bool isValid = allowTry || ServerNow() < icon.icon_frame().expired_time();
    m_icon->SetUrl(IconPath(icon.icon()));
    m_icon_frm->SetUrl(isValid ? IconPath(icon.icon_frame().frame()) : "");
}

void UI_UserAvatarWithLv::SetData(const protocol::PlayerBriefInfo& player) {
    m_Avatar->SetData(player.icon());
    m_Lv->SetText(Loc("LOC_LV_WITH_NUM", player.role_info().lv()));
}

}  // namespace common
