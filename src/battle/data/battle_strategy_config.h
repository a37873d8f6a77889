// Assets for selecting skills and targets automatically. A strategy applies its first rule whose conditions pass and
// which finds a skill and a target.
#pragma once

#include <memory>
#include <vector>

#include "base/names.h"
#include "engine/assets/asset.h"

ENUM(BattleStrategyConditionType, HpCondition, SpecifiedBuffCountCondition, DeadShipCountCondition, ShipType,
     AliveShipCountCondition, TimeAndWeatherCondition)
ENUM(BattleStrategyConditionGroupType, RivalGroup, SelfGroup, AllGroups, CurrentActing)
ENUM(BattleStrategyConditionGroupInfoType, AnyOfGroup, AllOfGroup)
ENUM(BattleStrategyConditionCompareType, Less, LessEqual, Equal, GreaterEqual, Greater)
ENUM(PickTargetType, HighRarity, LowRarity, MorePower, LessPower, MoreHp, LessHp, HighLevel, LowLevel, StrongAttack,
     HigherDamage, MoreBuff, MoreDebuff, MoreHpPercent, LessHpPercent, BossFirst, OnlyNonBoss, OnlyHigherHp)

// A condition for a number, such as the number of living ships. By default, it must be greater than 0.
struct BattleStrategyConditionCompare {
    BattleStrategyConditionCompareType CompareType = BattleStrategyConditionCompareType::Greater;
    bool IsPercentValue = true;  // unused
    float ComparePercentValue = 0;
    int CompareIntValue = 0;
    FIELDS(CompareType, IsPercentValue, ComparePercentValue, CompareIntValue)

    bool CheckCompareIntValue(int value) const;
    bool CheckComparePercentValue(float value) const;
};

struct BattleStrategyCompareInfo {
    BattleStrategyConditionCompare CompareInfo;
    FIELDS(CompareInfo)
};

struct BattleStrategyAtLeastOne : BattleStrategyCompareInfo {
    BattleStrategyAtLeastOne() { CompareInfo = {BattleStrategyConditionCompareType::GreaterEqual, true, 0, 1}; }
};

// Only the first non-empty one of these lists is compared with the ship's buffs.
struct BattleStrategyBuffConditionInfo : BattleStrategyAtLeastOne {
    std::vector<int> AllBuffId, AnyBuffId;
    std::vector<uint64_t> AllBuffTagMasks, AnyBuffTagMasks;
    FIELDS_AND_BASE(BattleStrategyCompareInfo, AllBuffId, AnyBuffId, AllBuffTagMasks, AnyBuffTagMasks)
};

struct BattleStrategyConditionShipTypeInfo : BattleStrategyAtLeastOne {
    int ShipId = 0, ShipType = 0, ShipColorType = 0, ShipNation = 0;  // 0 matches any
    FIELDS_AND_BASE(BattleStrategyCompareInfo, ShipId, ShipType, ShipColorType, ShipNation)
};

struct BattleStrategyConditionWeatherInfo {
    bool CheckTime = false, CheckWeather = false;
    int TimeType = 0, WeatherType = 0;
    FIELDS(CheckTime, TimeType, CheckWeather, WeatherType)
};

struct BattleStrategyConditionInfo {
    BattleStrategyConditionType ConditionType{};
    BattleStrategyConditionGroupType ConditionGroupType{};
    BattleStrategyConditionGroupInfoType ConditionGroupInfoType{};
    // By default, matches damaged ships.
    BattleStrategyCompareInfo HpCondition{{BattleStrategyConditionCompareType::Less, true, 1}};
    BattleStrategyCompareInfo DeadShipCondition;
    BattleStrategyCompareInfo AliveShipCondition{{.CompareIntValue = 1}};
    BattleStrategyBuffConditionInfo BuffCondition;
    BattleStrategyConditionShipTypeInfo ShipCondition;
    BattleStrategyConditionWeatherInfo WeatherCondition;
    FIELDS(ConditionType, ConditionGroupType, ConditionGroupInfoType, HpCondition, BuffCondition, DeadShipCondition,
           ShipCondition, AliveShipCondition, WeatherCondition)
};

struct BattleStrategyPickSkill {
    int SkillIndex = 0;  // position among the ship's skill buttons, from 1
    int SkillId = 0;
    std::vector<int> AllSkillTags, AnySkillTags;
    bool HighPriorityFirst = true, MoreCooldownFirst = true;
    FIELDS(SkillIndex, SkillId, AllSkillTags, AnySkillTags, HighPriorityFirst, MoreCooldownFirst)
};

struct BattleStrategyPickTarget {
    std::vector<PickTargetType> PriorityList, RequirementList;
    FIELDS(PriorityList, RequirementList)
};

struct BattleStrategySingleRule {
    int Prioirty = 0;  // unused: rules are tried in list order
    std::vector<BattleStrategyConditionInfo> Conditions;
    BattleStrategyPickSkill PickSkill;
    BattleStrategyPickTarget PickTarget;
    FIELDS(Prioirty, Conditions, PickSkill, PickTarget)
};

struct BattleStrategyConfigAsset : DataAsset {
    std::vector<BattleStrategySingleRule> RuleList;
    FIELDS(RuleList)
};

struct BattleStrategyScenario {
    bool SpecifiedBattleNpcId = false, SpecifiedBattleMode = false;
    std::vector<int> BattleNpcList;
    int BattleMode = 0;
    FIELDS(SpecifiedBattleNpcId, BattleNpcList, SpecifiedBattleMode, BattleMode)
};

struct BattleStrategyConfig {
    // Battles in which the player's ships use StrategyAsset. The last config of a list is the default and ignores this.
    BattleStrategyScenario Scenario;
    std::shared_ptr<BattleStrategyConfigAsset> StrategyAsset;
    FIELDS(Scenario, StrategyAsset)
};

struct BattleStrategyConfigListAsset : DataAsset {
    std::vector<BattleStrategyConfig> BattleStrategyList;
    FIELDS(BattleStrategyList)
};
