// The bosses of the current tower.
#pragma once

#include "ui/framework/ui_window.h"

struct doomtower_level_raw;

namespace lobby {
class UI_ExpeditionBossReward_Main_Transition;
}

class UIDoomTowerBossRewardWindow : public WindowOf<lobby::UI_ExpeditionBossReward_Main_Transition> {
public:
    void RefreshPanel();

private:
    void Init() override;

    std::vector<const doomtower_level_raw*> mBossLevelList;  // lowest floor first
};
