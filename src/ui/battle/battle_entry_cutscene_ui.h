// The UI above the fleets while they sail into the battle.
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
    // Adds a card for each aura that is active in its ship's position. Does nothing if the list already has cards.
    void InitAuraAnimList(const Ships& ships, bool isPlayer);

private:
    battle::UI_Battle_Cutscene_UI& mMain;
};
