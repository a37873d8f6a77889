/*
 * Hands rewards to the claim windows and checks how they are revealed and when they close.
 * UIClaimItemsWindow takes several rewards in one frame and shows them in turn in one strip,
 * closing by itself after the last. The ship and crew windows reveal cards and wait for a tap,
 * which closes them only when the cards are ready. Windows are looked up again, or held by a Ref,
 * wherever they may have closed.
 */
#include <gtest/gtest.h>

#include "engine/ui/controller.h"
#include "engine/ui/list.h"
#include "engine/ui/loader.h"
#include "game_fixture.h"
#include "items/common_item_data.h"
#include "protocol/item/items.pb.h"
#include "ui/common/UI_ClaimItems.h"
#include "ui/common/UI_ClaimItems_Strip.h"
#include "ui/common/rewards/claim_cards_window.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/lobby/UI_ClaimCards.h"
#include "ui/lobby/UI_ClaimCards_Slot.h"

namespace {

struct RewardWindows : GameTest {
    // Called for its effect alone, so that the board exists before a window opens.
    RewardWindows() { Board(); }

    static CommonItemList Items(const std::vector<int>& ids) {
        CommonItemList items;
        for (const int id : ids) items.push_back(CommonItemData::CreateCommonItemData(id, 1'200));
        return items;
    }
    // Counts the visible children, as cards still waiting for their turn are in the list but
    // hidden.
    static int Seen(const ui::List& list) {
        return static_cast<int>(
            std::ranges::count_if(list.Children(), [](const ui::Object* item) { return item->Visible(); }));
    }
};

TEST_F(RewardWindows, ReceivedItemsAreShownOneAfterTheOther) {
    // An empty reward is refused with false and opens nothing.
    EXPECT_FALSE(UIClaimItemsWindow::Show(CommonItemList()));
    UIClaimItemsWindow::Show(123'456);  // an unknown package
    Step();
    EXPECT_FALSE(UIWindowManager::Instance().GetWindow<UIClaimItemsWindow>());
    protocol::Items silver;
    silver.set_cfg_id(2);
    silver.set_cnt(500);
    google::protobuf::RepeatedPtrField<protocol::Items> items;
    *items.Add() = silver;
    google::protobuf::RepeatedField<int> ships;
    ships.Add(103);
    ships.Add(205);
    // Three rewards are handed over in one frame and have to queue. They hold 1 + 2 = 3, 5 and 1
    // items, which are the child counts expected below, one reward every 2.1 s.
    EXPECT_TRUE(UIClaimItemsWindow::Show(items, ships));
    EXPECT_TRUE(UIClaimItemsWindow::Show(Items({1, 215, 401, 2, 114066}), true));
    EXPECT_TRUE(UIClaimItemsWindow::Show(Items({20})));
    Step();
    // Looks the window up each time, because it is gone after the last reward.
    const auto window = [] { return UIWindowManager::Instance().GetWindow<UIClaimItemsWindow>(); };
    ASSERT_TRUE(window());
    // The reference can be kept through all three rewards, since they are shown in the same
    // window.
    common::UI_ClaimItems_Strip& strip = *window()->GetComponent<common::UI_ClaimItems>()->m_Strip;
    EXPECT_EQ(strip.m_List->ChildCount(), 3);
    Shot("claim_items");
    Step(2.1);
    EXPECT_EQ(strip.m_List->ChildCount(), 5);
    // The second reward was passed with true, which selects the other look of the strip.
    EXPECT_EQ(strip.m_c1->SelectedIndex(), 1);
    Shot("claim_items_spent");
    Step(2.1);
    EXPECT_EQ(strip.m_List->ChildCount(), 1);
    Step(2);
    EXPECT_FALSE(window());
}

TEST_F(RewardWindows, WaitingRewardsAreDroppedWithTheScene) {
    UIClaimItemsWindow::Show(Items({1}));
    UIClaimItemsWindow::Show(Items({1, 2}));
    Step();
    // At this point one reward is on show and another is waiting. Both must go, or the next Show
    // would have to wait behind them.
    UIWindowManager::Instance().UnloadWindowsOnLoad();
    Step();
    UIClaimItemsWindow::Show(Items({1, 2, 215}));
    Step();
    const auto* window = UIWindowManager::Instance().GetWindow<UIClaimItemsWindow>();
    EXPECT_EQ(window->GetComponent<common::UI_ClaimItems>()->m_Strip->m_List->ChildCount(), 3);
    Step(2.1);
    // Closed after the time of a single reward: nothing was left in the queue.
    EXPECT_FALSE(UIWindowManager::Instance().GetWindow<UIClaimItemsWindow>());
}

TEST_F(RewardWindows, ATapClosesTheShipCardsOnlyAfterTheSparkEffect) {
    UIClaimShipsWindow::Show(Items({1101}));
    Step(1);
    // The reference turns false if the window is destroyed, so the checks below hold whether a tap
    // hides it or removes it.
    const Ref<UIWindow> window = UIWindowManager::Instance().GetWindow<UIClaimShipsWindow>();
    auto* cards = dynamic_cast<lobby::UI_ClaimCards*>(window->GetComponent()->GetChild("Cards"));
    auto* slot = dynamic_cast<lobby::UI_ClaimCards_Slot*>(cards->m_List->GetChildAt(0));
    // Stopping the animation by hand makes the card look unfinished. The first tap must then leave
    // the window open, and the second, with the animation started again, must close it.
    slot->m_AddItem->Stop();
    Tap(*cards);
    ASSERT_TRUE(window && window->Visible());
    Step(2);
    slot->m_AddItem->Play();
    Tap(*cards);
    EXPECT_FALSE(window && window->Visible());
}

TEST_F(RewardWindows, ShipsAreRevealedCardByCard) {
    int closed = 0;
    UIClaimShipsWindow::Show(
        Items({1101, 1102, 1202, 1103, 1203, 1205, 1105, 1304, 1301, 1305}),
        Unguarded([&](UIClaimShipsWindow* window) { window->SetHideClickCallback(Unguarded([&] { ++closed; })); }));
    Step(1.3);
    auto* window = UIWindowManager::Instance().GetWindow<UIClaimShipsWindow>();
    auto* cards = dynamic_cast<lobby::UI_ClaimCards*>(window->GetComponent()->GetChild("Cards"));
    const int seen = Seen(*cards->m_List);
    // A range, since after 1.3 s the second card may or may not be out yet.
    EXPECT_GE(seen, 1);
    EXPECT_LE(seen, 2);
    // A tap during the reveal does not close the window; 1.7 s later all ten cards are out.
    Tap(*cards);
    Step(1.7);
    EXPECT_EQ(Seen(*cards->m_List), 10);
    Shot("claim_ships");
    auto* slot = dynamic_cast<lobby::UI_ClaimCards_Slot*>(cards->m_List->GetChildAt(0));
    const ui::Component& card = *slot->m_Card->Content();
    // The left edges of card and slot agree within one unit, so the card has come to rest in its
    // place.
    EXPECT_NEAR(card.LocalToStage(card.Bounds()).x, slot->LocalToStage(slot->Bounds()).x, 1);
    Tap(*cards);
    EXPECT_EQ(closed, 0);  // the last one is still moving
    Step(2);
    Tap(*cards);
    EXPECT_EQ(closed, 1);
    Step();
    EXPECT_FALSE(UIWindowManager::Instance().GetWindow<UIClaimShipsWindow>());
}

TEST_F(RewardWindows, ClosingTheCrewCardsCallsBack) {
    int closed = 0;
    // Here the callback runs when the window closes: the count is still 0 after five seconds and
    // becomes 1 with the tap.
    UIClaimCrewsWindow::Show(Items({111022, 114066, 143033}), Unguarded([&](UIClaimCrewsWindow*) { ++closed; }));
    Step(5);
    Shot("claim_crews");
    EXPECT_EQ(closed, 0);
    auto* window = UIWindowManager::Instance().GetWindow<UIClaimCrewsWindow>();
    Tap(*window->GetComponent()->GetChild("Cards"));
    Step();
    EXPECT_EQ(closed, 1);
}

}  // namespace
