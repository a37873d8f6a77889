// What is seen over the fleets while they sail in.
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
    // A card for each aura that works from its ship's place. A list that has cards stays as it is.
    void InitAuraAnimList(const Ships& ships, bool isPlayer);

private:
    battle::UI_Battle_Cutscene_UI& mMain;
};
