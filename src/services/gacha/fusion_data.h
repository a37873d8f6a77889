// One recipe of fusion while the player picks its ships: a slot for each that it needs. An ingredient that can be fused
// itself is followed by the slots of its own recipe, one level deep.
#pragma once

#include "items/ship_item_data.h"

struct fusion_info_raw;
struct fusion_need_ships_raw;

struct FusionDataItem {
    int Index = 0;
    fusion_info_raw* FusionInfoRaw = nullptr;  // the recipe that it belongs to
    fusion_need_ships_raw* FusionNeedShipsRaw = nullptr;
    int SelectShipId = 0;     // 0: empty
    bool SavesCrews = false;  // hers go ashore first

    bool IsAvailableShip(const ShipItemData& ship) const;  // by rank, ascension and level; not by kind
    // Ships to show, which nobody owns.
    std::shared_ptr<ShipItemData> GetTargetShipItemData() const;
    std::shared_ptr<ShipItemData> GetNeedShipItemData() const;
};

class FusionData {
public:
    fusion_info_raw* FusionInfoRaw = nullptr;

    void SetFusionData(fusion_info_raw& fusionInfoRaw);                // all slots are empty then
    static fusion_info_raw* GetFusionInfoRawByShipCfId(int shipCfID);  // the first that makes her, or null

    void ForgetLostShips();  // empties the slots of those that have gone

    std::vector<FusionDataItem>& Items() { return mFusionDataItemList; }
    FusionDataItem* GetDataItemByIndex(int index);  // or null
    bool IsFusionNeedShip(int shipCfgId) const;

    bool IsAvailableFusion(int fusionInfoId) const;  // no slot of this recipe is empty
    std::vector<int> GetEatShips(int fusionId) const;
    bool IsSelectedShip(int shipId) const;
    bool IsTryCancelShip(int shipId);  // empties her slot; false when she has none

    bool IsCanSelect(int shipId, const FusionDataItem& slot) const;
    ShipItemList GetOwnShips(const FusionDataItem& slot) const;  // of its kind, also those that are too weak
    bool IsHadShip(const FusionDataItem& slot) const { return !GetOwnShips(slot).empty(); }

private:
    const FusionDataItem& AddSlot(fusion_info_raw& recipe, int needId);

    std::vector<FusionDataItem> mFusionDataItemList;
};
