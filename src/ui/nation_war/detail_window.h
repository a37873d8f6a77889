// Explains how to earn stars in the nation war, and lists their rewards.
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
