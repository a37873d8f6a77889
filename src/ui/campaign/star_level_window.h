// The requirements for a level's three stars. SetData takes the level's row, a const campaign_level_raw*.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_LevelDetail_Main;
}

class UICampaignStarLevelWindow : public WindowOf<lobby::UI_LevelDetail_Main> {
public:
    void SetData(std::any level) override;

private:
    void Init() override;
};
