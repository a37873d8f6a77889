// The screen between the version check and the port: the player starts the game here.
#pragma once

#include "ui/framework/ui_window.h"

namespace login {
class UI_Component_Login;
}
class LoginWindowProxy;
struct ServerInfo;

class UILoginWindow : public UIWindow {
public:
    explicit UILoginWindow(std::string url) : UIWindow(std::move(url)) { DeviceBackButtonEnabled = false; }

private:
    void Init() override;
    void OnShow() override;
    void UpdateVersionCode();
    void OnServerListRsp(const std::vector<ServerInfo>& servers);
    void TryAutoEnter();
    void ShowIntroduction(bool visible);

    login::UI_Component_Login* mMain = nullptr;
    LoginWindowProxy* mProxy = nullptr;
};
