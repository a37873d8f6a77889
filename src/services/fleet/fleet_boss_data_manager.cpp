/*
 * Holds what the player's fleet knows about its boss, one entry per difficulty, and decides when
 * that is too old. Changing the fleet marks the state dirty; the next boss answer then rebuilds
 * the entries from the config table before filling them. The highest difficulty fought is stored
 * on the device and starts over with a new boss period.
 */
#include "services/fleet/fleet_boss_data_manager.h"

#include <algorithm>

#include "config/fleet_boss_raw.h"
#include "framework/storage/player_prefs_manager.h"
#include "framework/time_manager.h"
#include "items/item_kinds.h"
#include "protocol/fleet/fleet_boss.pb.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {

constexpr int64_t BOSS_INFO_UPDATE_INTERVAL = 60;  // seconds
constexpr char kSavedGroup[] = "FleetBossConfigSerialization";

PreferenceGroup& SavedGroup() { return PlayerPrefsManager::Instance().GetGroup(kSavedGroup); }

// The player id is part of the key, so accounts on the same device keep separate records.
std::string SavedKey() { return fmt::format("{}_{}", kSavedGroup, Service<UserService>().Data().UserInfo.player_id()); }

}  // namespace

// --- The difficulties

std::vector<FleetBossDifficultyData>& FleetBossDataManager::FleetBossDifficultyDataList() {
    // Copied from the config table on first use. An empty table leaves the list empty, and the
    // next call tries again.
    if (mFleetBossDifficultyDataList.empty())
        mFleetBossDifficultyDataList = fleet_boss_raw::sFleetBossRawForAllDifficulties;
    return mFleetBossDifficultyDataList;
}

FleetBossDifficultyData* FleetBossDataManager::GetFleetBossDifficultyData(int difficulty) {
    auto& bosses = FleetBossDifficultyDataList();
    // Out of range difficulties go to the nearest entry: with 5 entries, 0 gives the first and 9
    // the fifth. The empty check must come first, since std::clamp needs an upper bound of at
    // least 1 here.
    return bosses.empty() ? nullptr : &bosses[std::clamp<int64_t>(difficulty, 1, std::ssize(bosses)) - 1];
}

// --- Updates

int64_t FleetBossDataManager::NextRefreshLeftTimeSec() const { return mNextRefreshTime - ServerNow(); }

bool FleetBossDataManager::NeedUpdateBossInfo() const {
    return mFleetBossDataDirty || NeedCheckNextRefresh() ||
           ServerNow() - mLastBossInfoUpdateTime >= BOSS_INFO_UPDATE_INTERVAL;
}

bool FleetBossDataManager::NeedUpdateRankInfo(int difficulty) {
    const FleetBossDifficultyData* boss = GetFleetBossDifficultyData(difficulty);
    return boss && boss->NeedUpdateRankInfo();
}

// Reads the list without filling it, so the result is false until something has loaded the
// entries.
bool FleetBossDataManager::HasRewards() const {
    return std::ranges::any_of(mFleetBossDifficultyDataList, &FleetBossDifficultyData::HasRewards);
}

void FleetBossDataManager::SetCurrentFleetId(int fleetId) {
    // std::exchange returns the old id. Setting the same fleet again changes nothing while the
    // data is clean.
    if (std::exchange(mCurrentFleetId, fleetId) == fleetId && !mFleetBossDataDirty) return;
    mFleetBossDataDirty = true;
    for (FleetBossDifficultyData& boss : mFleetBossDifficultyDataList) boss.SetDirty();
}

void FleetBossDataManager::UpdateBossData(const protocol::QueryFleetBossInfoAckMsg& answer) {
    // Data of another fleet is rebuilt from scratch. For the same fleet just the awards are
    // emptied, or those in the answer would be added to the old ones.
    const bool isOtherFleet = std::exchange(mFleetBossDataDirty, false);
    for (FleetBossDifficultyData& boss : FleetBossDifficultyDataList())
        if (isOtherFleet) boss = FleetBossDifficultyData(*boss.RawData);
        else boss.LastBossRewards.clear();
    mNextRefreshTime = answer.next_refresh_time();
    // Needs the refresh time set above. During a running period 0 changes nothing; after its end
    // it resets the record and stamps it with the new time.
    SaveBattleHighestDifficulty(0);
    for (const auto& info : answer.boss_info())
        if (auto* boss = GetFleetBossDifficultyData(info.boss_lv())) boss->UpdateBossInfo(info);
    mLastBossInfoUpdateTime = ServerNow();
    for (const protocol::FleetBossAward& award : answer.awards())
        if (auto* boss = GetFleetBossDifficultyData(award.boss_lv())) boss->UpdateLastBossRewards(award);
}

void FleetBossDataManager::UpdateBossDamageRank(const protocol::QueryFleetBossDmgRankAckMsg& answer) {
    // Checked here because the lookup would move a difficulty of 0 to the first entry.
    auto* boss = answer.boss_lv() < 1 ? nullptr : GetFleetBossDifficultyData(answer.boss_lv());
    if (boss) boss->UpdateBossDamageRankInfo({answer.dmg_ranks().begin(), answer.dmg_ranks().end()});
}

// --- Stored on the device

void FleetBossDataManager::LoadFleetBossConfigSerialization() {
    mSaved = SavedGroup().GetRecord<protocol::FleetBossConfigSerialization>(SavedKey());
    if (!mSaved) mSaved.emplace();
}

// With 3 stored in a running period, 2 and 3 return early and 4 is saved. Once the stored time has
// passed, even 2 replaces the 3. A new record has time 0, so its first save goes through.
void FleetBossDataManager::SaveBattleHighestDifficulty(int difficulty) {
    if (!mSaved) LoadFleetBossConfigSerialization();
    if (ServerNow() > int64_t{mSaved->next_refresh_ts()})
        mSaved->set_next_refresh_ts(static_cast<uint32_t>(mNextRefreshTime));
    else if (difficulty <= static_cast<int>(mSaved->highest_difficulty())) return;
    mSaved->set_highest_difficulty(difficulty);
    SavedGroup().SetRecord(SavedKey(), *mSaved);
    SavedGroup().Save();
}

// --- The price

std::shared_ptr<UniversalItemData> AttackPriceData(const FleetBossDifficultyData& boss) {
    return std::make_shared<UniversalItemData>(boss.RawData->consume_item, boss.RawData->consume_item_cnt);
}
