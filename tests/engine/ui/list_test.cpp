/*
 * Builds a window with lists of 50-high rows and checks how items are created, pooled, selected,
 * scrolled and, in virtual lists, reused. A shared renderer writes each index into its row, so the
 * tests read from the texts which items exist and in what order. With the gap of 10 a row begins
 * every 60 units in a view 200 high, and most expected positions follow from that. Coasting and
 * resting need time, so tests step frames before they expect either to be over.
 */
#include "engine/ui/list.h"

#include "engine/ui/button.h"
#include "engine/ui/drag_drop.h"
#include "engine/ui/scroll_pane.h"
#include "engine/ui/ui_test.h"

class ListTest : public UiTest {
protected:
    ListTest() {
        AddPackage(R"(
            <component name='Row' size='300,50' kind='button'><text name='title' xy='0,0'/></component>
            <component name='Head' size='300,80'/>
            <component name='Window' size='400,400'>
                <list name='list' item='Row' size='300,200' gap='10' select='one'/>
                <list name='grid' item='Row' xy='300,0' size='100,100' flow='grid' columns='2'/>
            </component>
            <component name='Page' size='400,400'>
                <list name='list' item='Row' size='300,200'/>
                <use name='refresh' type='Row' xy='0,300'/>
            </component>)");
        list = dynamic_cast<ui::List*>(Show("Window")->GetChild("list"));
        list->renderer = Unguarded([this](int index, ui::Object& item) {
            ++rendered;
            item.SetText(std::to_string(index));
        });
    }

    // Joins the texts in child order, each followed by a space. A child without a title still adds
    // its space, so a Head before rows 1 and 2 gives " 1 2 ".
    std::string Texts() const {
        std::string texts;
        for (const ui::Object* child : list->Children()) texts += child->GetText() + " ";
        return texts;
    }

    ui::List* list;
    int rendered = 0;
};

TEST_F(ListTest, SettingTheCountCreatesTheItems) {
    list->SetItemCount(3);
    EXPECT_EQ(Texts(), "0 1 2 ");
    EXPECT_EQ(list->GetChildAt(2)->Y(), 120);
    const ui::Object* first = list->GetChildAt(0);
    list->SetItemCount(1);
    list->SetItemCount(1);
    EXPECT_EQ(list->GetChildAt(0), first);
    // Three calls for the first count, then one for each count of 1, even the repeated one: 3 + 1
    // + 1.
    EXPECT_EQ(rendered, 5);
    list->SetItemCount(2);
    // Item 0 already exists as a Row, so the next count has to replace it by a Head of height 80,
    // which puts row 1 at 80 + 10 = 90.
    list->provider = Unguarded([](int index) { return index == 0 ? "ui://Test/Head" : "ui://Test/Row"; });
    list->SetItemCount(3);
    EXPECT_EQ(list->GetChildAt(1)->Y(), 90);
    EXPECT_EQ(Texts(), " 1 2 ");
}

TEST_F(ListTest, RowsThatMoveUnderATappingFingerIgnoreTheTap) {
    list->SetItemCount(3);
    list->needsRest = true;
    // Waits a second to separate the cases, then sets the ids and at once taps the second row. The
    // listener writes to a local variable, so it must be removed before the lambda returns.
    const auto heardOnceRowsAre = [&](const std::vector<uint64_t>& ids) {
        Step(0.1f, 10);
        list->SetRowIds(ids, std::identity());
        bool heard = false;
        list->GetChildAt(1)->onClick.Add(&stage, [&] { heard = true; });
        Tap(list->GetChildAt(1));
        list->GetChildAt(1)->onClick.Remove(&stage);
        return heard;
    };
    EXPECT_TRUE(heardOnceRowsAre({1, 2, 3}));
    // The second row changes from id 2 to id 3 just before the tap, so the tap may have been meant
    // for the row that moved away.
    EXPECT_FALSE(heardOnceRowsAre({2, 3}));
    EXPECT_TRUE(heardOnceRowsAre({2, 3})) << "drawn again";
    EXPECT_TRUE(heardOnceRowsAre({2, 3, 4})) << "one more below";
    EXPECT_FALSE(heardOnceRowsAre({2, 5, 4})) << "one gone, another come";
    // No id is shared with the previous rows, so this counts as new content and not as rows that
    // moved.
    EXPECT_TRUE(heardOnceRowsAre({11, 12, 13})) << "another tab";
}

TEST_F(ListTest, PooledItemsKeepTheirState) {
    ui::Object* item = list->AddItemFromPool();
    int clicks = 0;
    item->onClick.Add(&stage, [&] { ++clicks; });
    item->SetText("old");
    list->RemoveChildrenToPool();
    EXPECT_EQ(list->AddItemFromPool("ui://Test/Head")->Url(), "ui://Test/Head");
    // The Row returns from the pool as the same object, with its text and listener. It is inserted
    // before the Head, which therefore moves to 50 + 10 = 60.
    EXPECT_EQ(list->AddItemFromPoolAt(0), item);
    EXPECT_EQ(item->GetText(), "old");
    EXPECT_EQ(list->GetChildAt(1)->Y(), 60);
    item->FireClick();
    EXPECT_EQ(clicks, 1);
}

TEST_F(ListTest, SelectingByCodeRaisesNoClick) {
    list->SetItemCount(3);
    std::string heard;
    list->onItemClick.Add(&stage, [&](ui::EventContext& context) {
        // The selection has already changed when listeners run, so tapping row 1 is heard as 1:1.
        heard +=
            std::any_cast<ui::Object*>(context.data)->GetText() + ":" + std::to_string(list->SelectedIndex()) + " ";
        context.StopPropagation();
    });
    touches.onClick.Add(&stage, [&] { heard += "stage"; });
    Tap(list->GetChildAt(1));
    list->GetChildAt(2)->FireClick();
    list->SetSelectedIndex(0);
    EXPECT_EQ(heard, "1:1 2:2 ");
    EXPECT_TRUE(dynamic_cast<ui::Button*>(list->GetChildAt(0))->Selected());
    EXPECT_FALSE(dynamic_cast<ui::Button*>(list->GetChildAt(2))->Selected());
    list->selection = ui::Selection::Many;
    Tap(list->GetChildAt(1));
    EXPECT_EQ(list->SelectedIndices(), (std::vector<int>{0, 1}));
    list->RemoveChildToPoolAt(0);
    EXPECT_EQ(list->SelectedIndices(), (std::vector<int>{0}));
}

TEST_F(ListTest, AVirtualListOnlyCreatesVisibleItems) {
    list->SetVirtual();
    list->SetItemCount(10000);
    // Row 3 begins at 180 and so still shows in the view of 200, while row 4 would begin at 240.
    EXPECT_EQ(Texts(), "0 1 2 3 ");
    list->SetSelectedIndex(5000);
    list->ScrollToItem(5000, false, true);
    EXPECT_EQ(Texts(), "5000 5001 5002 5003 ");
    EXPECT_TRUE(dynamic_cast<ui::Button*>(list->ItemAt(5000))->Selected());
    rendered = 0;
    // The view now covers 300065 to 300265. Row 5000 ends at 300050 and row 5004 begins at 300240,
    // so one row leaves and one comes.
    list->GetScrollPane()->SetPosition({0, 5001 * 60 + 5});
    EXPECT_EQ(Texts(), "5001 5002 5003 5004 ");
    EXPECT_EQ(rendered, 1);  // the others are unchanged
    EXPECT_FALSE(dynamic_cast<ui::Button*>(list->ItemAt(5004))->Selected());
    EXPECT_EQ(list->ItemIndexToChildIndex(5002), 1);
    EXPECT_EQ(list->ItemAt(5000), nullptr);
    const float place = list->GetScrollPane()->Position().y;
    list->Refresh();
    EXPECT_EQ(list->GetScrollPane()->Position().y, place);
    // Two rows are shorter than the view, so the far scroll position cannot be kept and the list
    // has to return to its start.
    list->SetItemCount(2);
    EXPECT_EQ(Texts(), "0 1 ");
    list->SetItemCount(0);
    EXPECT_EQ(list->ChildCount(), 0);
}

TEST_F(ListTest, VirtualItemsOfDifferentSizes) {
    list->SetVirtual();
    // A row's height is known only once it is rendered: 30 for even and 90 for odd indices. Row 1
    // thus begins at 40 and row 2 at 140.
    list->renderer = Unguarded([](int index, ui::Object& item) {
        item.SetText(std::to_string(index));
        item.SetHeight(index % 2 == 0 ? 30 : 90);
    });
    list->SetItemCount(100);
    for (int index = 0; index < 100; index += 7) {
        list->ScrollToItem(index, false, true);
        const ui::Object* item = list->ItemAt(index);
        ASSERT_NE(item, nullptr) << index;
        EXPECT_EQ(item->GetText(), std::to_string(index));
        const ui::Object* next = list->ItemAt(index + 1);
        if (next) EXPECT_EQ(next->Y(), item->Y() + item->Height() + 10);
    }

    // Lines above have never been measured. Adding them while scrolling up must not move the visible ones.
    list->SetItemCount(0);
    list->SetItemCount(1000);
    list->ScrollToItem(600, false, true);
    // A pair of rows takes 30 + 90 + 2 * 10 = 140, so 40 steps of 25 pass about 14 rows.
    for (int i = 0; i < 40; ++i) {
        ui::ScrollPane& pane = *list->GetScrollPane();
        // Keeps the index and not the object, since an object may show another row after
        // scrolling.
        const int index = list->ItemIndexOf(list->GetChildAt(1));
        const float before = list->ItemAt(index)->LocalToStage(Vector2{0, 0}).y;
        pane.SetPosition({0, pane.Position().y - 25});
        ASSERT_NEAR(list->ItemAt(index)->LocalToStage(Vector2{0, 0}).y, before + 25, 0.01) << index;
    }
}

TEST_F(ListTest, ASwipeScrollsWithoutClicking) {
    list->SetItemCount(30);
    int clicks = 0;
    list->onItemClick.Add(&stage, [&] { ++clicks; });
    Drag({100, 180}, {100, 80});
    const float released = list->GetScrollPane()->Position().y;
    EXPECT_GT(released, 60);
    Step(0.1f, 20);
    EXPECT_GT(list->GetScrollPane()->Position().y, released + 50);
    EXPECT_EQ(clicks, 0);
    Drag({100, 100}, {200, 110});  // cannot scroll sideways
    EXPECT_FALSE(list->GetScrollPane()->IsDragged());
    list->GetScrollPane()->SetShareY(1);
    // The last row has no gap below it, hence the 10, and the scroll position ends one view height
    // of 200 before the end of the content.
    EXPECT_EQ(list->GetScrollPane()->Position().y, 30 * 60 - 10 - 200);
    EXPECT_TRUE(list->GetScrollPane()->IsInView(*list->GetChildAt(29)));
    Drag({100, 180}, {100, 20});  // beyond the end, and back
    Step(0.1f, 20);
    EXPECT_EQ(list->GetScrollPane()->ShareY(), 1);
}

TEST_F(ListTest, VirtualRowsAndGrids) {
    list->SetSize(620, 110);
    list->SetVirtual();
    for (const ui::Flow flow : {ui::Flow::Row, ui::Flow::Grid}) {
        list->SetLayout({.flow = flow, .columns = 2, .gap = 10, .columnGap = 10});
        list->SetItemCount(101);
        const Vector2 way = flow == ui::Flow::Row ? Vector2{310, 0} : Vector2{0, 60};  // from one line to the next
        list->GetScrollPane()->SetPosition(way * 7.0f + 1.0f);
        const int first = flow == ui::Flow::Row ? 7 : 14;
        ASSERT_EQ(list->ItemIndexOf(list->GetChildAt(0)), first);
        EXPECT_EQ(list->GetChildAt(0)->Position(), way * 7.0f);
        EXPECT_EQ(list->ItemAt(first + 2)->GetText(), std::to_string(first + 2));
        list->ScrollToItem(100);
        EXPECT_NE(list->ItemAt(100), nullptr);
        EXPECT_EQ(list->ItemAt(101), nullptr);
    }
}

// A card is dragged out of the list by an upward movement, while a sideways movement scrolls the list.
TEST_F(ListTest, CardsDecideWhetherTheyAreDraggedOrTheListScrolls) {
    list->SetLayout({.flow = ui::Flow::Row, .gap = 10});
    list->SetItemCount(10);
    int pulled = 0;
    for (ui::Object* card : list->Children()) {
        card->SetDraggable(true);
        card->onDragStart.Add(&stage, [&](ui::EventContext& context) {
            // Keeps the card itself in place, as a pulled card is represented by the object that
            // DragDrop carries for the same touch.
            context.PreventDefault();
            const Vector2 way = context.position - context.start;
            // Moving 100 sideways and 5 down leaves the touch to the list, while 20 sideways and
            // 280 down starts a pull.
            if (std::abs(way.y) < std::abs(way.x)) return;
            ++pulled;
            ui::DragDrop::Instance().Start("ui://Test/Row", 1, context.touchId);
        });
    }
    Drag({200, 20}, {100, 25});
    EXPECT_GT(list->GetScrollPane()->Position().x, 50);
    EXPECT_EQ(pulled, 0);
    Step(0.1f, 20);
    const float place = list->GetScrollPane()->Position().x;
    Drag({200, 20}, {180, 300});
    EXPECT_EQ(pulled, 1);
    EXPECT_EQ(list->GetScrollPane()->Position().x, place);
}

TEST_F(ListTest, AGridCanBeResizedToItsItems) {
    auto* grid = dynamic_cast<ui::List*>(list->Parent()->GetChild("grid"));
    grid->SetWidth(700);
    grid->SetItemCount(5);
    EXPECT_EQ(grid->GetChildAt(3)->Position(), Vector2(300, 50));
    grid->ResizeToFit();
    // Five items in two columns need three lines of 50.
    EXPECT_EQ(grid->Height(), 150);
    grid->ResizeToFit(1);
    EXPECT_EQ(grid->Height(), 50);
}
