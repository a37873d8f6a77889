// Selects skills and targets for enemies, and for the player's ships during auto-play.
#pragma once

#include <optional>

#include "battle/data/battle_strategy_config.h"
#include "battle/rules/battle_types.h"

class BattleStrategyManager {
public:
    // Uses the strategy in the enemy's row of battle_npc, otherwise the common one.
    explicit BattleStrategyManager(ShipObject& hostShip);
    void LoadStrategyConfig(const std::string& config);
    void Dispose() { mStrategyConfigList = nullptr; }

    // Selects a skill and raises OnSelectActionTarget. If no strategy rule applies, uses the default skill on its first
    // target; returns false if there is no target.
    bool AutoSelectTarget();

private:
    const BattleStrategyConfigAsset* FindStrategy() const;
    bool CheckStrategyScenario(const BattleStrategyScenario& scenario) const;
    bool CheckCondition(const BattleStrategyConditionInfo& info) const;
    Ships CollectShipList(BattleStrategyConditionGroupType group) const;
    BattleSkillData* PickSkill(const BattleStrategyPickSkill& pick) const;
    ShipObject* ChooseTarget(const BattleSkillData& skill, const BattleStrategyPickTarget& pick) const;
    std::optional<float> Score(PickTargetType type, const BattleSkillData& skill, const ShipObject& ship) const;
    bool Select(BattleSkillData* skill, ShipObject* target);

    ShipObject& mHostShip;
    const BattleStrategyConfigListAsset* mStrategyConfigList = nullptr;
};
