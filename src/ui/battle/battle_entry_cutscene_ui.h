#pragma once

#include "battle/rules/battle_types.h"

namespace battle {
class UI_Battle_Cutscene_UI;
}

class BattleEntryCutsceneUI {
public:
    explicit BattleEntryCutsceneUI(battle::UI_Battle_Cutscene_UI& mainUI);

    void StartCutsceneUI();
    void StopCutsceneUI();
    // Adds a card for each active aura, unless the list already has cards.
    void InitAuraAnimList(const Ships& ships, bool isPlayer);

private:
    battle::UI_Battle_Cutscene_UI& mMain;
};
