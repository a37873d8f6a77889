/*
 * Declares the window where the player arranges ships against the fleet's boss, built on the
 * general formation window.
 */
#pragma once

#include "ui/formation/formation_window.h"

struct FleetBossDifficultyData;

namespace lobby {
class UI_FleetBoss_Formation_Main;
}

class UIFleetBossFormationWindow : public WindowOf<lobby::UI_FleetBoss_Formation_Main, UIFormationWindow> {
public:
    static void Show();
    static void BackShow();

    /* The value must hold an int, the difficulty, as Show and BackShow pass it. */
    void SetData(std::any difficulty) override;
    std::string BackPageUrl() const override;

private:
    void Init() override;
    void OnShow() override;
    void InitFormation(const FleetBossDifficultyData& boss);
    void OnStartBattleClick(const BattleFormationViewModel& model);
};
