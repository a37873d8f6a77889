/*
 * Loads and saves the player's choice of battle items, and limits it to what the bag holds. A load
 * replaces the list, cuts it to the maximum number of slots and refreshes the carry amounts before
 * it calls back. CurrentCombatItemCarryAmountList runs parallel to the slots, and
 * FillDataForServerMessage relies on this to pair ids with amounts. After a change to the list or
 * the bag, call RefreshCurrentCarryAmount before filling a message.
 */
#include "spare/features/combat_item_service.h"

#include <algorithm>

#include "framework/storage/storage_keys.h"
#include "items/item_kinds.h"
#include "services/account/custom_data_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"

void CombatItemService::LoadCombatItemConfig(protocol::BattleModeType mode, OnLoaded onLoaded) {
    // Set before the check: the previous mode's list stays loaded, and FillDataForServerMessage
    // needs the new mode to know that it must add nothing.
    mCurrentGameMode = mode;
    if (!CanBringCombatItem(mode)) return;
    LoadCombatItemConfig(GlobalDefine::COMBAT_ITEM_CONFIG_PREFIX + protocol::BattleModeType_Name(mode),
                         std::move(onLoaded));
}

void CombatItemService::LoadCombatItemConfig(const std::string& key, OnLoaded onLoaded) {
    Service<CustomDataService>().TryGet<protocol::CombatItemSerialization>(
        key, Guard(this, [this, key, onLoaded](std::shared_ptr<protocol::CombatItemSerialization> stored) {
            // Change the key only after loading: until then, a save must store the old items under the old key.
            mLastCombatItemSaveKey = key;
            mCurrentCombatItemList = std::move(stored);
            auto& slots = *mCurrentCombatItemList->mutable_item_list()->mutable_list();
            while (slots.size() > MAX_COMBAT_ITEMS) slots.RemoveLast();
            // Refresh before the callback, so that it sees only slots that can be carried, with
            // matching amounts.
            RefreshCurrentCarryAmount();
            onLoaded(*mCurrentCombatItemList);
        }));
}

void CombatItemService::SaveCombatItemConfig() {
    if (!mCurrentCombatItemList || mLastCombatItemSaveKey.empty()) return;
    // Removes slots whose items have run out since the last refresh, so that they aren't stored.
    RefreshCurrentCarryAmount();
    auto& store = Service<CustomDataService>();
    store.Set(mLastCombatItemSaveKey, mCurrentCombatItemList);
    store.Save();
}

void CombatItemService::RefreshCurrentCarryAmount() {
    CurrentCombatItemCarryAmountList.clear();
    if (!mCurrentCombatItemList) return;
    const UniversalBagData& bag = Service<UniversalBagService>().Data();
    auto& slots = *mCurrentCombatItemList->mutable_item_list()->mutable_list();
    for (auto slot = slots.begin(); slot != slots.end();) {
        const UniversalItemData* item = bag.GetItem(static_cast<int>(slot->item_cfg_id()));
        // An amount of 5 with a p1 of 3 gives 3; an amount of 2 gives 2. An item missing from the
        // bag gives 0, which removes its slot.
        const int carry = item ? std::min(static_cast<int>(item->Amount), item->ItemBaseData()->p1) : 0;
        if (carry > 0) CurrentCombatItemCarryAmountList.push_back(carry);
        // erase returns the iterator to the following slot, so the loop must not advance after it.
        // As amounts are added only for slots that stay, both lists keep the same indices.
        slot = carry > 0 ? slot + 1 : slots.erase(slot);
    }
}

int CombatItemService::GetItemIdInSlot(int slotIndex) const {
    if (!mCurrentCombatItemList) return 0;
    const auto& slots = mCurrentCombatItemList->item_list().list();
    // An index outside the list also gives 0, so callers needn't know how many slots are filled.
    return slotIndex >= 0 && slotIndex < slots.size() ? static_cast<int>(slots[slotIndex].item_cfg_id()) : 0;
}

void CombatItemService::FillDataForServerMessage(google::protobuf::RepeatedPtrField<protocol::Items>& itemList) const {
    if (!CanBringCombatItem(mCurrentGameMode)) return;
    for (int slot = 0; slot < std::ssize(CurrentCombatItemCarryAmountList); ++slot) {
        if (GetItemIdInSlot(slot) == 0 || CurrentCombatItemCarryAmountList[slot] == 0) continue;
        // Appends to the message's list without clearing what it already contains.
        protocol::Items& carried = *itemList.Add();
        carried.set_cfg_id(GetItemIdInSlot(slot));
        carried.set_cnt(CurrentCombatItemCarryAmountList[slot]);
    }
}
