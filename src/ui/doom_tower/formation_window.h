// The team for a tower floor. SetData takes the floor's row, a const doomtower_level_raw*.
#pragma once

#include "ui/formation/formation_window.h"

struct doomtower_level_raw;

namespace lobby {
class UI_Expedition_Formation_Main;
}

// Normal floors without a ship limit share a saved team if they have the same number of slots.
std::string KeyOfTowerTeam(const doomtower_level_raw& level);

class UIDoomTowerFormationWindow : public WindowOf<lobby::UI_Expedition_Formation_Main, UIFormationWindow> {
public:
    static void Show(const doomtower_level_raw& level);

    void SetData(std::any level) override;
    std::string BackPageUrl() const override;

private:
    void Init() override;
    void OnShow() override;
    void ShowFloorTerms(const doomtower_level_raw& level, bool isDone);
    void OnStartBattleClick(const BattleFormationViewModel& model);
};
