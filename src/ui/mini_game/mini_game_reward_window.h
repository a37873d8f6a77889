/*
 * A pop-up that receives its milestone's level, item and claimed state through SetRewards.
 */
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_MiniGameReward_Main;
}

class UIMiniGameRewardWindow : public WindowOf<lobby::UI_MiniGameReward_Main> {
public:
    void SetRewards(int levelNum, int itemId, bool isClaimed);

private:
    void Init() override;
};
