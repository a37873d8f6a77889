// The rules by which the computer picks skills and targets: content/assets/Prefab/Battle/Strategy/<name>.asset.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/names.h"
#include "engine/assets/asset.h"
#include "framework/value_compare.h"

// --- Conditions

ENUM(BattleStrategyConditionCompareType, Less, LessEqual, Equal, GreaterEqual, Greater)

struct BattleStrategyConditionCompare {
    using Type = BattleStrategyConditionCompareType;

    // Defaults to Less, so a condition that leaves this out asks for a value below its limit.
    Type CompareType = Type::Less;
    // The two checks below do not read this flag; the caller picks the check that fits it.
    bool IsPercentValue = false;
    float ComparePercentValue = 0;
    int CompareIntValue = 0;
    FIELDS(CompareType, IsPercentValue, ComparePercentValue, CompareIntValue)

    bool CheckCompareIntValue(int value) const {
        // The cast goes by number, so both enums must keep their enumerators in the same order.
        // The value is passed first and the limit second: with GreaterEqual and a limit of 1, the
        // value 0 fails and 1 passes.
        return ValueCompareUtil::CompareValue(ValueCompareType(CompareType), value, CompareIntValue);
    }
    bool CheckComparePercentValue(float value) const {
        return ValueCompareUtil::CompareValue(ValueCompareType(CompareType), value, ComparePercentValue);
    }
};

// Percent mode stays off, so this compares a count. It is the shared default of the buff and ship
// type conditions.
inline constexpr BattleStrategyConditionCompare kAtLeastOneShip{
    .CompareType = BattleStrategyConditionCompareType::GreaterEqual, .CompareIntValue = 1};

struct BattleStrategyHpConditionInfo {
    // CompareType keeps its default Less, so unless the data say otherwise, values below 1 pass
    // and exactly 1 fails.
    BattleStrategyConditionCompare CompareInfo{.IsPercentValue = true, .ComparePercentValue = 1};
    FIELDS(CompareInfo)
};

// The first list that is not empty decides.
struct BattleStrategyBuffConditionInfo {
    std::vector<int> AllBuffId, AnyBuffId;
    std::vector<uint64_t> AllBuffTagMasks, AnyBuffTagMasks;
    BattleStrategyConditionCompare CompareInfo = kAtLeastOneShip;
    FIELDS(AllBuffId, AnyBuffId, AllBuffTagMasks, AnyBuffTagMasks, CompareInfo)
};

struct BattleStrategyConditionDeadShipInfo {
    // Checked as a count, the plain defaults ask for fewer than 0 ships, which no count meets; the
    // data must set a limit for this to hold.
    BattleStrategyConditionCompare CompareInfo;
    FIELDS(CompareInfo)
};

// 0 fits all. With an id the others do not count.
struct BattleStrategyConditionShipTypeInfo {
    int ShipId = 0, ShipType = 0, ShipColorType = 0, ShipNation = 0;
    BattleStrategyConditionCompare CompareInfo = kAtLeastOneShip;
    FIELDS(ShipId, ShipType, ShipColorType, ShipNation, CompareInfo)
};

struct BattleStrategyConditionAliveShipCount {
    // Greater excludes the limit itself, so by default one living ship fails and two pass.
    BattleStrategyConditionCompare CompareInfo{.CompareType = BattleStrategyConditionCompareType::Greater, .CompareIntValue = 1};
    FIELDS(CompareInfo)
};

struct BattleStrategyConditionWeatherInfo {
    bool CheckTime = false, CheckWeather = false;
    int TimeType = 0, WeatherType = 0;
    FIELDS(CheckTime, TimeType, CheckWeather, WeatherType)
};

ENUM(BattleStrategyConditionType, HpCondition, SpecifiedBuffCountCondition, DeadShipCountCondition, ShipType,
     AliveShipCountCondition, TimeAndWeatherCondition)
ENUM(BattleStrategyConditionGroupType, RivalGroup, SelfGroup, AllGroups, CurrentActing)
ENUM(BattleStrategyConditionGroupInfoType, AnyOfGroup, AllOfGroup)

struct BattleStrategyConditionInfo {
    // Empty braces give the value 0, here the first enumerator, HpCondition.
    BattleStrategyConditionType ConditionType = {};  // says which of the six records below holds
    BattleStrategyConditionGroupType ConditionGroupType = {};
    BattleStrategyConditionGroupInfoType ConditionGroupInfoType = {};
    // All six records exist side by side, each with its own defaults. Filling in one that
    // ConditionType does not select has no effect.
    BattleStrategyHpConditionInfo HpCondition;
    BattleStrategyBuffConditionInfo BuffCondition;
    BattleStrategyConditionDeadShipInfo DeadShipCondition;
    BattleStrategyConditionShipTypeInfo ShipCondition;
    BattleStrategyConditionAliveShipCount AliveShipCondition;
    BattleStrategyConditionWeatherInfo WeatherCondition;
    FIELDS(ConditionType, ConditionGroupType, ConditionGroupInfoType, HpCondition, BuffCondition, DeadShipCondition,
           ShipCondition, AliveShipCondition, WeatherCondition)
};

// --- Choices

struct BattleStrategyPickSkill {
    // Since buttons count from 1, the default 0 names none of them.
    int SkillIndex = 0;  // its button, from 1
    int SkillId = 0;
    std::vector<int> AllSkillTags, AnySkillTags;
    bool HighPriorityFirst = true, MoreCooldownFirst = true;
    FIELDS(SkillIndex, SkillId, AllSkillTags, AnySkillTags, HighPriorityFirst, MoreCooldownFirst)
};

ENUM(PickTargetType, HighRarity, LowRarity, MorePower, LessPower, MoreHp, LessHp, HighLevel, LowLevel, StrongAttack,
     HigherDamage, MoreBuff, MoreDebuff, MoreHpPercent, LessHpPercent, BossFirst, OnlyNonBoss, OnlyHigherHp)

struct BattleStrategyPickTarget {
    std::vector<PickTargetType> RequirementList;  // the rule fails when they leave nobody
    std::vector<PickTargetType> PriorityList;
    FIELDS(RequirementList, PriorityList)
};

struct BattleStrategySingleRule {
    int Prioirty = 0;
    // An empty list has nothing that can fail, so such a rule applies in every situation.
    std::vector<BattleStrategyConditionInfo> Conditions;  // all must hold
    BattleStrategyPickSkill PickSkill;
    BattleStrategyPickTarget PickTarget;
    FIELDS(Prioirty, Conditions, PickSkill, PickTarget)
};

struct BattleStrategyConfigAsset : DataAsset {
    // The order matters: a broad rule ahead of a narrow one can keep the narrow one from being
    // reached.
    std::vector<BattleStrategySingleRule> RuleList;  // the first that gives a skill and a target wins
    FIELDS(RuleList)
};

// --- Which rules hold in which battle

struct BattleStrategyScenario {
    // The flags say which limits apply, so a BattleMode of 0 can be told from no limit on the
    // mode.
    bool SpecifiedBattleNpcId = false, SpecifiedBattleMode = false;
    std::vector<int> BattleNpcList;
    int BattleMode = 0;
    FIELDS(SpecifiedBattleNpcId, BattleNpcList, SpecifiedBattleMode, BattleMode)
};

struct BattleStrategyConfig {
    BattleStrategyScenario Scenario;
    // Shared ownership lets several scenarios use the same loaded rules.
    std::shared_ptr<BattleStrategyConfigAsset> StrategyAsset;  // written as its path
    FIELDS(Scenario, StrategyAsset)
};

struct BattleStrategyConfigListAsset : DataAsset {
    // New entries belong before the last one, because an entry added at the end would become the
    // fallback.
    std::vector<BattleStrategyConfig> BattleStrategyList;  // the last one holds when no other does
    FIELDS(BattleStrategyList)
};
