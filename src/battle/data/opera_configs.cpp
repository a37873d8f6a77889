/*
 * Finds the scripted action to start at a given moment of a battle. GetBattleAction checks the
 * trigger and IsTriggered, and leaves wave and turn to IsDue. It does not set IsTriggered, so the
 * caller has to, or the next call can return the same action again.
 */
#include "battle/data/opera_configs.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

namespace {

bool IsDue(const BattleOperaActionConfig& action, int roundIndex, int turnIndex) {
    using enum BattleOperaActionTriggerType;
    switch (action.TriggerTiming) {
        // The turn is ignored here.
        case RoundEnd:
        case RoundBegin:
        case BeforeRoundBegin: return roundIndex == action.RoundIndex;
        case BeforeShipAppear:
        case BeforeBattleVictory:
        case BeforeBattleLost: return true;
        case PlayerSelectSkillAndTarget:
        case BeforePlayerAction:
        // These stay due after their moment: an action for round 1, turn 2 also fits round 2, turn
        // 3.
        case BeforeEnemyAction: return roundIndex >= action.RoundIndex && turnIndex >= action.TurnIndex;
        default: return roundIndex == action.RoundIndex && turnIndex == action.TurnIndex;
    }
}

}  // namespace

BattleOperaActionConfig* BattleOperaConfigAsset::GetBattleAction(BattleOperaActionTriggerType triggerType,
                                                                 int roundIndex, int turnIndex) {
    int index = 0;
    for (BattleOperaActionConfig& action : OperaActionConfig) {
        // Skipped actions are numbered too, so the index is the position in the whole list.
        action.ActionIndex = index++;
        if (!action.IsTriggered && action.TriggerTiming == triggerType && IsDue(action, roundIndex, turnIndex))
            return &action;
    }
    return nullptr;
}

void BattleOperaConfigAsset::ResetTriggeredFlag() {
    for (BattleOperaActionConfig& action : OperaActionConfig) action.IsTriggered = false;
}

GATHERED(TextTypes& types) { types.AddRecord<BattleOperaConfigAsset>("BattleOperaConfigAsset"); }
