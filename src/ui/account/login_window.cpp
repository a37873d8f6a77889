#include "ui/account/login_window.h"

#include "engine/ui/controller.h"
#include "engine/ui/list.h"
#include "engine/ui/text.h"
#include "framework/assets/version_manager.h"
#include "platform/platform_manager.h"
#include "services/service_manager.h"
#include "ui/account/login_pop_ups.h"
#include "ui/account/login_window_proxy.h"
#include "ui/common/UI_Button_Brass.h"
#include "ui/common/UI_Button_Common.h"
#include "ui/common/widgets/input_box.h"
#include "ui/login/UI_Component_Introduction.h"
#include "ui/login/UI_Component_Login.h"

namespace {

std::string Trimmed(const std::string& text) {
    const size_t first = text.find_first_not_of(" \t\n");
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(" \t\n") + 1 - first);
}

}  // namespace

void UILoginWindow::Init() {
    UIWindow::Init();
    mMain = GetComponent<login::UI_Component_Login>();
    mProxy = CreateProxy<LoginWindowProxy>();
    mProxy->onServerListRsp.Add(this, &UILoginWindow::OnServerListRsp);
    mProxy->onPageSelected.Add(this, [this](int page) { mMain->m_c1->SetSelectedIndex(page); });
    mProxy->OnUserNameUpdate.Add(
        this, [this](const std::string& name) { mMain->m_Component_ID->m_InputText->SetText(name); });

    mMain->m_Button_Login->onClick.Add(this, [this] {
        mProxy->SetViewUserName(Trimmed(mMain->m_Component_ID->m_InputText->GetText()));
        mProxy->OnLoginClick();
    });
    mMain->m_NameConfirm->onClick.Add(this, [this] {
        mProxy->SetViewNickName(Trimmed(mMain->m_Component_Name->m_InputText->GetText()));
        mProxy->OnLoginClick();
    });
    mMain->m_LoginStart->onClick.Add(this, [this] {
        if (mProxy->HasServers()) mProxy->OnLocalLoginClick();
        else mProxy->SendGetServers();  // there may be some by now
    });
    mMain->m_BulltinButton->onClick.Add(this, [this] { ShowIntroduction(true); });
    mMain->m_production_desc->m_Button_Confirm->onClick.Add(this, [this] { ShowIntroduction(false); });
    mMain->m_c2->SetSelectedIndex(PlatformManager::Instance().IsExistBindPlatform());

    VersionManager::Instance().OnVersionUpdated.Add(this, &UILoginWindow::UpdateVersionCode);
    UpdateVersionCode();
    mProxy->SendGetServers();
}

void UILoginWindow::OnShow() {
    UIWindow::OnShow();
    mMain->m_c3->SetSelectedIndex(0);
    LoginPopUps::Instance().OnClosed.Add(this, &UILoginWindow::TryAutoEnter);
}

void UILoginWindow::UpdateVersionCode() {
    const std::string version = VersionManager::Instance().GetClientVersionDesc();
    mMain->m_VersionCode->SetText(AccountServer::Instance().AdhocUrlBase.empty() ? version
                                                                                 : version + "\r\nAdhoc-Server");
}

void UILoginWindow::OnServerListRsp(const std::vector<ServerInfo>& servers) {
    mMain->m_List->renderer = Guard(this, [this, servers](int index, ui::Object& button) {
        button.SetText(servers[index].Name);
        button.onClick.Add(this, [this, server = servers[index]] { mProxy->SetSelectedServer(server); });
    });
    mMain->m_List->SetItemCount(static_cast<int>(servers.size()));
    if (servers.size() == 1) mMain->m_List->GetChildAt(0)->FireClick();
    TryAutoEnter();
}

// The game starts by itself for who has played before, but only once in a run, and not above an open notice.
void UILoginWindow::TryAutoEnter() {
    if (LoginPopUps::Instance().AreOpen()) return;
    auto& service = *ServiceManager::Instance().GetService<LoginService>();
    const auto& platforms = PlatformManager::Instance();
    const ThirdPlatform* platform = platforms.LoginPlatform();
    const bool enters = std::exchange(service.AllowAutoLogin, false) && platforms.IsExistBindPlatform() && platform &&
                        !platform->UserId().empty();
    if (enters) mProxy->OnLocalLoginClick();
    mMain->m_c3->SetSelectedIndex(1);  // also then: it may fail, and the player has to start the game after all
}

void UILoginWindow::ShowIntroduction(bool visible) {
    mMain->m_production_desc->SetVisible(visible);
    if (visible) LoginPopUps::Instance().Opened(LoginPopUp::Introduction);
    else LoginPopUps::Instance().Closed(LoginPopUp::Introduction);
}
