/*
 * Fills the profile page with the player's name, avatar, level, id and powers, and passes on the
 * server's answers to changes of the name, icon or frame. The proxy listens to UserService and
 * raises a success event only for RcOk; the view listens to the proxy and then reads the new value
 * through it, because the events carry no data. Init must have created the proxy before OnShow
 * runs, since OnShow reads the user data through it. The powers come from a local cache and are
 * set only in OnShow, so they stay as they are until the page is shown again.
 */
#include "ui/profile/user_info_view.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "engine/clipboard.h"
#include "services/hangar/ship_bag_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/common_message_box.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_UserInfo_Page.h"
#include "ui/profile/change_avatar_window.h"
#include "ui/profile/change_name_window.h"
#include "ui/profile/level_progress.h"

void UserInfoViewProxy::Init() {
    UserService& user = Service<UserService>();
    user.OnChangeNameRsp.Add(this, &UserInfoViewProxy::OnChangeNameRsp);
    // One answer serves both the icon and the frame, so a success raises both events, whichever of
    // the two was changed.
    user.OnChangeIconRsp.Add(this, [this](protocol::RetCode retCode, const protocol::IconInfo&) {
        OnChangeIconRsp(retCode);
        OnChangeIconFrameRsp(retCode);
    });
}

const UserData& UserInfoViewProxy::UserInfo() const { return Service<UserService>().Data(); }

// Shows no error if the window for changing the name is open, because it shows the error itself.
void UserInfoViewProxy::OnChangeNameRsp(protocol::RetCode retCode) {
    if (retCode == protocol::RcOk) return OnChangeNameSuccess.Raise();
    // A window that exists but is hidden doesn't count: the message box then appears, or the
    // player wouldn't learn of the failure.
    const auto* asking = UIWindowManager::Instance().GetWindow<UIChangeNameWindow>();
    if (asking && asking->VisibleInHierarchy()) return;
    CommonMessageBoxData()
        .SetLocId("LOC_TIPS_TITLE", "LOC_USER_NAME_ERROR_TIPS", CommonMessageBoxType::ConfirmOkAndClose)
        .Show();
}

void UserInfoViewProxy::OnChangeIconRsp(protocol::RetCode retCode) {
    if (retCode == protocol::RcOk) OnChangeIconSuccess.Raise();
}

void UserInfoViewProxy::OnChangeIconFrameRsp(protocol::RetCode retCode) {
    if (retCode == protocol::RcOk) OnChangeIconFrameSuccess.Raise();
}

void UIUserInfoView::Init() {
    mMain->m_UserName->m_n58->onClick.Add(this, &UIUserInfoView::OnChangeNameButtonClick);
    mMain->m_Avatar->onClick.Add(this, &UIUserInfoView::OnChangeAvatar);
    mMain->m_CopyIdBtn->onClick.Add(this, &UIUserInfoView::CopyIdToClipboard);
    mProxy = CreateProxy<UserInfoViewProxy>({}, Guard(this, &UIUserInfoView::OnRegisterProxyEvent));
}

void UIUserInfoView::OnRegisterProxyEvent(UserInfoViewProxy* proxy) {
    proxy->OnChangeNameSuccess.Add(this, &UIUserInfoView::OnChangeNameSuccess);
    proxy->OnChangeIconSuccess.Add(this, &UIUserInfoView::OnChangeIconSuccess);
    proxy->OnChangeIconFrameSuccess.Add(this, &UIUserInfoView::OnChangeIconFrameSuccess);
}

void UIUserInfoView::OnShow() {
    const protocol::PlayerBaseInfo& own = mProxy->UserInfo().UserInfo;
    mMain->m_Avatar->SetData(own.icon());
    mMain->m_UserName->m_UserNameText->SetText(own.role().name());
    mMain->m_Lv->SetText(Loc("LOC_LV_WITH_NUM", own.role().lv()));
    ShowLevelProgress(own.role(), *mMain->m_ProgressBar, *mMain->m_ProgressBar->m_Num);
    mMain->m_UserID->SetText(Loc("LOC_PLAYER_ID") + ": " + own.key());

    ShipBagService& ships = Service<ShipBagService>();
    const auto& powers = ships.PlayerPowerLocalCache();
    mMain->m_TotalShip->SetText(Utils::ToThousand(ships.GetShipNum()));
    // Only the total may be shortened with a unit. The four parts below it pass false.
    mMain->m_PlayerPower->SetText(GetPowerStr(powers.player_total_power(), true));
    mMain->m_ShipPower->SetText(GetPowerStr(powers.player_ship_basic_power(), false));
    mMain->m_CrewPower->SetText(GetPowerStr(powers.player_ship_crew_power(), false));
    mMain->m_GreatHallPower->SetText(GetPowerStr(powers.player_ship_great_hall_power(), false));
    mMain->m_RaidPower->SetText(GetPowerStr(powers.player_ship_raid_power(), false));
}

void UIUserInfoView::OnChangeNameSuccess() {
    mMain->m_UserName->m_UserNameText->SetText(mProxy->UserInfo().UserInfo.role().name());
}

void UIUserInfoView::OnChangeIconSuccess() { mMain->m_Avatar->SetData(mProxy->UserInfo().UserInfo.icon()); }

// With useUnit, the limits 100,000 and 1,000,000 decide the short form; without it, the power goes
// through ToThousand whatever its size.
std::string UIUserInfoView::GetPowerStr(float power, bool useUnit) {
    return useUnit ? HotfixUtils::ToKiloOrMillion(power, 100'000, 1'000'000) : Utils::ToThousand(power);
}

void UIUserInfoView::OnChangeNameButtonClick() { UIWindowManager::Instance().ShowWindow<UIChangeNameWindow>(); }

void UIUserInfoView::OnChangeAvatar() { UIWindowManager::Instance().ShowWindow<UIChangeAvatarWindow>(); }

void UIUserInfoView::CopyIdToClipboard() {
    // Copies the bare key, without the label that OnShow puts before it on the page.
    Clipboard::Instance().SetText(mProxy->UserInfo().UserInfo.key());
    Toast::ShowLocId("LOC_COPY_ID_TIP");
}
