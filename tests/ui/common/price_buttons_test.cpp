/*
 * Puts buttons with a price on the board, changes the player's stock and checks how they look and
 * whether a tap gets through. Stock changes take the path of a server notification: the bag is
 * updated, then its event makes the buttons refresh themselves. In the cost states, index 0 stands
 * for enough and 1 for too little. A tap without enough stock is held back and answered with help
 * or a toast, except where the caller has judged the amount itself.
 */
#include <gtest/gtest.h>

#include "engine/ui/controller.h"
#include "engine/ui/loader.h"
#include "engine/ui/text.h"
#include "game_fixture.h"
#include "items/item_kinds.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/player/login.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"
#include "ui/common/item_tips/lack_item_window.h"
#include "ui/common/prices/price_buttons.h"
#include "ui/common/toast.h"

namespace {

constexpr int kSilver = 2, kCrest = 215;

struct PriceButtons : GameTest {
    PriceButtons() {
        SetStock(kSilver, 500);
        protocol::PlayerLoginAckMsg login;
        login.add_sys_id(protocol::SysRechargeShopTop);  // the shop that sells more money
        Service<SystemUnlockService>().InitOnLogin(login);
    }

    // Updates the stock like a notification from the server.
    void SetStock(int itemId, uint32_t count) {
        protocol::ItemChgNtfMsg notice;
        auto* change = notice.add_count_change();
        change->set_cfg_id(static_cast<uint32_t>(itemId));
        change->set_cnt(count);
        auto& bag = Service<UniversalBagService>();
        // The bag changes before the event is raised, so a listener that reads the bag finds the
        // new count.
        bag.Data().UpdateItem(itemId, static_cast<int>(count));
        bag.onChangedItemRsp.Raise(notice);
    }

    template <class Button>
    Button* Add(const std::string& title) {
        ui::Component& board = Board();
        auto* button = Button::CreateInstance();
        // Each button goes 150 below the one before, at 150, 300 and 450, so that they do not
        // overlap in the pictures or catch each other's taps.
        button->SetPosition(200, place += 150);
        // The qualified name calls the SetText of ui::Button even if the button class has one of
        // its own.
        button->ui::Button::SetText(title);
        board.AddChild(button);
        return button;
    }

    float place = 0;
};

std::shared_ptr<UniversalItemData> Cost(int itemId, int amount) {
    return std::make_shared<UniversalItemData>(itemId, amount);
}

TEST_F(PriceButtons, LetATapThroughWhenThePlayerCanPay) {
    auto* button = Add<common::UI_Button_CommonWithValue>("Repair");
    int bought = 0, refreshed = 0;
    bool isAsked = false;
    button->AddClickListener(Unguarded([&](ui::EventContext&) { ++bought; }));
    button->AddItemChangedListener(Unguarded([&] { ++refreshed; }));
    // A true result means that something else was asked first, and the tap does not reach the
    // click listener.
    button->AddExtraTryShowMsgBox(Unguarded([&] { return isAsked; }));
    // Setting the cost three times must leave one subscription to the bag: the single stock change
    // further down raises refreshed to 1, not 3.
    for (int i = 0; i < 3; ++i) button->SetUniversalItem(Cost(kSilver, 1'200));
    EXPECT_FALSE(button->CheckUniversalItemEnough());
    EXPECT_EQ(button->m_Text_Amount->GetText(), "1,200");
    EXPECT_EQ(button->m_cost_state->SelectedIndex(), 1);
    EXPECT_FALSE(button->Grayed());  // missing money can be bought
    // The stock is 500 and the price 1,200, so the tap opens the window for missing items and the
    // purchase does not happen.
    Tap(*button);
    Step();
    EXPECT_EQ(bought, 0);
    auto* help = UIWindowManager::Instance().GetWindow<UILackItemWindow>();
    ASSERT_TRUE(help);
    Shot("price_button_short");
    help->Hide();
    Step();

    SetStock(kSilver, 5'000);
    EXPECT_EQ(refreshed, 1);
    EXPECT_EQ(button->m_cost_state->SelectedIndex(), 0);
    Tap(*button);
    EXPECT_EQ(bought, 1);
    isAsked = true;
    Tap(*button);
    EXPECT_EQ(bought, 1);

    // Unlike missing silver, a missing crest greys the button.
    button->SetUniversalItem(Cost(kCrest, 1));
    button->CheckUniversalItemEnough();
    EXPECT_TRUE(button->Grayed());
    // With a price of 0 and the flag set, a word replaces the number and the currency icon goes.
    button->SetUniversalItem(Cost(kSilver, 0), true);
    EXPECT_EQ(button->m_Text_Amount->GetText(), "Free");
    EXPECT_FALSE(button->m_currencyIcon->Visible());

    // Off the board, the button must stop listening to the bag, so this stock change leaves
    // refreshed at 1.
    button->Parent()->RemoveChild(button);
    SetStock(kSilver, 1);
    EXPECT_EQ(refreshed, 1);
}

TEST_F(PriceButtons, ShowWhichOfTwoCostsIsMissing) {
    auto* button = Add<common::UI_Button_Combat>("Raise rank");
    auto* battle = Add<common::UI_Button_BattleWithValue>("");
    auto* plain = Add<common::UI_Button_ValueAndIcon>("");
    const auto isToastShown = [&] {
        auto* toast = UIWindowManager::Instance().GetWindow<UIToast>();
        return toast && toast->Visible();
    };
    button->SetMultiUniversalItem(Cost(kSilver, 1'000), Cost(kCrest, 2));
    // Nothing is asserted about this button and the plain one; they are here for the picture.
    battle->SetMultiUniversalItem(Cost(50, 6), Cost(kSilver, 40));
    battle->CheckMultiUniversalItemEnough();
    plain->SetUniversalItem(Cost(1, 300));
    Tap(*button);
    Step();
    EXPECT_FALSE(isToastShown());  // there is enough of both
    // Having exactly the price is enough: 1,000 of 1,000 turns the first state to 0, while the
    // second cost stays short because no crests were stocked.
    SetStock(kSilver, 1'000);
    EXPECT_EQ(button->m_multi1_state->SelectedIndex(), 0);
    EXPECT_EQ(button->m_multi2_state->SelectedIndex(), 1);
    Tap(*button);
    Step();
    EXPECT_TRUE(isToastShown());
    Shot("price_buttons");
}

TEST_F(PriceButtons, ATapDoesNotChangeTheColourOfNationWarEnergy) {
    auto* button = Add<common::UI_Button_BattleWithValue>("");
    int taps = 0;
    button->AddClickListener(Unguarded([&](ui::EventContext&) { ++taps; }));
    // The caller passes false for "not enough" here, and there is no item cost to check. The tap
    // must therefore go through and must not reset the state to 0.
    button->SetNationWarEnergyAmount(2, false);
    Tap(*button);
    EXPECT_EQ(taps, 1);  // the listener shows what is missing
    EXPECT_EQ(button->m_cost_state->SelectedIndex(), 1);
}

}  // namespace
