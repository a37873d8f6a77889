/*
 * Uses items through the bag window and follows the result on screen and in the owned amounts, for
 * packs that fit, packs that exceed an item limit and a refused request.
 */
#include "spare/features/bag_window_proxy.h"

#include "game_fixture.h"
#include "sandbox/sandbox.h"
#include "services/bag/universal_bag_service.h"

using BagWindowProxyTest = GameTest;

namespace {

int64_t Owned(int item) { return Service<UniversalBagService>().Data().GetItemAmount(item); }

}  // namespace

TEST_F(BagWindowProxyTest, OpeningAPackShowsGainsAndWarnsOfLosses) {
    EnterGame("admiral");
    BagWindowProxy bag("bag");
    bag.Init();
    bag.Show();
    bag.UseItem(100, 2);  // 1,000 silver each
    Do("see ClaimItems/\"2,000\" \n see no ClaimItems");
    EXPECT_EQ(Owned(2), 422'000);

    bag.UseItem(103, 1);  // five raid orders, with room for two
    // Three of the five orders would be lost, so the player has to confirm before the pack is
    // opened.
    Do("see Component_MessageBox/\"3 of it*\" \n tap Component_MessageBox/Confirm \n see no ClaimItems");
    EXPECT_EQ(Owned(51), 10);
    bag.UseItem(103, 1);
    // With no room left there is nothing to confirm: a tip appears and the pack is kept.
    Do("see LOC_ITEM_FULL_TIPS \n wait 1");
    EXPECT_EQ(Owned(103), 1);

    sandbox.RefuseNext("UseItem");
    bag.UseItem(100, 1);
    // A refusal must also take down the loading display.
    Do("tap Component_MessageBox/Confirm \n expect no Component_Loading");
}
