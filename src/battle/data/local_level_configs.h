// Levels that come from an asset instead of a table: the tutorial's battle, and test levels for developers.
#pragma once

#include <string>
#include <vector>

#include "base/names.h"
#include "engine/assets/asset.h"

// Each flag enables the value after it, which replaces the value from the table.
struct TestShipSkillConfig {
    bool OverrideSkill = false;
    int SkillInfoId = 1, SkillLevel = 1, SkillAscensionLevel = 0;
    bool SkillCooldownOverride = false;
    int SkillCooldown = 0;
    bool SkillDamagePercentOverride = false;
    // The braces make a list with a single entry of value 1.
    std::vector<float> SkillDamagePercent{1};
    bool SkillTriggerRate1Override = false;
    float SkillTriggerRate1 = 0;
    bool SkillTriggerRate2Override = false;
    float SkillTriggerRate2 = 0;
    FIELDS(OverrideSkill, SkillInfoId, SkillLevel, SkillAscensionLevel, SkillCooldownOverride, SkillCooldown,
           SkillDamagePercentOverride, SkillDamagePercent, SkillTriggerRate1Override, SkillTriggerRate1,
           SkillTriggerRate2Override, SkillTriggerRate2)
};

// The skill overrides of one ship, wrapped in a type so that TestLevelConfig can hold such a list
// for several ships.
struct TestShipSkills {
    std::vector<TestShipSkillConfig> OverrideShipSkill;
    FIELDS(OverrideShipSkill)
};

// Holds its overrides directly, without TestShipSkills in between, because each enemy already has
// its own entry.
struct TestEnemyConfig {
    int BattleNpcId = 0, ShipRank = 1, ShipLevel = 1;
    bool IsBoss = false;
    std::vector<TestShipSkillConfig> OverrideShipSkill;
    FIELDS(BattleNpcId, ShipRank, ShipLevel, IsBoss, OverrideShipSkill)
};

struct TestRoundConfig {
    std::string FormationType = "2_3";
    std::vector<TestEnemyConfig> EnemyConfigList;  // one enemy for each slot
    FIELDS(FormationType, EnemyConfigList)
};

// Settings shared by test and tutorial levels; both derived types include them in their fields
// through FIELDS_AND_BASE.
struct LocalLevelConfigBase {
    int DayTimeType = 0, WeatherType = 0;
    std::string LevelSceneName = "battle_hill02";
    int TimeLimit = 0;
    std::string RoundPointName = "RoundPoints", PlayerFormationType = "3_2";
    FIELDS(DayTimeType, WeatherType, LevelSceneName, TimeLimit, RoundPointName, PlayerFormationType)
};

// Adds only skill overrides and, unlike the tutorial's level, does not list the player's ships.
struct TestLevelConfig : LocalLevelConfigBase {
    std::vector<TestShipSkills> OverridePlayerShipSkills;
    FIELDS_AND_BASE(LocalLevelConfigBase, OverridePlayerShipSkills)
};

// Gives a ship by id, rank and level alone, without the skill overrides that an enemy can have.
struct LocalPlayerShipConfig {
    int ShipInfoId = 0, ShipRank = 1, ShipLevel = 1;
    FIELDS(ShipInfoId, ShipRank, ShipLevel)
};

// Lists the player's ships itself, so the line-up is part of the asset.
struct TutorialLevelLevelConfig : LocalLevelConfigBase {
    std::vector<LocalPlayerShipConfig> PlayerShipConfigs;
    FIELDS_AND_BASE(LocalLevelConfigBase, PlayerShipConfigs)
};

// LevelConfig applies once to the whole level, while ConfigForEachRound has an entry of enemies
// for each round.
struct TestModeConfigAsset : DataAsset {
    TestLevelConfig LevelConfig;
    std::vector<TestRoundConfig> ConfigForEachRound;
    FIELDS(LevelConfig, ConfigForEachRound)
};

// Differs from TestModeConfigAsset only in the type of LevelConfig, so a change to TestRoundConfig
// affects both assets.
struct TutorialModeConfigAsset : DataAsset {
    TutorialLevelLevelConfig LevelConfig;
    std::vector<TestRoundConfig> ConfigForEachRound;
    FIELDS(LevelConfig, ConfigForEachRound)
};

// Lists ships by path only, with no rank, level or skills.
struct TestShipListConfigAsset : DataAsset {
    struct TestShip {
        std::string ShipPath;
        FIELDS(ShipPath)
    };
    std::vector<TestShip> TestShipList;
    FIELDS(TestShipList)
};
