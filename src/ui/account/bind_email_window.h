// Links an e-mail address to the account, after confirmation by a code sent to it.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_BindEmail_Main_Transition;
}

class UIBindEmailWindow : public WindowOf<lobby::UI_BindEmail_Main_Transition> {
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void ShowBoundAddress();
    void OnConfirmEmailClick();
    void OnConfirmCodeClick();
};
