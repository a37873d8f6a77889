// The requirements for the three stars of a level. SetData takes the level's row, a const campaign_level_raw*.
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
