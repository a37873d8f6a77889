// The screen between the version check and the port, where the player starts the game.
#pragma once

#include "ui/framework/ui_window.h"

namespace login {
class UI_Component_Login;
}
class LoginWindowProxy;
struct ServerInfo;

class UILoginWindow : public WindowOf<login::UI_Component_Login> {
public:
    UILoginWindow();
    void OnClickStartQQGame();  // not connected to any button

    void OnClickDeviceBackButton() override;  // closes the introduction if it is open

private:
    void Init() override;
    void OnShow() override;
    void OnRegisterProxyEvent(LoginWindowProxy* proxy);
    void OnPageSelectedUpdate(int index);
    void OnLoginClick();
    void OnNickNameConfirmClick();
    void OnClickStartGame();
    void OnOpenChannelLoginWindow();
    void OnServerItemClick(const ServerInfo& server);
    void ShowLoginEffect();
    void UpdateVersionCode();
    void OnServerListRsp(const std::vector<ServerInfo>& servers);
    void TryAutoEnter();
    void ShowIntroduction(bool visible);

    LoginWindowProxy* mProxy = nullptr;
};
