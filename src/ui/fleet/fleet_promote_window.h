#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_FleetPromote_Panel_Transition;
}

class UIFleetPromoteWindow : public WindowOf<lobby::UI_FleetPromote_Panel_Transition> {
public:
    void SetTips(bool isTips);

private:
    void Init() override;
};
