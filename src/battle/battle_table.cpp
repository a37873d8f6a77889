#include "battle/battle_table.h"

#include "battle/skills/battle_strategy_config.h"
#include "engine/scene/prefab.h"

void AddBattleRecords() {
    TextTypes& types = TextTypes::Instance();
    types.AddRecord<BattleStrategyConfigAsset>("BattleStrategyConfigAsset");
    types.AddRecord<BattleStrategyConfigListAsset>("BattleStrategyConfigListAsset");
}
