/*
 * Holds the tower's period, level statistics, teams and rankings. Init replaces the server's
 * progress, and DoomTowerFinish updates it after a battle. Whether a level is done or unlocked is
 * worked out from the stored best times, while the highest cleared level is kept separately for
 * each difficulty.
 */
#include "services/doom_tower/doom_tower_data.h"

#include "config/doomtower_level_raw.h"
#include "framework/time_manager.h"

namespace {

template <class Value>
const Value* Find(const std::map<int, Value>& map, int key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

}  // namespace

void DoomTowerData::Init(const protocol::ClientDoomTowerInfo& info) {
    const protocol::DoomTowerInfo& tower = info.tower_info();
    // Rankings and the player's choices are not touched here; the rankings have their own Clear
    // methods.
    mDoomTowerLevels.clear();
    mSpecialAndBossLvTeams.clear();
    MaxLevelCfgId.clear();
    LastBattleTime = tower.last_battle_time();
    mNormalLevelTeam.assign(tower.normal_lv_team().begin(), tower.normal_lv_team().end());
    for (const auto& climb : tower.tower_difficulty_infos()) {
        // The difficulty is read from the row of the highest level. Without such a row the entry
        // is skipped, together with its level statistics.
        const auto* highest = climb.max_lv_id() != 0 ? doomtower_level_raw::GetData(climb.max_lv_id()) : nullptr;
        if (!highest) continue;
        MaxLevelCfgId[highest->difficulty] = highest->id;
        for (const auto& level : climb.lv_statistics()) SetDoomTowerLvStatisticsInfo(level);
    }
    for (const auto& saved : tower.lvs_battle_team())
        mSpecialAndBossLvTeams[static_cast<int>(saved.lv_cfg_id())].assign(saved.team().begin(), saved.team().end());
    mBeginTime = info.time_info().begin_time();
    mEndTime = info.time_info().end_time();
    mRotation = info.time_info().rotation_order();
}

void DoomTowerData::SetDoomTowerLvStatisticsInfo(const protocol::DoomTowerLvStatisticInfo& info) {
    const auto id = static_cast<int>(info.lv_cfg_id());
    mDoomTowerLevels[id] = {doomtower_level_raw::GetData(id), info};
}

void DoomTowerData::DoomTowerFinish(const protocol::ChallengeDoomTowerFinishAckMsg& answer) {
    if (answer.ret() != protocol::RcOk || !answer.has_statistic_info()) return;
    // The statistics must be stored first, because CheckIsLevelDone below reads the best time from
    // them.
    SetDoomTowerLvStatisticsInfo(answer.statistic_info());
    const auto* row = doomtower_level_raw::GetData(static_cast<int>(answer.statistic_info().lv_cfg_id()));
    // Special levels keep their statistics but do not count towards the highest cleared level.
    if (row && CheckIsLevelDone(row->id) && EDoomTowerLevelType(row->level_type) != EDoomTowerLevelType::Special)
        UpdateMaxClearedIdByDifficulty(row->id, row->difficulty);
}

// Becomes negative once the period has ended, which IsExpired relies on.
int DoomTowerData::GetLeftTime() const { return static_cast<int>(mEndTime - ServerNow()); }

DoomTowerLevel DoomTowerData::GetDoomTowerLevel(int levelId) const {
    if (const DoomTowerLevel* played = Find(mDoomTowerLevels, levelId)) return *played;
    // A level without statistics gets blank ones that carry just its id. Its best time is 0, so it
    // counts as not done. The row is null for an id that the table lacks.
    DoomTowerLevel level{doomtower_level_raw::GetData(levelId), {}};
    level.StatisticsInfo.set_lv_cfg_id(levelId);
    return level;
}

float DoomTowerData::GetBestTimeSecWithLevelId(int levelId) const {
    return static_cast<float>(GetDoomTowerLevel(levelId).StatisticsInfo.best_time_sec());
}

bool DoomTowerData::IsDoomTowerLevelUnlock(const doomtower_level_raw& level) const {
    // A level with no predecessor is open from the start.
    return level.pre_level == 0 || CheckIsLevelDone(level.pre_level);
}

uint32_t DoomTowerData::GetBestTurnCount() const {
    // Gives 0 when no level is chosen, and also when the chosen one has no recorded result.
    return CurrDoomTowerLevel ? GetDoomTowerLevel(CurrDoomTowerLevel->id).StatisticsInfo.best_round() : 0;
}

void DoomTowerData::UpdateMaxClearedIdByDifficulty(int levelId, int difficulty) {
    // Treats a higher id as further progress, so replaying level 9 after clearing 12 leaves 12. A
    // difficulty with no entry counts as 0, and its first cleared level is stored.
    if (levelId > GetMaxClearIdByDifficulty(difficulty)) MaxLevelCfgId[difficulty] = levelId;
}

int DoomTowerData::GetMaxClearIdByDifficulty(int difficulty) const {
    const int* id = Find(MaxLevelCfgId, difficulty);
    return id ? *id : 0;
}

// The ranking getters return null for a list that was not set or has been cleared, which differs
// from a list that was set but is empty.
const DoomTowerData::Ranks* DoomTowerData::GetMainRankList(int difficulty) const {
    return Find(mMainRankLists, difficulty);
}

const DoomTowerData::Ranks* DoomTowerData::GetFleetRankList(int difficulty) const {
    return Find(mFleetRankLists, difficulty);
}

const DoomTowerData::LevelRanks* DoomTowerData::GetMainLvRankList(int levelId) const {
    return Find(mMainLvRankLists, levelId);
}

const DoomTowerData::LevelRanks* DoomTowerData::GetFleetLvRankList(int levelId) const {
    return Find(mFleetLvRankLists, levelId);
}
