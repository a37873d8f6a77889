/*
 * Saves a list of combat items, enters the game again and checks that a fresh service gets the
 * list back with the right amounts.
 */
#include "spare/features/combat_item_service.h"

#include "services/owner_test.h"
#include "services/service_manager.h"

using CombatItemServiceTest = OwnerTest;

TEST_F(CombatItemServiceTest, CarriedAmountsAreLimitedByStockAndItemLimit) {
    Enter("admiral");
    CombatItemService loadout;
    loadout.LoadCombatItemConfig(protocol::BattleModeCampaign);
    Settle();
    // The player has 12 of the first item (limit 500) and 7 of the second (limit 1).
    for (const int id : {201, 203, 211, 212, 202, 201})
        loadout.CurrentCombatItemList()->mutable_item_list()->add_list()->set_item_cfg_id(id);
    loadout.SaveCombatItemConfig();
    Settle();
    // Clearing the services before the second login makes the new loadout depend on what was
    // saved.
    ServiceManager::Instance().ClearOnLogout();
    Enter("admiral");

    CombatItemService again;
    again.LoadCombatItemConfig(protocol::BattleModeCampaign);
    Settle();
    // An amount is the smaller of stock and limit: min(12, 500) = 12 and min(7, 1) = 1.
    EXPECT_EQ(again.CurrentCombatItemCarryAmountList, (std::vector{12, 1, 2, 12}));
    // Slots count from 0, so the four entries end at slot 3; a slot beyond them gives 0.
    EXPECT_EQ(again.GetItemIdInSlot(4), 0);
    google::protobuf::RepeatedPtrField<protocol::Items> carried;
    again.FillDataForServerMessage(carried);
    EXPECT_EQ(carried.at(1).cfg_id(), 211u);
    again.LoadCombatItemConfig(protocol::BattleModePvpRaid);
    again.FillDataForServerMessage(carried);
    EXPECT_EQ(carried.size(), 4);
}
