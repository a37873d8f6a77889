// The banner for a finished task.
#pragma once

#include "ui/framework/ui_window.h"
#include "ui/pop_tips/tips_controller.h"

namespace common {
class UI_TaskCompleteTips_Main;
}

class UITaskCompleteTipsWindow : public WindowOf<common::UI_TaskCompleteTips_Main>, public ITipsWindow {
public:
    using UIWindow::SetData;
    // Declaring this override would hide the base class's SetData, hence the using-declaration
    // above.
    void SetData(const TipsEvent& tipsEvent) override;

private:
    void Init() override;
    void OnTipsClick();
    void Show(const std::string& title, const std::string& desc, const std::string& icon);

    // The event on display; a tap picks the page from it.
    TipsEvent mTipsEvent{};
};
