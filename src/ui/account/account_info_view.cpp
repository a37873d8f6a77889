/*
 * Shows which outside accounts are linked and opens the windows for linking, logout, privacy
 * policy and deletion. The list is filled again on each show and whenever the binding window
 * reports a change, so the rows follow the state held by PlatformManager.
 */
#include "ui/account/account_info_view.h"

#include "config/loc.h"
#include "net/network_manager.h"
#include "platform/platform_manager.h"
#include "ui/account/delete_account_window.h"
#include "ui/account/outside_account_windows.h"
#include "ui/common/common_message_box.h"
#include "ui/common/web_view.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Account_Main.h"
#include "ui/lobby/UI_BindingInfo.h"

namespace {

void SetBindingRow(lobby::UI_BindingInfo& row, const BindPlatformInfo& info) {
    // An Apple account is shown as bound, without a nickname.
    const bool tellsNoName = info.ChannelType == protocol::ChannelType_AppleStore;
    // The text key ends in the channel's number: channel 3 would need LOC_CHANNEL_NAME_3. A newly
    // offered channel therefore needs its own text.
    row.m_PlatformName->SetText(Loc(fmt::format("LOC_CHANNEL_NAME_{}", static_cast<int>(info.ChannelType))));
    // The unbound case is tested first, so an unlinked Apple row also reads as not bound.
    row.m_BindingState->SetText(!info.IsBind ? Loc("LOC_NOT_BINDING") : tellsNoName ? Loc("LOC_BOUND") : info.NickName);
}

void LogOutOfGameAndPlatform() {
    PlatformManager::Instance().Logout(true);
    NetworkManager::Instance().StartLogout(true);
}

}  // namespace

void UIAccountInfoView::Init() {
    mMain->m_Button_BindAccount->onClick.Add(this, &UIAccountInfoView::OnClickBindAccount);
    mMain->m_Button_Logout->onClick.Add(this, &UIAccountInfoView::OnClickLogoutAccount);
    mMain->m_Button_PrivacyPolicy->onClick.Add(this, &UIAccountInfoView::OnClickPrivacyPolicy);
    mMain->m_Button_DeleteAccount->onClick.Add(this, &UIAccountInfoView::OnClickTryDeleteAccount);
}

void UIAccountInfoView::UpdateBindingInfo() {
    const std::vector<BindPlatformInfo>& all = PlatformManager::Instance().BindPlatformInfos();
    LogInfo("current platform bind platforms count = {}", all.size());
    for (const auto& info : all) LogInfo("Platform info: channel = {}", protocol::ChannelType_Name(info.ChannelType));
    // The rows come from the platforms on offer, not from the complete list logged above.
    mMain->m_PlatformList->Fill<lobby::UI_BindingInfo>(OfferedBindPlatforms(), SetBindingRow);
}

void UIAccountInfoView::OnClickBindAccount() {
    // The window is available only once ShowWindow hands it to this callback, so the listener is
    // attached there. Both callbacks are guarded by this view, because the view may go away before
    // they are called.
    const auto keepUpToDate = [this](UIAccountBindWindow* window) {
        window->OnBindingInfoChanged = Guard(this, &UIAccountInfoView::UpdateBindingInfo);
    };
    UIWindowManager::Instance().ShowWindow<UIAccountBindWindow>(Guard(this, keepUpToDate));
}

void UIAccountInfoView::OnClickLogoutAccount() {
    // The logout is passed as the confirm action, so nothing happens until the player agrees.
    CommonMessageBoxData()
        .SetLocId("LOC_LOGOUT", "LOC_CONFIRM_LOGOUT", CommonMessageBoxType::ConfirmOkAndCancel, LogOutOfGameAndPlatform)
        .Show();
}

void UIAccountInfoView::OnClickTryDeleteAccount() { UIWindowManager::Instance().ShowWindow<UIDeleteAccountWindow>(); }

void UIAccountInfoView::OnClickPrivacyPolicy() { WebViewManager::ShowWebView(Loc("LOC_PRIVACY_POLICY_URL")); }
