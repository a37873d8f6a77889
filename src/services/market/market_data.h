// The market's slots and their offers, and the time of the last refresh.
#pragma once

#include <google/protobuf/repeated_field.h>

#include <memory>
#include <vector>

#include "protocol/item/market_data.pb.h"

class CommonItemData;
class ShipItemData;
class UniversalItemData;
struct market_goods_info_raw;

struct MarketSlotData {
    int SlotId = 0;                              // counted from 1
    bool IsUnlocked = false, CanUnlock = false;  // CanUnlock: true for the first locked slot
    bool IsBought = false;
    const market_goods_info_raw* GoodInfoRaw = nullptr;
    std::shared_ptr<CommonItemData> Item;  // null for an item unknown to this client
    std::shared_ptr<UniversalItemData> ItemPrice, SlotUnlockPrice;

    bool IsSoldOut() const { return IsBought || !Item; }
    std::shared_ptr<ShipItemData> ShipItem() const;  // null if the item is not a ship
    bool IsShip() const;
    bool IsCrew() const;  // also true for an accessory
    bool NoRarity() const;

    void Update(const protocol::MarketItemInfo& info);
    void UpdateUnlockState(int firstLocked);
};

struct MarketData {
    uint32_t LastRefreshTime = 0;  // UTC seconds
    std::vector<MarketSlotData> ItemSlotList;

    // firstLocked: id of the first locked slot, -1 if no slot is locked, or 0 to change no locks.
    void Update(const google::protobuf::RepeatedPtrField<protocol::MarketItemInfo>& items, uint32_t lastRefreshTime,
                int firstLocked);
    void UpdateOnUnlockSlot(int firstLocked);  // firstLocked: 0 or -1 unlocks all slots
    void UpdateOnItemSold(int slotId);
    int64_t GetLeftRefreshTimeSec() const;

private:
    MarketSlotData* SlotAt(int slotId);
};
