/*
 * Combines the fixed config of one nation with what the server reports. The constructor collects
 * the nation's level rows; RecordInfo and the StatisticsInfo of the levels are filled in later
 * from outside, and energy and stars are computed from them on demand. A missing record reads as
 * full energy in LeftEnergy but still blocks payment, so a caller must ask IsCostItemEnough rather
 * than compare the energy itself.
 */
#include "services/nation_war/nation_war_data.h"

#include <algorithm>

#include "base/entries.h"
#include "config/item_raw.h"
#include "config/loc.h"
#include "config/nation_war_info_raw.h"
#include "config/nation_war_level_raw.h"
#include "config/system_config.h"
#include "items/common_item_data.h"

NationWarData::NationWarData(const nation_war_info_raw& nation) : NationWarInfo(&nation) {
    // Levels keep the order of the config list. GetLevelDataByIndex and the search for the next
    // level to unlock depend on it.
    for (const nation_war_level_raw* level : nation_war_level_raw::GetDataList())
        if (level->nation_war == nation.id) LevelList.emplace_back(*level);
}

int NationWarData::NationId() const { return NationWarInfo->id; }

int NationWarData::LeftEnergy() const {
    return RecordInfo ? static_cast<int>(RecordInfo->times()) : SystemConfig::NationWarEnergyRecoverNumber;
}

int NationWarData::GetTotalStars() const {
    int stars = 0;
    for (const NationWarLevelData& level : LevelList) stars += static_cast<int>(level.Star());
    return stars;
}

// --- Levels

NationWarLevelData* NationWarData::GetLevelDataById(int levelId) {
    return FindEntry(LevelList, levelId, [](const auto& level) { return level.LevelRaw->id; });
}

const NationWarLevelData* NationWarData::GetLevelDataById(int levelId) const {
    // The cast only lets both overloads share one search, which modifies nothing.
    return const_cast<NationWarData*>(this)->GetLevelDataById(levelId);
}

const NationWarLevelData* NationWarData::GetLevelDataByIndex(int index) const {
    return index >= 0 && index < std::ssize(LevelList) ? &LevelList[index] : nullptr;
}

const protocol::NationStatisticsInfo* NationWarData::GetStatisticsInfo(int levelId) const {
    const NationWarLevelData* level = GetLevelDataById(levelId);
    return level && level->StatisticsInfo ? &*level->StatisticsInfo : nullptr;
}

void NationWarData::UpdateLastNationWarLevelUnlockState() {
    // With the first two levels won, the third is unlocked. When all are won, the search reaches
    // the end and nothing changes.
    const auto next = std::ranges::find(LevelList, false, &NationWarLevelData::IsPassed);
    if (next != LevelList.end()) next->SetUnlocked(true);
}

void NationWarData::UpdateLastNationWarLevelUnlockState(int levelId) {
    if (NationWarLevelData* level = GetLevelDataById(levelId)) level->SetUnlocked(true);
}

// --- Cost of battles

bool NationWarData::IsCostItemEnough(const NationWarLevelData* level) const {
    return level && RecordInfo && LeftEnergy() >= level->LevelRaw->energy_cost;
}

std::string NationWarData::GetLackingEnergyStr(const NationWarLevelData* level) const {
    // With a cost of 5 and 3 energy left, 2 are lacking; with 7 left, the difference of -2 becomes
    // 0.
    const int lacking = level && RecordInfo ? std::max(level->LevelRaw->energy_cost - LeftEnergy(), 0) : 0;
    const auto energy = CommonItemData::CreateCommonItemData(SystemConfig::NationWarDummyEnergyItemType, 1);
    return Loc("LOC_NATIONWAR_ENERGY_LACKING", energy ? energy->LocalizationName() : "", lacking);
}

void NationWarData::PayEnergy(int amount) {
    // Paying 5 with 2 left stores 0, not a negative count. Without a record there is nothing to
    // deduct from, as LeftEnergy then only gives the configured maximum.
    if (RecordInfo) RecordInfo->set_times(std::max(LeftEnergy() - amount, 0));
}
