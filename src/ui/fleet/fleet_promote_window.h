// Tips for finding new members.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_FleetPromote_Panel_Transition;
}

class UIFleetPromoteWindow : public WindowOf<lobby::UI_FleetPromote_Panel_Transition> {
public:
    void SetTips(bool isTips);  // if true, explains the order of the list of fleets instead

private:
    void Init() override;
};
