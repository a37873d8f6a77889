// A fusion recipe with a slot for each required ship. If a required ship can be fused itself, the slots of its recipe
// follow.
#pragma once

#include "items/ship_item_data.h"

struct fusion_info_raw;
struct fusion_need_ships_raw;

struct FusionDataItem {
    int Index = 0;
    fusion_info_raw* FusionInfoRaw = nullptr;  // recipe of the fusion that needs this ship
    fusion_need_ships_raw* FusionNeedShipsRaw = nullptr;
    int SelectShipId = 0;     // 0 if the slot is empty
    bool SavesCrews = false;  // whether the ship's crews are removed before the fusion

    bool IsAvailableShip(const ShipItemData& ship) const;  // checks rank, ascension and level, but not the type of ship
    // Returns a ship that only exists for display.
    std::shared_ptr<ShipItemData> GetTargetShipItemData() const;
    std::shared_ptr<ShipItemData> GetNeedShipItemData() const;
};

class FusionData {
public:
    fusion_info_raw* FusionInfoRaw = nullptr;

    void SetFusionData(fusion_info_raw& fusionInfoRaw);                // sets the recipe, and clears all slots
    static fusion_info_raw* GetFusionInfoRawByShipCfId(int shipCfID);  // the first recipe for this ship, or null

    void ForgetLostShips();  // clears the slots of ships that no longer exist

    std::vector<FusionDataItem>& Items() { return mFusionDataItemList; }
    FusionDataItem* GetDataItemByIndex(int index);  // null if there is none
    bool IsFusionNeedShip(int shipCfgId) const;

    bool IsAvailableFusion(int fusionInfoId) const;  // whether no slot of this recipe is empty
    std::vector<int> GetEatShips(int fusionId) const;
    bool IsSelectedShip(int shipId) const;
    bool IsTryCancelShip(int shipId);  // clears the ship's slot; returns false if the ship is in no slot

    bool IsCanSelect(int shipId, const FusionDataItem& slot) const;
    // Returns the player's ships of the required type, even if they are too weak.
    ShipItemList GetOwnShips(const FusionDataItem& slot) const;
    bool IsHadShip(const FusionDataItem& slot) const { return !GetOwnShips(slot).empty(); }

private:
    const FusionDataItem& AddSlot(fusion_info_raw& recipe, int needId);

    std::vector<FusionDataItem> mFusionDataItemList;
};
