/*
 * Registers the two strategy assets by name, so that text files can contain them.
 */
#include "battle/data/battle_strategy_config.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

GATHERED(TextTypes& types) {
    types.AddRecord<BattleStrategyConfigAsset>("BattleStrategyConfigAsset");
    types.AddRecord<BattleStrategyConfigListAsset>("BattleStrategyConfigListAsset");
}
