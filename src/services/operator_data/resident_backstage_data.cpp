/*
 * Indexes the downloaded configuration by id, pool and key for quick lookups. Summons and pool
 * rows are pointers into mData and must be rebuilt with it, while the settings are copies.
 */
#include "services/operator_data/resident_backstage_data.h"

namespace {

// emplace leaves an existing entry alone and reports false, so a repeated key raises an error
// instead of silently replacing a value.
template <class Map, class Key, class Value>
void AddOnce(Map& map, const Key& key, Value value) {
    if (!map.emplace(key, std::move(value)).second) throw std::runtime_error(fmt::format("{} stands twice", key));
}

}  // namespace

void ResidentBackstageData::OnDataLoaded() {
    // The maps must be emptied first, or loading the same ids again would count as duplicates and
    // throw.
    mGachaInfoRawList.clear();
    mGachaPoolInfoRawList.clear();
    mGameConfigInfoList.clear();
    for (const auto& gacha : mData->gacha_info_raws()) AddOnce(mGachaInfoRawList, gacha.id(), &gacha);
    // Many rows may share a pool, so they are grouped, in downloaded order, and not checked for
    // duplicates.
    for (const auto& ship : mData->gacha_pool_info_raws()) mGachaPoolInfoRawList[ship.pool_id()].push_back(&ship);
    for (const auto& setting : mData->game_config_infos()) AddOnce(mGameConfigInfoList, setting.key(), setting.value());
}

const protocol::GachaInfoRaw* ResidentBackstageData::GetGachaInfoRaw(uint32_t gachaCfgId) const {
    const auto found = mGachaInfoRawList.find(gachaCfgId);
    return found == mGachaInfoRawList.end() ? nullptr : found->second;
}

const std::vector<const protocol::GachaPoolInfoRaw*>& ResidentBackstageData::GetGachaPoolInfoRaws(
    uint32_t gachaPoolCfgId) const {
    // Static, because the method returns a reference that must outlive the call.
    static const std::vector<const protocol::GachaPoolInfoRaw*> none;
    const auto found = mGachaPoolInfoRawList.find(gachaPoolCfgId);
    return found == mGachaPoolInfoRawList.end() ? none : found->second;
}

std::string ResidentBackstageData::GetGameConfig(const std::string& key) const {
    const auto found = mGameConfigInfoList.find(key);
    return found == mGameConfigInfoList.end() ? "" : found->second;
}
