/*
 * Keeps the ships chosen for a fusion in one flat list of slots, covering the main recipe and the
 * recipes of its required ships. SetFusionData builds the list and must run before the selection
 * methods have anything to work on. These share SelectShipId, where 0 means empty, while
 * FusionInfoRaw tells which recipe a slot belongs to.
 */
#include "services/gacha/fusion_data.h"

#include <algorithm>

#include "config/fusion_info_raw.h"
#include "config/fusion_need_ships_raw.h"
#include "config/ship_info_raw.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"

namespace {

std::shared_ptr<ShipItemData> ShipToShow(int shipCfgId) {
    return std::make_shared<ShipItemData>(&Need(ship_info_raw::GetData(shipCfgId), "a ship of a fusion"), false);
}

}  // namespace

bool FusionDataItem::IsAvailableShip(const ShipItemData& ship) const {
    const int neededRank = FusionNeedShipsRaw->ship_ascend_rank, rank = ship.LevelRankAttribute().Rank();
    if (rank < neededRank || ship.AscensionLevel() < neededRank) return false;
    // Level only counts at exactly the needed rank. If rank 3 and level 50 are needed, rank 4 at
    // level 1 passes, but rank 3 at level 49 fails.
    return rank > neededRank || ship.LevelRankAttribute().Level() >= FusionNeedShipsRaw->ship_lv;
}

std::shared_ptr<ShipItemData> FusionDataItem::GetTargetShipItemData() const {
    return ShipToShow(FusionInfoRaw->fusion_target);
}

std::shared_ptr<ShipItemData> FusionDataItem::GetNeedShipItemData() const {
    auto ship = ShipToShow(FusionNeedShipsRaw->ship_id);
    ship->SetLevelAndRank(FusionNeedShipsRaw->ship_lv, FusionNeedShipsRaw->ship_ascend_rank);
    return ship;
}

void FusionData::SetFusionData(fusion_info_raw& fusionInfoRaw) {
    FusionInfoRaw = &fusionInfoRaw;
    mFusionDataItemList.clear();
    for (const int needId : fusionInfoRaw.need_ships) {
        // The reference is to the config row, not the slot, so it stays valid when later AddSlot
        // calls reallocate the list.
        const fusion_need_ships_raw& need = *AddSlot(fusionInfoRaw, needId).FusionNeedShipsRaw;
        // Goes one recipe deep only. If A and B are needed and A is fused from C and D, the slots
        // are A, C, D, B.
        if (fusion_info_raw* recipe = need.next > 0 ? GetFusionInfoRawByShipCfId(need.ship_id) : nullptr)
            for (const int itsNeedId : recipe->need_ships) AddSlot(*recipe, itsNeedId);
    }
}

void FusionData::ForgetLostShips() {
    for (FusionDataItem& slot : mFusionDataItemList)
        if (!Service<ShipBagService>().GetShip(slot.SelectShipId)) slot.SelectShipId = 0;
}

const FusionDataItem& FusionData::AddSlot(fusion_info_raw& recipe, int needId) {
    fusion_need_ships_raw& need = Need(fusion_need_ships_raw::GetData(needId), "what a fusion needs");
    // Index is the size before the insertion, so it equals the slot's position, which
    // GetDataItemByIndex relies on.
    mFusionDataItemList.push_back({static_cast<int>(mFusionDataItemList.size()), &recipe, &need});
    return mFusionDataItemList.back();
}

fusion_info_raw* FusionData::GetFusionInfoRawByShipCfId(int shipCfID) {
    for (fusion_info_raw* recipe : fusion_info_raw::GetDataList())
        if (recipe->fusion_target == shipCfID) return recipe;
    return nullptr;
}

FusionDataItem* FusionData::GetDataItemByIndex(int index) {
    return index >= 0 && index < std::ssize(mFusionDataItemList) ? &mFusionDataItemList[index] : nullptr;
}

bool FusionData::IsFusionNeedShip(int shipCfgId) const {
    return std::ranges::any_of(
        mFusionDataItemList, [=](const FusionDataItem& slot) { return slot.FusionNeedShipsRaw->ship_id == shipCfgId; });
}

bool FusionData::IsAvailableFusion(int fusionInfoId) const {
    // Also true if the list has no slot of this recipe. The strength of the ships is not checked.
    return std::ranges::count(GetEatShips(fusionInfoId), 0) == 0;
}

std::vector<int> FusionData::GetEatShips(int fusionId) const {
    std::vector<int> ships;
    for (const FusionDataItem& slot : mFusionDataItemList)
        if (slot.FusionInfoRaw->id == fusionId) ships.push_back(slot.SelectShipId);
    return ships;
}

bool FusionData::IsSelectedShip(int shipId) const {
    return std::ranges::count(mFusionDataItemList, shipId, &FusionDataItem::SelectShipId) > 0;
}

bool FusionData::IsTryCancelShip(int shipId) {
    const auto slot = std::ranges::find(mFusionDataItemList, shipId, &FusionDataItem::SelectShipId);
    if (slot == mFusionDataItemList.end()) return false;
    // Clears the first match only, which is enough while IsCanSelect keeps a ship from being in
    // two slots.
    slot->SelectShipId = 0;
    return true;
}

bool FusionData::IsCanSelect(int shipId, const FusionDataItem& slot) const {
    return std::ranges::none_of(mFusionDataItemList, [&](const FusionDataItem& other) {
        // The slot itself is skipped, so its current ship can still be selected there.
        return other.Index != slot.Index && other.SelectShipId == shipId;
    });
}

ShipItemList FusionData::GetOwnShips(const FusionDataItem& slot) const {
    ShipItemList ships = Service<ShipBagService>().GetShipsByShipCfgId(slot.FusionNeedShipsRaw->ship_id);
    std::erase_if(ships, [&](const auto& ship) { return !IsCanSelect(static_cast<int>(ship->Id()), slot); });
    SortShipItem(ships, ShipsOrderType::RANK);
    return ships;
}
