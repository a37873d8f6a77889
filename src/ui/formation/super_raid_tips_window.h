// Explains super raids, which multiply the cost and loot of a battle. SetData takes the multiplier, a uint32_t.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_SuperRaid_Tips_Panel_Transition;
}

class UISuperRaidTipsWindow : public WindowOf<lobby::UI_SuperRaid_Tips_Panel_Transition> {
public:
    void SetData(std::any rate) override;

private:
    void Init() override;
};
