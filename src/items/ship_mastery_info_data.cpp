/*
 * Keeps a ship's unlocked mastery ids and scroll counts in step with the server's messages, and
 * sums up the bonuses of the unlocked nodes. The ShipInfo message replaces the list of ids, while
 * the other messages report a single event and change only what it affects. For each kind of
 * scroll, the total counts what was obtained and the left count what can still be spent. The flag
 * for having all scrolls is only ever switched on here.
 */
#include "items/ship_mastery_info_data.h"

#include "config/mastery_info_raw.h"
#include "config/system_config.h"
#include "protocol/battle/battle_team.pb.h"
#include "protocol/ship/ship.pb.h"
#include "protocol/ship/ship_fusion.pb.h"

#include <algorithm>

namespace {

using Scrolls = std::array<ShipMasteryScrollInfo, 3>;

// The server may send kinds of scrolls that this client doesn't know.
template <class List>
void TakeCounts(const List& counts, Scrolls& scrolls) {
    // If the message has fewer than three kinds, the remaining ones keep their old counts.
    for (size_t i = 0; i < scrolls.size() && i < static_cast<size_t>(counts.size()); ++i)
        scrolls[i] = {counts[i].total_cnt(), counts[i].left_cnt()};
}

// Raises both counts, so the number of spent scrolls stays the same: 4 left of 10 plus 3 new ones
// gives 7 left of 13.
void Add(ShipMasteryScrollInfo& scrolls, int count) {
    scrolls.TotalCount += count;
    scrolls.LeftCount += count;
}

}  // namespace

void ShipMasteryInfoData::UpdateMasteryInfo(const protocol::ShipInfo& ship) {
    mRestTimes = static_cast<int>(ship.reset_nature_times());
    mUnlockedMasteries.assign(ship.natures().begin(), ship.natures().end());
    TakeCounts(ship.nature_scrolls(), mMasteryScrolls);
    CheckScrolls();
}

void ShipMasteryInfoData::UpdateMasteryInfo(const protocol::BattleDropsShowInfo_DropNatureScorll& won) {
    // Has to come before the array access, since the index is taken from the message.
    if (won.scroll_idx() >= mMasteryScrolls.size()) return;
    Add(mMasteryScrolls[won.scroll_idx()], static_cast<int>(won.scroll_cnt()));
    CheckScrolls();
}

void ShipMasteryInfoData::UpdateMasteryInfo(const protocol::BuyAllShipNatureScrollAckMsg& bought) {
    for (size_t i = 0; i < mMasteryScrolls.size() && i < static_cast<size_t>(bought.add_scroll_cnt_size()); ++i)
        Add(mMasteryScrolls[i], static_cast<int>(bought.add_scroll_cnt(i)));
    // Set without comparing the totals to the limits, unlike in CheckScrolls.
    mIsGetAllScrolls = true;
}

void ShipMasteryInfoData::UpdateMasteryInfo(const protocol::ShipNatureUnlockAckMsg& unlocked) {
    mUnlockedMasteries.push_back(static_cast<int>(unlocked.nature_id()));
    // The message carries the resulting counts, so the node's price must not be subtracted as
    // well.
    TakeCounts(unlocked.nature_scrolls(), mMasteryScrolls);
}

void ShipMasteryInfoData::UpdateMasteryInfo(const protocol::ShipNatureResetAckMsg& reset) {
    mRestTimes = static_cast<int>(reset.reset_nature_times());
    mUnlockedMasteries.clear();
    // A reset gives back all spent scrolls: 7 left of 13 becomes 13 of 13.
    for (auto& scrolls : mMasteryScrolls) scrolls.LeftCount = scrolls.TotalCount;
}

void ShipMasteryInfoData::CheckScrolls() {
    const int limits[] = {SystemConfig::ShipMasteryScrollMaxLimit1, SystemConfig::ShipMasteryScrollMaxLimit2,
                          SystemConfig::ShipMasteryScrollMaxLimit3};
    bool all = true;
    // Each kind has its own limit, and all three must be reached.
    for (size_t i = 0; i < mMasteryScrolls.size(); ++i) all &= mMasteryScrolls[i].TotalCount >= limits[i];
    // Only adds to the flag. Assigning `all` could clear what a purchase has set.
    mIsGetAllScrolls |= all;
}

bool ShipMasteryInfoData::IsNoScrolls() const {
    // One scroll left of any kind is enough to make this false.
    return std::all_of(mMasteryScrolls.begin(), mMasteryScrolls.end(),
                       [](const auto& scrolls) { return scrolls.LeftCount <= 0; });
}

float ShipMasteryInfoData::GetAttrPercentBonus(EnumShipInfoAttr attrType) const {
    float bonus = 0;
    // Bonuses of several nodes are added, not multiplied: 5 and 3 give 8. Ids without a config row
    // contribute nothing, and with no unlocked node the result is 0.
    for (const int id : mUnlockedMasteries)
        if (mastery_info_raw* node = mastery_info_raw::GetData(id)) bonus += node->GetAttrPercentBonus(attrType);
    return bonus;
}

float ShipMasteryInfoData::GetAttrFixedBonus(EnumShipInfoAttr attrType) const {
    float bonus = 0;
    for (const int id : mUnlockedMasteries)
        if (mastery_info_raw* node = mastery_info_raw::GetData(id)) bonus += node->GetAttrFixedBonus(attrType);
    return bonus;
}

float ShipMasteryInfoData::GetCrewSetAttrPercentBonus() const {
    float bonus = 0;
    // Unlike the two sums above, this one doesn't depend on an attribute type.
    for (const int id : mUnlockedMasteries)
        if (const mastery_info_raw* node = mastery_info_raw::GetData(id)) bonus += node->equipment_set_enhance;
    return bonus;
}
