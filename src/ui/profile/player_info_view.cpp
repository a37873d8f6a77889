/*
 * Shows the player's avatar, name, level, experience and power, and opens the profile window on a
 * click. The proxy listens to the user service and passes on updates that carry a player; the view
 * fills its widgets from them through SetPlayer. OnShow calls SetPlayer as well, with whatever is
 * already loaded.
 */
#include "ui/profile/player_info_view.h"

#include "config/localized_units.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_MainUI_UserInfo.h"
#include "ui/profile/level_progress.h"
#include "ui/profile/user_info_window.h"

void PlayerInfoViewProxy::Init() {
    UserService& user = Service<UserService>();
    user.OnPlayerCardInfoUpdate.Add(this, &PlayerInfoViewProxy::OnPlayerCardInfoUpdate);
}

// The pointer is borrowed from the user service, so use it at once and don't store it.
const PlayerCardInfoData* PlayerInfoViewProxy::Player() const { return Service<UserService>().PlayerCardInfo().get(); }

uint32_t PlayerInfoViewProxy::GetUserPower() const { return Player() ? Player()->PlayerPower() : 0; }

// The service's event carries a pointer that may be null. Such updates are dropped here, which
// lets listeners take a reference.
void PlayerInfoViewProxy::OnPlayerCardInfoUpdate(const PlayerCardInfoData* player) {
    if (player) OnPlayerDataUpdate.Raise(*player);
}

void UIPlayerInfoView::Init() {
    mMain->onClick.Add(this, &UIPlayerInfoView::OnShowUserInfo);
    // The proxy is created once, and its event is connected in the callback, where the proxy is
    // handed over.
    mProxy = CreateProxy<PlayerInfoViewProxy>({}, Guard(this, &UIPlayerInfoView::OnRegisterProxyEvent));
}

void UIPlayerInfoView::OnRegisterProxyEvent(PlayerInfoViewProxy* proxy) {
    proxy->OnPlayerDataUpdate.Add(this, &UIPlayerInfoView::OnPlayerDataUpdate);
}

void UIPlayerInfoView::OnShow() {
    // The event only reports later updates, so data that arrived before the view was shown has to
    // be fetched here. With nothing loaded, the widgets stay as they are.
    if (const PlayerCardInfoData* player = mProxy->Player()) SetPlayer(*player);
}

void UIPlayerInfoView::OnShowUserInfo() { UIWindowManager::Instance().NavToShowWindow<UIUserInfoWindow>(); }

void UIPlayerInfoView::SetPlayer(const PlayerCardInfoData& player) {
    const protocol::PlayerBriefInfo& brief = player.CardInfo.brief();
    // This widget gets only the icon part of the brief, which holds both avatar and frame.
    mMain->m_Avatar->SetData(brief.icon());
    mMain->m_Lv->SetText(std::to_string(brief.role_info().lv()));
    mMain->m_Name->SetText(brief.role_info().name());
    ShowLevelProgress(brief.role_info(), *mMain->m_ProgressBar_UserLv, *mMain->m_ExpProgress);
    mMain->m_PlayerPower->SetText(HotfixUtils::ToKiloOrMillion(mProxy->GetUserPower(), 1000, 1'000'000));
}
