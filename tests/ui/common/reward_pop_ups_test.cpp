// The pop-ups for received items, for the possible contents of a reward, and for a new ship.
#include "config/item_pool_raw.h"
#include "config/ship_info_raw.h"
#include "game_fixture.h"
#include "items/ship_item_data.h"
#include "ui/common/rewards/random_reward_window.h"
#include "ui/common/rewards/receive_items_window.h"
#include "ui/common/rewards/ship_received_window.h"

namespace {

// Enters the game first, then drives the windows mostly with Do, whose text commands tap at
// places, wait for things to go and count the rows of lists.
struct RewardPopUps : GameTest {
    RewardPopUps() { EnterGame("fresh"); }
    static auto Item(int id, int amount) { return CommonItemData::CreateCommonItemData(id, amount); }

    static constexpr int kSilver = 2, kShip = 1104, kCrew = 112033;
};

TEST_F(RewardPopUps, TheFirstTapShowsAllItemsAndTheSecondCloses) {
    int closed = 0;
    const auto ships = Item(kShip, 1);
    // The amount of a ship is spread over rows, one for each: 13 ships and one pile of silver make
    // the 14 rows expected below.
    ships->Amount = 13;  // showing them takes longer than the window's fade
    UIReceiveItemsWindow::Show({ships, Item(kSilver, 50)}, Guard(this, [&] { ++closed; }));
    // This tap comes while the rows are still being added, so it completes the list and must not
    // close the window.
    Do("quickly tap 100,100");
    EXPECT_EQ(closed, 0);
    Do("expect GotItemList has 14 rows");
    Shot("receive_items");
    Do("tap 100,100 \n see no Component_Receive");
    EXPECT_EQ(closed, 1);

    UIReceiveItemsWindow::Show(401);  // a package with three kinds of items
    Do("expect GotItemList has 3 rows");
}

TEST_F(RewardPopUps, PossibleRewardsAreListedWithoutAmounts) {
    auto* window = Show<UIRandomRewardWindow>();
    window->SetTitle("Gold league");
    window->SetTips("One of these");
    window->SetItemList({Item(kSilver, 777), Item(kCrew, 1), Item(kShip, 1)});
    // The silver was given the unusual amount 777 so that a search of all texts can prove that no
    // amount is shown.
    Do("expect RandomReward_Panel/list has 3 rows \n expect no \"*777*\"");
    Shot("random_reward");
    window->SetItemPoolId(1);
    // The expected number is read from the same config table as the pool, so the test holds when
    // the pool's contents change.
    Do(fmt::format("expect RandomReward_Panel/list has {} rows", item_pool_raw::GetItemPoolItems(1).size()));
    Do("tap Button_Close \n see no RandomReward_Panel");
}

TEST_F(RewardPopUps, ThePresentationOfANewShipCanBeSkipped) {
    bool skipped = false;
    auto* window = Show<UIShipReceivedWindow>();
    window->SetShip(ShipItemData(ship_info_raw::GetData(102), false), Guard(this, [&] { skipped = true; }));
    // Straight after SetShip the description is still hidden. Selecting its page below brings it
    // up without waiting for the presentation.
    Do("expect no ShipDesc");
    EXPECT_FALSE(window->IsExistSelectedPage("PlayStarEffect"));
    window->SetSelectedPage("ShowDesc");
    Do("expect Length_Num reads \"162\" \n expect WeaponList has 3 rows");
    Shot("ship_received");
    Do("tap Button_Skip \n see no ShipReceived_Main");
    // Skipping closes the window and also has to run the callback, on which the caller relies to
    // go on.
    EXPECT_TRUE(skipped);
}

}  // namespace
