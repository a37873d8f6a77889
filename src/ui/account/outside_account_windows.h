// The player's external accounts: one window links them to the game account, the other logs in with one.
#pragma once

#include "platform/third_platform.h"
#include "services/account/account_server.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_BindAccount_Panel_Transition;
}
namespace login {
class UI_Login_Panel_Transition;
}

std::vector<BindPlatformInfo> OfferedBindPlatforms();  // only platforms that the windows can show

class UIAccountBindWindow : public WindowOf<lobby::UI_BindAccount_Panel_Transition> {
public:
    Callback<void()> OnBindingInfoChanged;

private:
    void Init() override;
    void OnShow() override;
    void FillList();
    void ChangeBinding(protocol::ChannelType channel, bool binds);
    void OnBindComplete(PlatformCode platformCode, int bindingRspStatus, LoginServerCode serverCode);
};

class UIAccountLoginWindow : public WindowOf<login::UI_Login_Panel_Transition> {
public:
    Callback<void(protocol::ChannelType)> OnClickChannelLoginListener;
    void OnClickDeviceBackButton() override { Hide(); }  // the base class ignores the back button before the login

private:
    void Init() override;
    void OnShow() override;
};
