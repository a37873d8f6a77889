// The items that the player takes into battles of one mode. Not a registered service: create one where needed.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/tracked.h"
#include "framework/manager_base.h"
#include "protocol/battle/battle_settings.pb.h"
#include "protocol/battle/battle_team.pb.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "protocol/item/items.pb.h"

class CombatItemService : public IPlayer, public Tracked {
public:
    static constexpr int MAX_COMBAT_ITEMS = 4;
    using OnLoaded = Callback<void(protocol::CombatItemSerialization&)>;

    static bool CanBringCombatItem(protocol::BattleModeType mode) { return mode != protocol::BattleModePvpRaid; }
    static int CurrentMaxCombatItemCount() { return MAX_COMBAT_ITEMS; }

    // Never calls back for a mode without combat items.
    void LoadCombatItemConfig(protocol::BattleModeType mode, OnLoaded onLoaded = {});
    void LoadCombatItemConfig(const std::string& key, OnLoaded onLoaded = {});
    void SaveCombatItemConfig();

    protocol::CombatItemSerialization* CurrentCombatItemList() const { return mCurrentCombatItemList.get(); }
    std::vector<int> CurrentCombatItemCarryAmountList;
    void RefreshCurrentCarryAmount();          // also removes slots whose items can't be carried
    int GetItemIdInSlot(int slotIndex) const;  // 0 for an empty slot

    void FillDataForServerMessage(google::protobuf::RepeatedPtrField<protocol::Items>& itemList) const;
    // Only fills in the message, which is never sent to the server.
    void UseCombatItem(int itemCfgId) { mUseItemMsgCache.set_item_cfg_id(itemCfgId); }

private:
    protocol::BattleModeType mCurrentGameMode = protocol::BattleModeCampaign;
    protocol::UsingBattleItemNtfMsg mUseItemMsgCache;
    std::shared_ptr<protocol::CombatItemSerialization> mCurrentCombatItemList;  // null before the first load
    std::string mLastCombatItemSaveKey;
};
