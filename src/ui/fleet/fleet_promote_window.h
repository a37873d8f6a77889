// Tips for finding new members.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_FleetPromote_Panel_Transition;
}

class UIFleetPromoteWindow : public WindowOf<lobby::UI_FleetPromote_Panel_Transition> {
public:
    void SetTips(bool isTips);  // true: explains how the list of fleets is sorted; false: how to find new members

private:
    void Init() override;
};
