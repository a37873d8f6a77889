// Chooses skill and target for a computer's ship, and for the player's under auto battle.
#pragma once

#include <optional>

#include "battle/data/battle_strategy_config.h"
#include "battle/rules/battle_types.h"

class BattleStrategyManager {
public:
    // With the strategy that its row names, else the common one.
    explicit BattleStrategyManager(ShipObject& hostShip);
    void LoadStrategyConfig(
        const std::string& config);  // empty for the common one; one that is missing changes nothing
    void Dispose() { mStrategyConfigList = nullptr; }

    // Selects the skill and proposes the target to the hub. Where no rule applies, the default skill and its first
    // target; false when there is not even that.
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
