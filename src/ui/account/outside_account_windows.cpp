/*
 * Fills two pop-up windows with one entry for each external platform whose channel lies in the
 * supported range. In the binding window, a row's buttons go through ChangeBinding to
 * LoginService, and the answer returns to OnBindComplete, which reports a failure or refills the
 * list and calls OnBindingInfoChanged. The login window starts no login itself; it passes the
 * chosen channel to OnClickChannelLoginListener.
 */
#include "ui/account/outside_account_windows.h"

#include "platform/platform_manager.h"
#include "services/account/login_service.h"
#include "services/service_manager.h"
#include "ui/common/common_message_box.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_BindAccount_Panel_Transition.h"
#include "ui/lobby/UI_BindingChannel.h"
#include "ui/login/UI_Button_Channel_Login.h"
#include "ui/login/UI_Login_Panel_Transition.h"

namespace {

// The page is the channel's distance from 100, so a channel with the value 102 selects page 2.
int PageOfChannel(protocol::ChannelType channel) { return channel - 100; }

void TellBindingFailed(const std::string& key) {
    CommonMessageBoxData().SetLocId("", key, CommonMessageBoxType::ConfirmOkAndClose).Show();
}

}  // namespace

std::vector<BindPlatformInfo> OfferedBindPlatforms() {
    std::vector<BindPlatformInfo> infos = PlatformManager::Instance().BindPlatformInfos();
    // Both ends of the range stay in the list. The test relies on the numeric order of the enum,
    // and the erase works on a local vector, so the platform manager's list is not filtered.
    std::erase_if(infos, [](const BindPlatformInfo& info) {
        return info.ChannelType < protocol::ChannelType_GooglePlay ||
               info.ChannelType > protocol::ChannelType_AppleStore;
    });
    return infos;
}

void UIAccountBindWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_BindAccountPanel->m_Bg->m_Button_Close});
}

void UIAccountBindWindow::OnShow() {
    UIWindow::OnShow();
    FillList();
}

void UIAccountBindWindow::FillList() {
    mMain->m_BindAccountPanel->m_ChannelList->Fill<lobby::UI_BindingChannel>(
        OfferedBindPlatforms(), Guard(this, [this](lobby::UI_BindingChannel& row, const BindPlatformInfo& info) {
            // Copied for the click handlers, which run long after info, a reference into a
            // temporary list, has gone.
            const protocol::ChannelType channel = info.ChannelType;
            row.m_channel->SetSelectedIndex(PageOfChannel(channel));
            row.m_binding->SetSelectedIndex(info.IsBind);
            row.m_BindButton->onClick.Add(this, [this, channel] { ChangeBinding(channel, true); });
            row.m_UnbindButton->onClick.Add(this, [this, channel] { ChangeBinding(channel, false); });
        }));
}

void UIAccountBindWindow::ChangeBinding(protocol::ChannelType channel, bool binds) {
    LoginService& login = Service<LoginService>();
    const LoginService::OnBound onBound = Guard(this, &UIAccountBindWindow::OnBindComplete);
    if (binds) login.BindAccount(channel, onBound);
    else login.UnbindAccount(channel, onBound);
}

void UIAccountBindWindow::OnBindComplete(PlatformCode platformCode, int bindingRspStatus, LoginServerCode serverCode) {
    // A player who cancels gets no message, and the list stays as it is.
    if (platformCode == PlatformCode::UserCancel) return;
    if (platformCode != PlatformCode::Ok || bindingRspStatus < 200 || bindingRspStatus > 300)
        return TellBindingFailed("LOC_BIND_FAILED");
    // The enum's name becomes part of the text key, so renaming a code also changes which text is
    // looked up.
    if (serverCode != LoginServerCode::Ok) return TellBindingFailed("LOC_LOGIN_ERROR_CODE_" + EnumName(serverCode));
    // Rows read IsBind only when they are made, so they must be filled again to show the new
    // state.
    FillList();
    OnBindingInfoChanged();
}

void UIAccountLoginWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Login_Panel->m_Bg->m_Button_Close});
}

void UIAccountLoginWindow::OnShow() {
    UIWindow::OnShow();
    mMain->m_Login_Panel->m_ChannelButtonList->Fill<login::UI_Button_Channel_Login>(
        OfferedBindPlatforms(),
        Guard(this, [this](login::UI_Button_Channel_Login& button, const BindPlatformInfo& info) {
            button.m_channel->SetSelectedIndex(PageOfChannel(info.ChannelType));
            button.onClick.Add(this, [this, channel = info.ChannelType] { OnClickChannelLoginListener(channel); });
        }));
}

WINDOW(UIAccountBindWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIAccountLoginWindow, .layer = UILayerOrder::POP, .blurred = true)
