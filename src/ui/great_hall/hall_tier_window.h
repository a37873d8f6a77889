// The raid ranks as a pop-up over the Great Hall: the raid window's list without the extra rewards.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_GreatHall_Tier_Main_Transition;
}

class UIGreatHallTierWindow : public WindowOf<lobby::UI_GreatHall_Tier_Main_Transition> {
    void Init() override;
};
