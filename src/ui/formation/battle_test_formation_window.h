// For the makers of levels: any five ships against the test level, at no cost. Only a script opens it.
#pragma once

#include "ui/formation/formation_window.h"

namespace lobby {
class UI_BattleTest_Formation_Main;
}

class UIBattleTestFormationWindow : public WindowOf<lobby::UI_BattleTest_Formation_Main, UIFormationWindow> {
    void Init() override;
    void OnShow() override;
    Task<> StartBattle(BattleTeam team);
};
