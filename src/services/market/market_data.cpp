/*
 * Keeps the market's slots in step with the server's messages. MarketData::Update sizes the list,
 * finds the slot for each offer by its position and lets the slot look up its goods row, item and
 * price. The lock flags are then derived from the id of the first locked slot. Later answers touch
 * less: a purchase marks one slot, while an unlock recomputes the flags of the whole list. Those
 * flags compare SlotId, so a slot must have received its offer first.
 */
#include "services/market/market_data.h"

#include <algorithm>
#include <limits>

#include "config/market_goods_info_raw.h"
#include "config/market_info_raw.h"
#include "config/system_config.h"
#include "framework/time_manager.h"
#include "items/crew_item_data.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"

namespace {

enum GoodsGroup { WithoutRarity = 1, Ship, CrewOrAccessory };

// A slot without a goods row belongs to no group, so IsShip, IsCrew and NoRarity are all false for
// it.
bool IsOfGroup(const MarketSlotData& slot, GoodsGroup group) {
    return slot.GoodInfoRaw && slot.GoodInfoRaw->item_group == group;
}

}  // namespace

// --- A slot

std::shared_ptr<ShipItemData> MarketSlotData::ShipItem() const { return std::dynamic_pointer_cast<ShipItemData>(Item); }
bool MarketSlotData::IsShip() const { return IsOfGroup(*this, Ship); }
bool MarketSlotData::IsCrew() const { return IsOfGroup(*this, CrewOrAccessory); }
bool MarketSlotData::NoRarity() const { return IsOfGroup(*this, WithoutRarity); }

void MarketSlotData::Update(const protocol::MarketItemInfo& info) {
    SlotId = info.item_pos();
    IsBought = info.is_bought();
    if (const market_info_raw* row = market_info_raw::GetData(SlotId))
        SlotUnlockPrice = std::make_shared<UniversalItemData>(row->unlock_item, row->unlock_price);
    GoodInfoRaw = market_goods_info_raw::GetData(info.cfg_id());
    // Cleared first, so that an offer with unknown goods does not keep the item of the previous
    // one; IsSoldOut then returns true.
    Item = nullptr;
    if (!GoodInfoRaw) return;
    // The group alone does not decide, because it also covers accessories: the crew message must
    // be present too.
    if (IsCrew() && info.has_crew()) Item = CrewItemData::FromServer(info.crew());
    else Item = CommonItemData::CreateCommonItemData(GoodInfoRaw->item_id, 1);
    ItemPrice = std::make_shared<UniversalItemData>(GoodInfoRaw->purchase_item, static_cast<int>(info.price()));
}

void MarketSlotData::UpdateUnlockState(int firstLocked) {
    // With firstLocked 4, slots 1 to 3 are unlocked, slot 4 can be unlocked, and slot 5 is
    // neither.
    IsUnlocked = SlotId < firstLocked;
    CanUnlock = SlotId == firstLocked;
}

// --- All slots

void MarketData::Update(const google::protobuf::RepeatedPtrField<protocol::MarketItemInfo>& items,
                        uint32_t lastRefreshTime, int firstLocked) {
    LastRefreshTime = lastRefreshTime;
    // An answer with fewer offers than there are slots must not shrink the list: slots that it
    // does not mention stay.
    ItemSlotList.resize(std::max(std::ssize(ItemSlotList), std::ssize(items)));
    for (const protocol::MarketItemInfo& item : items)
        if (MarketSlotData* slot = SlotAt(item.item_pos())) {
            slot->Update(item);
            // A negative value becomes the largest int, which puts the slot ids below it and
            // leaves no slot to unlock.
            if (firstLocked != 0)
                slot->UpdateUnlockState(firstLocked < 0 ? std::numeric_limits<int>::max() : firstLocked);
        }
}

void MarketData::UpdateOnUnlockSlot(int firstLocked) {
    for (MarketSlotData& slot : ItemSlotList)
        slot.UpdateUnlockState(firstLocked < 1 ? std::numeric_limits<int>::max() : firstLocked);
}

void MarketData::UpdateOnItemSold(int slotId) {
    if (MarketSlotData* slot = SlotAt(slotId)) slot->IsBought = true;
}

int64_t MarketData::GetLeftRefreshTimeSec() const {
    // The sum is formed in 64 bits, as the 32-bit time could wrap. An overdue refresh gives 0, the
    // value that CanAutoRefresh tests for.
    const int64_t due = int64_t{LastRefreshTime} + SystemConfig::MarketRefreshInterval;
    return std::max<int64_t>(0, due - ServerNow());
}

// Positions beyond the end return the last slot.
MarketSlotData* MarketData::SlotAt(int slotId) {
    if (slotId < 1 || ItemSlotList.empty()) return nullptr;
    return &ItemSlotList[std::min<size_t>(slotId, ItemSlotList.size()) - 1];
}
