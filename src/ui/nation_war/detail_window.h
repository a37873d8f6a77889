// Tells how stars are won in the nation war, and what they bring: all rewards but the last, which is under the map.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_NationWarDetail_Panel_Transition;
class UI_NationWarDetail_Reward;
}  // namespace lobby

class UINationWarDetailWindow : public WindowOf<lobby::UI_NationWarDetail_Panel_Transition> {
    void Init() override;
    void OnShow() override;
    void ShowTabList();
    void ShowTabReward(int tabIndex);

    lobby::UI_NationWarDetail_Reward* mDetailReward = nullptr;
};
