// The pop-up with the raid ranks in the Great Hall.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_GreatHall_Tier_Main_Transition;
}

class UIGreatHallTierWindow : public WindowOf<lobby::UI_GreatHall_Tier_Main_Transition> {
    void Init() override;
};
