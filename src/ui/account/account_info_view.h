// The profile's page for the account: linked accounts, logout and deletion.
#pragma once

#include "ui/framework/ui_view.h"

namespace lobby {
class UI_Account_Main;
}

class UIAccountInfoView : public ViewOf<lobby::UI_Account_Main> {
public:
    void UpdateBindingInfo();

private:
    void Init() override;
    void OnShow() override { UpdateBindingInfo(); }
    void OnClickBindAccount();
    void OnClickLogoutAccount();
    void OnClickTryDeleteAccount();
    void OnClickPrivacyPolicy();
};
