// Shows the chances of the ordinary pools.
#pragma once

#include "ui/framework/ui_window.h"

class UIGachaChanceView;

namespace lobby {
class UI_GachaInfo_Main;
}

class UIGachaInfoPanelWindow : public WindowOf<lobby::UI_GachaInfo_Main> {
    void Init() override;
    void OnShow() override;
    void OnChanceButtonClick();

    Ref<UIGachaChanceView> mGachaChanceView;
};
