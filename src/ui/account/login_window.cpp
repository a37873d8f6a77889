/*
 * Connects the widgets of the login screen to a LoginWindowProxy, which holds the login state and
 * talks to the services. Clicks go to the proxy as method calls, and results come back as events
 * that set pages, input fields and the server list. The screen opens on a waiting page. A server
 * list answer or the closing of a notice then leads to TryAutoEnter, which shows the start button
 * and may start the game itself.
 */
#include "ui/account/login_window.h"

#include "base/trimmed.h"
#include "framework/assets/version_manager.h"
#include "platform/platform_manager.h"
#include "services/service_manager.h"
#include "ui/account/login_pop_ups.h"
#include "ui/account/login_window_proxy.h"
#include "ui/account/outside_account_windows.h"
#include "ui/common/ui_effect.h"
#include "ui/common/widgets/button_tab.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/login/UI_Component_Login.h"

UILoginWindow::UILoginWindow() { DeviceBackButtonEnabled = false; }

void UILoginWindow::Init() {
    UIWindow::Init();
    // The click handlers below call mProxy directly, so it is created first.
    mProxy = CreateProxy<LoginWindowProxy>({}, Guard(this, &UILoginWindow::OnRegisterProxyEvent));
    mMain->m_Button_Login->onClick.Add(this, &UILoginWindow::OnLoginClick);
    mMain->m_NameConfirm->onClick.Add(this, &UILoginWindow::OnNickNameConfirmClick);
    mMain->m_LoginStart->onClick.Add(this, &UILoginWindow::OnClickStartGame);
    mMain->m_BulltinButton->onClick.Add(this, [this] { ShowIntroduction(true); });
    mMain->m_production_desc->m_Button_Confirm->onClick.Add(this, [this] { ShowIntroduction(false); });
    // The bool becomes the page index: 1 if a platform is bound, 0 if not.
    mMain->m_c2->SetSelectedIndex(PlatformManager::Instance().IsExistBindPlatform());
    mMain->m_ChannelLoginButton->onClick.Add(this, &UILoginWindow::OnOpenChannelLoginWindow);
    VersionManager::Instance().OnVersionUpdated.Add(this, &UILoginWindow::UpdateVersionCode);
    // The event reports later updates, so the current version is filled in once by hand.
    UpdateVersionCode();
    // Sent last, because it raises onPageSelected at once.
    mProxy->SendGetServers();
}

void UILoginWindow::OnRegisterProxyEvent(LoginWindowProxy* proxy) {
    proxy->onServerListRsp.Add(this, &UILoginWindow::OnServerListRsp);
    proxy->onPageSelected.Add(this, &UILoginWindow::OnPageSelectedUpdate);
    proxy->OnUserNameUpdate.Add(this,
                                [this](const std::string& name) { mMain->m_Component_ID->m_InputText->SetText(name); });
    proxy->OnNickNameUpdate.Add(
        this, [this](const std::string& name) { mMain->m_Component_Name->m_InputText->SetText(name); });
}

void UILoginWindow::OnPageSelectedUpdate(int index) { mMain->m_c1->SetSelectedIndex(index); }

void UILoginWindow::OnLoginClick() {
    // SetViewUserName stores the text without raising OnUserNameUpdate, so the input field is not
    // written back. The proxy needs the name before OnLoginClick, which saves and sends it.
    mProxy->SetViewUserName(Trimmed(mMain->m_Component_ID->m_InputText->GetText()));
    mProxy->OnLoginClick();
}

void UILoginWindow::OnNickNameConfirmClick() {
    mProxy->SetViewNickName(Trimmed(mMain->m_Component_Name->m_InputText->GetText()));
    mProxy->OnLoginClick();
}

// Without servers, a login would stop at the empty check in LoginOnFirstServer, so the button asks
// for the list again instead.
void UILoginWindow::OnClickStartGame() {
    if (mProxy->HasServers()) mProxy->OnLocalLoginClick();
    else mProxy->SendGetServers();
}

void UILoginWindow::OnOpenChannelLoginWindow() {
    UIWindowManager::Instance().ShowWindow<UIAccountLoginWindow>(Guard(this, [this](UIAccountLoginWindow* window) {
        window->OnClickChannelLoginListener = Guard(mProxy, &LoginWindowProxy::OnChannelLoginClick);
    }));
}

void UILoginWindow::OnClickStartQQGame() { mProxy->OnChannelLoginClick(protocol::ChannelType_Qqhall); }

void UILoginWindow::OnServerItemClick(const ServerInfo& server) { mProxy->SetSelectedServer(server); }

void UILoginWindow::ShowLoginEffect() {
    mMain->m_Holder->SetVisible(false);
    ShowUIEffect(*mMain->m_Holder, "Login_Scene_smoke", Guard(this, [this] { mMain->m_Holder->SetVisible(true); }));
}

void UILoginWindow::OnShow() {
    UIWindow::OnShow();
    mMain->m_c3->SetSelectedPage(Layout::Page_c3::waiting);
    // TryAutoEnter returns early while a notice is open, so it has to run again when one closes.
    Listen(LoginPopUps::Instance().OnClosed, &UILoginWindow::TryAutoEnter);
    ShowLoginEffect();
}

void UILoginWindow::UpdateVersionCode() {
    const std::string version = VersionManager::Instance().GetClientVersionDesc();
    mMain->m_VersionCode->SetText(AccountServer::Instance().IsAdhocServer() ? version + "\r\nAdhoc-Server" : version);
}

void UILoginWindow::OnServerListRsp(const std::vector<ServerInfo>& servers) {
    mMain->m_List->Fill<common::UI_Button_Tab>(
        servers, Guard(this, [this](ui::Button& button, const ServerInfo& server) {
            button.SetText(server.Name);
            // The server is captured by value, because the next server list answer replaces the
            // list that the reference points into.
            button.onClick.Add(this, [this, server] { OnServerItemClick(server); });
        }));
    // A single server is chosen through the normal click path, which ends in SetSelectedServer.
    // With no server or several, nothing is selected here.
    if (servers.size() == 1) mMain->m_List->GetChildAt(0)->FireClick();
    TryAutoEnter();
}

// Starts the game for returning players, once per run, unless a notice is open.
void UILoginWindow::TryAutoEnter() {
    // This return comes before AllowAutoLogin is touched, so the automatic start is still
    // available when OnClosed calls again.
    if (LoginPopUps::Instance().AreOpen()) return;
    auto& service = Service<LoginService>();
    const auto& platforms = PlatformManager::Instance();
    const ThirdPlatform* platform = platforms.LoginPlatform();
    // std::exchange runs first and uses up the flag whatever the other conditions give. With a
    // bound platform but an empty UserId, for example, enters is false and the player has to press
    // the button.
    const bool enters = std::exchange(service.AllowAutoLogin, false) && platforms.IsExistBindPlatform() && platform &&
                        !platform->UserId().empty();
    if (enters) mProxy->OnLocalLoginClick();
    // Show the start button even before an automatic start, because the player needs it if that fails.
    mMain->m_c3->SetSelectedPage(Layout::Page_c3::ready);
}

void UILoginWindow::OnClickDeviceBackButton() {
    // The check keeps a back press from raising OnClosed when no introduction is shown.
    if (mMain->m_production_desc->Visible()) ShowIntroduction(false);
}

// Closed raises OnClosed, so hiding the introduction can start the game through TryAutoEnter.
void UILoginWindow::ShowIntroduction(bool visible) {
    mMain->m_production_desc->SetVisible(visible);
    if (visible) LoginPopUps::Instance().Opened(LoginPopUp::Introduction);
    else LoginPopUps::Instance().Closed(LoginPopUp::Introduction);
}

WINDOW(UILoginWindow)
