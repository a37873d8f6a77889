/*
 * Converts table rows and level assets into the common level structs, so that a battle can read
 * its level without knowing the source. Each Init passes the columns that several sources share to
 * a helper and then sets what is particular to its own source. Fields that a source lacks aren't
 * touched, so call Init on a fresh object. Rows that a level points to aren't copied and must
 * outlive it.
 */
#include "battle/records/battle_level_raw.h"

#include "base/log.h"
#include "battle/data/local_level_configs.h"
#include "config/battle_effect_raw.h"
#include "config/battle_npc_raw.h"
#include "config/campaign_level_raw.h"
#include "config/doomtower_level_raw.h"
#include "config/fleet_boss_raw.h"
#include "config/fleet_pvp_building_info_raw.h"
#include "config/maze_event_info_raw.h"
#include "config/maze_info_raw.h"
#include "config/nation_war_level_raw.h"
#include "config/novice_expedition_raw.h"
#include "config/raid_rank_info_raw.h"
#include "config/special_action_level_raw.h"

namespace {

// Copies the columns that all tables of levels have.
template <class Row>
void TakeLevelColumns(PveBattleLevelRaw& level, const Row& row, protocol::BattleModeType mode) {
    level.BattleModeType = mode;
    level.id = row.id;
    level.name = row.name;
    level.weather = row.weather;
    level.day_time = row.day_time;
    level.formation_num = row.formation_num;
    level.battle_formation = row.battle_formation;
    level.battle_scene = row.battle_scene;
    level.round_points = row.round_points;
    level.enemy_formation = row.enemy_formation;
}

// Accepts any row type with members of these names; a table that lacks one of them doesn't
// compile. The difficulty and the energy type are left to the callers, since their columns differ
// between tables.
template <class Row>
void TakeChapterColumns(PveBattleLevelRaw& level, const Row& row, protocol::BattleModeType mode) {
    TakeLevelColumns(level, row, mode);
    level.level = row.level;
    level.energy_cost = row.energy_cost;
    level.drop_item = row.drop_item;
    level.player_exp = row.player_exp;
    level.ship_exp = row.ship_exp;
}

// Builds a level from an asset that lists its waves itself. Waves are appended to given_rounds, in
// the asset's order.
void TakeAsset(PveBattleLevelRaw& level, const LocalLevelConfigBase& config, const std::vector<TestRoundConfig>& rounds,
               protocol::BattleModeType mode) {
    level.BattleModeType = mode;
    // The scene's name also serves as the level's name.
    level.name = level.battle_scene = config.LevelSceneName;
    level.time = config.TimeLimit;
    level.weather = config.WeatherType;
    level.day_time = config.DayTimeType;
    level.battle_formation = config.PlayerFormationType;
    level.round_points = config.RoundPointName;
    for (const TestRoundConfig& round : rounds) {
        auto& given = level.given_rounds.emplace_back();
        given.formation = round.FormationType;
        for (const TestEnemyConfig& enemy : round.EnemyConfigList) {
            // The asset names an enemy by row id, while the level keeps a pointer to the table's
            // row.
            given.npcs.push_back(&Need(battle_npc_raw::GetData(enemy.BattleNpcId), "enemy of a level's asset"));
            // One boss marks the whole wave, whatever enemies come after it.
            given.hasBoss |= enemy.IsBoss;
        }
    }
}

// Here enemy_formation is text, not a row id as in TakeLevelColumns. Every level from these tables
// counts as a boss level.
template <class Row>
void TakeArenaColumns(PvpBattleLevelRaw& level, const Row& row, protocol::BattleModeType mode) {
    level.BattleModeType = mode;
    level.battle_formation = row.player_formation;
    level.enemy_formation = row.enemy_formation;
    level.battle_scene = row.battle_scene;
    level.round_points = row.round_points;
    level.is_boss_level = true;
}

}  // namespace

// No column decides about the boss: each special action counts as a boss level. This is also the
// only source that sets round3_battle_scene.
void PveBattleLevelRaw::Init(const special_action_level_raw& row) {
    TakeChapterColumns(*this, row, protocol::BattleModeSpecialAction);
    hard = row.hard;
    campaign = row.campaign;
    time = row.time;
    energy_type = row.energy_type;
    round3_battle_scene = row.round3_battle_scene;
    is_boss_level = true;
}

// The nation war's number goes into campaign and its energy item into energy_type. The fields hard
// and time keep their defaults.
void PveBattleLevelRaw::Init(const nation_war_level_raw& row) {
    TakeChapterColumns(*this, row, protocol::BattleModeNationWar);
    campaign = row.nation_war;
    energy_type = row.energy_item;
    is_boss_level = row.isboss;
}

void PveBattleLevelRaw::Init(const campaign_level_raw& row) {
    constexpr int kBossLevel = 3;
    TakeChapterColumns(*this, row, protocol::BattleModeCampaign);
    hard = row.hard;
    campaign = row.campaign;
    time = row.time;
    energy_type = row.energy_type;
    battle_dialog = row.battle_dialog;
    is_boss_level = row.level_type == kBossLevel;
}

// A level that was already won has its own energy type and cost, so isLevelDone must be known
// before the level is built.
void PveBattleLevelRaw::Init(const doomtower_level_raw& row, bool isLevelDone) {
    TakeLevelColumns(*this, row, protocol::BattleModeDoomTower);
    hard = row.difficulty;
    energy_type = isLevelDone ? row.repeat_energy_type : row.first_energy_type;
    energy_cost = isLevelDone ? row.repeat_energy_cost : row.first_energy_cost;
    is_boss_level = EDoomTowerLevelType(row.level_type) == EDoomTowerLevelType::Boss;
    drop_item.clear();
    // A boss level gives both rewards before it is done and only the repeat reward afterwards.
    // Other levels list first_win_reward in both cases.
    if (!is_boss_level || !isLevelDone) drop_item.push_back(row.first_win_reward);
    if (is_boss_level) drop_item.push_back(row.repeat_win_reward);
}

// The only source that sets a field effect and a turn limit.
void PveBattleLevelRaw::Init(const novice_expedition_raw& row) {
    TakeLevelColumns(*this, row, protocol::BattleModeRookieCampaign);
    energy_type = row.energy_type;
    energy_cost = row.energy_cost;
    player_exp = row.player_exp;
    battle_field_effect = battle_effect_raw::GetData(row.level_battle_effect);
    battle_turn_limit = row.turn_limit;
}

// The surroundings come from the cell, while the name, the spawn points and the enemy formation
// come from the event.
void MazeBattleLevelRaw::Init(const maze_info_raw& cell, const maze_event_info_raw& event) {
    BattleModeType = protocol::BattleModeMaze;
    MazeInfoRawData = &cell;
    MazeEventInfoRawData = &event;
    name = event.name;
    // The server sends the ships of a maze's enemies, so they aren't loaded from the npc table.
    load_battle_npc = false;
    weather = cell.weather;
    day_time = cell.day_time;
    battle_scene = cell.battle_scene;
    round_points = event.round_points;
    enemy_formation = event.npc_formation;
}

void PveBattleTestLevelRaw::Init(std::shared_ptr<const TestModeConfigAsset> config) {
    // Must come first: the move empties the parameter, so the next line reads the member. The
    // config must not be null.
    TestConfig = std::move(config);
    TakeAsset(*this, TestConfig->LevelConfig, TestConfig->ConfigForEachRound, protocol::BattleModePveTest);
}

void TutorialBattleLevelRaw::Init(std::shared_ptr<const TutorialModeConfigAsset> config) {
    TutorialConfig = std::move(config);
    TakeAsset(*this, TutorialConfig->LevelConfig, TutorialConfig->ConfigForEachRound, protocol::BattleModeTutorial);
    is_boss_level = true;
}

// RawData must not be null. BossBeginHp isn't set here, only the total.
void FleetBossBattleLevelRaw::Init(const FleetBossDifficultyData& difficulty) {
    const fleet_boss_raw& row = *difficulty.RawData;
    BattleModeType = protocol::BattleModeFleetBoss;
    FleetBossRawData = &row;
    id = row.id;
    weather = row.weather;
    day_time = row.day_time;
    enemy_formation = row.enemy_formation;
    battle_scene = row.battle_scene;
    round_points = row.round_points;
    battle_formation = row.player_formation;
    is_boss_level = true;
    const int current = difficulty.CurrentBossShipNpcId;
    // A current id of 0 or less selects the default: current 0 and default 7001 load row 7001.
    BossNpc = battle_npc_raw::GetData(current > 0 ? current : difficulty.DefaultBossShipNpcId);
    BossTotalHp = row.boss_hp;
}

// Raid and siege levels take the same columns and differ only in their table and mode.
void PvpRaidBattleLevelRaw::Init(const raid_rank_info_raw& row) {
    TakeArenaColumns(*this, row, protocol::BattleModePvpRaid);
}

void FleetSiegeBattleLevelRaw::Init(const fleet_pvp_building_info_raw& row) {
    TakeArenaColumns(*this, row, protocol::BattleModeFleetBattle);
}
