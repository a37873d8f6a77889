/*
 * Pauses the battle while its window is open, and lets the player continue or surrender.
 */
#pragma once

#include "ui/framework/ui_window.h"

namespace battle {
class UI_BattlePause;
}

class UIBattlePause : public WindowOf<battle::UI_BattlePause> {
public:
    UIBattlePause();

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnClickEnd();
    void OnConfirmFinishBattle();
};
