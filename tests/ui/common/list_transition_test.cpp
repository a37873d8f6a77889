/*
 * Fills a list through a ListTransitionController and checks how many of its items are visible as
 * game time passes. Step moves the time on, and Seen turns the children into a string such as
 * "1100", so one comparison covers number, order and visibility. One test adds items by hand, the
 * other lets a virtual list make them.
 */
#include <gtest/gtest.h>

#include "game_fixture.h"
#include "items/common_item_data.h"
#include "ui/common/items/item_button_wrappers.h"
#include "ui/common/list_transition_controller.h"

namespace {

struct ListTransitions : GameTest {
    ListTransitions() {
        ui::Component& board = Board();
        list = ui::Make<ui::List>();
        list->SetSize(1600, 160);
        list->SetLayout({.flow = ui::Flow::Row, .gap = 20});
        list->itemUrl = common::UI_Button_Item_Transition::kUrl;
        list->customData["intervaltime"] = "100";
        board.AddChild(list);
    }
    std::string Seen() const {
        std::string seen;
        for (const ui::Object* item : list->Children()) seen += item->Visible() ? '1' : '0';
        return seen;
    }

    ui::List* list;
};

TEST_F(ListTransitions, ItemsAppearOneAfterTheOther) {
    ListTransitionController transitions(*list);
    int shown = 0;
    for (int i = 0; i < 4; ++i) transitions.AddItemFromPool("", Unguarded([&](ui::Object&) { ++shown; }));
    EXPECT_EQ(Seen(), "1000");
    // The interval text "100" works as 100 ms: the second item is out after 0.12 s and the third
    // after 0.22 s.
    Step(0.12);
    EXPECT_EQ(Seen(), "1100");
    Step(0.1);
    EXPECT_EQ(Seen(), "1110");
    // The callback runs when an item appears, not when it is added: four were added, three have
    // been shown.
    EXPECT_EQ(shown, 3);
    transitions.SetIntervalTime(0.5f);
    EXPECT_EQ(Seen(), "1111");  // the new interval starts with the item that was waiting
    EXPECT_FALSE(transitions.IsPlayingItemTransition());

    Step(1);
    transitions.PlayAllItemsTransition();
    EXPECT_EQ(Seen(), "1000");
    // Stopping early must reveal the waiting items, or they would stay hidden for good.
    transitions.KillPlay();
    EXPECT_EQ(Seen(), "1111");
    Step(1);
    transitions.PlayAllItemsTransition();
    transitions.RemoveChildrenToPool();
    // Two seconds outlast four intervals of 0.5 s, so a step left over from the stopped play would
    // show up here.
    Step(2);
    EXPECT_EQ(list->ChildCount(), 0);
}

TEST_F(ListTransitions, AnItemOfAVirtualListAppearsOnce) {
    list->SetVirtual();
    list->renderer = Unguarded([](int, ui::Object&) {});
    ListTransitionController transitions(*list);
    transitions.SetIntervalTime(1);
    list->SetItemCount(100);
    EXPECT_EQ(Seen().substr(0, 3), "100");
    transitions.KillPlay();
    // A refresh renders the items again, which must not start the transition anew and hide them.
    list->Refresh();
    EXPECT_EQ(Seen().find('0'), std::string::npos);
}

}  // namespace
