#include "ui/profile/user_info_view.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "engine/clipboard.h"
#include "services/hangar/ship_bag_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_UserInfo_Page.h"
#include "ui/profile/change_avatar_window.h"
#include "ui/profile/change_name_window.h"
#include "ui/profile/level_progress.h"

namespace {

const protocol::PlayerBaseInfo& OwnInfo() {
    return ServiceManager::Instance().GetService<UserService>()->Data().UserInfo;
}

}  // namespace

void UIUserInfoView::Init() {
    mMain->m_UserName->m_n58->onClick.Add(this, &UIUserInfoView::OnChangeNameButtonClick);
    mMain->m_Avatar->onClick.Add(this, &UIUserInfoView::OnChangeAvatar);
    mMain->m_CopyIdBtn->onClick.Add(this, &UIUserInfoView::CopyIdToClipboard);
}

void UIUserInfoView::OnShow() {
    Listen(ServiceManager::Instance().GetService<UserService>()->OnRoleInfoUpdate, &UIUserInfoView::ShowNameAndLook);
    ShowNameAndLook();
    mMain->m_Lv->SetText(Loc("LOC_LV_WITH_NUM", OwnInfo().role().lv()));
    ShowLevelProgress(OwnInfo().role(), *mMain->m_ProgressBar, *mMain->m_ProgressBar->m_Num);
    mMain->m_UserID->SetText(Loc("LOC_PLAYER_ID") + ": " + OwnInfo().key());

    ShipBagService& ships = *ServiceManager::Instance().GetService<ShipBagService>();
    const auto& powers = ships.PlayerPowerLocalCache();
    mMain->m_TotalShip->SetText(Utils::ToThousand(ships.GetShipNum()));
    mMain->m_PlayerPower->SetText(GetPowerStr(powers.player_total_power(), true));
    mMain->m_ShipPower->SetText(GetPowerStr(powers.player_ship_basic_power(), false));
    mMain->m_CrewPower->SetText(GetPowerStr(powers.player_ship_crew_power(), false));
    mMain->m_GreatHallPower->SetText(GetPowerStr(powers.player_ship_great_hall_power(), false));
    mMain->m_RaidPower->SetText(GetPowerStr(powers.player_ship_raid_power(), false));
}

void UIUserInfoView::ShowNameAndLook() {
    mMain->m_Avatar->SetData(OwnInfo().icon());
    mMain->m_UserName->m_UserNameText->SetText(OwnInfo().role().name());
}

std::string UIUserInfoView::GetPowerStr(float power, bool useUnit) {
    return useUnit ? HotfixUtils::ToKiloOrMillion(power, 100'000, 1'000'000) : Utils::ToThousand(power);
}

void UIUserInfoView::OnChangeNameButtonClick() { UIWindowManager::Instance().ShowWindow<UIChangeNameWindow>(); }

void UIUserInfoView::OnChangeAvatar() { UIWindowManager::Instance().ShowWindow<UIChangeAvatarWindow>(); }

void UIUserInfoView::CopyIdToClipboard() {
    Clipboard::Instance().SetText(OwnInfo().key());
    Toast::ShowLocId("LOC_COPY_ID_TIP");
}
