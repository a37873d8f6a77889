// A level's scene, enemies and rewards.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "protocol/battle/battle_team.pb.h"

struct FleetBossDifficultyData;
struct TestModeConfigAsset;
struct TutorialModeConfigAsset;
struct battle_effect_raw;
struct battle_npc_raw;
struct campaign_level_raw;
struct doomtower_level_raw;
struct fleet_boss_raw;
struct fleet_pvp_building_info_raw;
struct maze_event_info_raw;
struct maze_info_raw;
struct nation_war_level_raw;
struct novice_expedition_raw;
struct raid_rank_info_raw;
struct special_action_level_raw;

// What PvE and PvP levels have in common. The enemy formation isn't here, because it is a row id
// in PvE and text in PvP, so code needs the derived type to read it.
struct BattleLevelRaw {
    virtual ~BattleLevelRaw() = default;

    int formation_num = 0;
    std::string battle_formation;  // the player's formation
    int weather = 0, day_time = 0;
    int energy_type = 0, energy_cost = 0, next_level_energy_cost = 0;
    std::string battle_scene, round3_battle_scene, round_points;
    // Points to a row of the config table; null unless the level comes from novice_expedition_raw.
    const battle_effect_raw* battle_field_effect = nullptr;
    int battle_turn_limit = 0;  // 0: no limit
    bool is_boss_level = false;
    protocol::BattleModeType BattleModeType = protocol::BattleModeNone;
};

// One struct serves tables with different columns. A field that the source lacks keeps its
// default, so 0 or an empty text can mean that the table has no such column.
struct PveBattleLevelRaw : BattleLevelRaw {
    int id = 0;
    std::string name;
    // Their source varies: in a nation war campaign holds the war's number, and in the doom tower
    // hard holds the difficulty.
    int hard = 0, campaign = 0, level = 0;
    int enemy_formation = 0;  // row id of the formation
    int time = 0;
    // For the doom tower, the list is built from one or two reward columns, depending on whether
    // the level was done.
    std::vector<int> drop_item;
    std::string battle_dialog;
    int dialog_end = 0, rounds_count = 0;
    int player_exp = 0, ship_exp = 0;
    int total_enemy_count = 0;  // set when the battle loads the enemies
    // False for the maze, whose enemies come from the server.
    bool load_battle_npc = true;

    // Waves of the tutorial and of test levels, which come from an asset.
    struct Round {
        std::string formation;
        // Rows of the config table, not owned.
        std::vector<battle_npc_raw*> npcs;
        bool hasBoss = false;
    };
    // Empty for levels that are built from table rows.
    std::vector<Round> given_rounds;

    void Init(const special_action_level_raw& row);
    void Init(const nation_war_level_raw& row);
    void Init(const campaign_level_raw& row);
    void Init(const doomtower_level_raw& row, bool isLevelDone);
    void Init(const novice_expedition_raw& row);
};

// Keeps both source rows, as only some of their columns are copied into the level. It doesn't own
// them.
struct MazeBattleLevelRaw : PveBattleLevelRaw {
    const maze_info_raw* MazeInfoRawData = nullptr;
    const maze_event_info_raw* MazeEventInfoRawData = nullptr;

    void Init(const maze_info_raw& cell, const maze_event_info_raw& event);
};

// Shares ownership of the asset, which thus lives at least as long as the level.
struct PveBattleTestLevelRaw : PveBattleLevelRaw {
    std::shared_ptr<const TestModeConfigAsset> TestConfig;

    void Init(std::shared_ptr<const TestModeConfigAsset> config);
};

struct TutorialBattleLevelRaw : PveBattleLevelRaw {
    std::shared_ptr<const TutorialModeConfigAsset> TutorialConfig;

    void Init(std::shared_ptr<const TutorialModeConfigAsset> config);
};

struct FleetBossBattleLevelRaw : PveBattleLevelRaw {
    const fleet_boss_raw* FleetBossRawData = nullptr;
    battle_npc_raw* BossNpc = nullptr;  // the boss of the selected difficulty
    // Init takes the total from the row and leaves BossBeginHp at 0.
    int64_t BossBeginHp = 0, BossTotalHp = 0;

    void Init(const FleetBossDifficultyData& difficulty);
};

struct PvpBattleLevelRaw : BattleLevelRaw {
    std::string enemy_formation;
};
struct PvpRaidBattleLevelRaw : PvpBattleLevelRaw {
    void Init(const raid_rank_info_raw& row);
};
struct FleetSiegeBattleLevelRaw : PvpBattleLevelRaw {
    void Init(const fleet_pvp_building_info_raw& row);
};
