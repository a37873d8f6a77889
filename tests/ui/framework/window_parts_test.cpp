// Common functions of windows: listeners and countdowns while they are shown, lists and tabs.
#include <gtest/gtest.h>

#include "base/task.h"
#include "engine/ui/markup.h"
#include "framework/text/markup_text.h"
#include "framework/time_manager.h"
#include "game_fixture.h"
#include "ui/common/UI_Button_Common.h"
#include "ui/common/UI_Panel.h"
#include "ui/common/UI_ProgressBar.h"
#include "ui/common/UI_Slider.h"
#include "ui/common/items/fill_items.h"
#include "ui/common/widgets/button_tab.h"
#include "ui/framework/tabs.h"

namespace {

// Stays loaded when it is hidden.
struct Bridge : NavigationWindowOf<common::UI_Panel> {
    // Static, so the window and its proxy listen to the same event and a test can raise it without
    // either of them.
    static inline Event<int> onSignal;
    std::string heard;

    struct Proxy : ViewProxy {
        using ViewProxy::ViewProxy;
        void RegisterMessageOnShow() override {
            Listen(onSignal, [this] { ++signals; });
        }
        int signals = 0;
    };

    void OnShow() override {
        UINavigationWindow::OnShow();
        // Registers the same method twice on purpose. The expected "7! " has a single 7, so a
        // repeated Listen must not add a second call, while a different method on the same event
        // is called too.
        for (int twice = 0; twice < 2; ++twice) Listen(onSignal, &Bridge::OnSignal);
        Listen(onSignal, &Bridge::OnSignalToo);
    }
    void OnSignal(int number) { heard += std::to_string(number); }
    void OnSignalToo(int) { heard += "! "; }
    void Tick() { heard += "tick "; }
    void Ring() { heard += "ring "; }
    Task<> Wait() {
        co_await Seconds(1);
        heard += "waited ";
    }
    ui::Text& Title() const { return *mMain->m_title; }
};

struct WindowPartsTest : GameTest {
    WindowPartsTest() {
        UIWindowManager::Instance().AddWindowOfLayout<Bridge>({});
        bridge = Show<Bridge>();
    }
    // Empties the record as it returns it, so an expectation covers just the time since the
    // previous one.
    std::string Heard() { return std::exchange(bridge->heard, {}); }

    ui::List& NewList() {
        auto* list = ui::Make<ui::List>();
        list->SetSize(700, 400);
        list->MakeScrollable();
        bridge->GetComponent()->AddChild(list);
        return *list;
    }

    Bridge* bridge;
};

TEST_F(WindowPartsTest, ListenersTimersAndTasksEndWhenTheWindowHides) {
    // Hidden first, so that the proxy exists before the first showing and takes part in both.
    bridge->SetVisible(false);
    const auto* proxy = bridge->CreateProxy<Bridge::Proxy>();
    for (int showing = 1; showing <= 2; ++showing) {
        bridge->SetVisible(true);
        Bridge::onSignal.Raise(7);
        EXPECT_EQ(Heard(), "7! ");
        bridge->Every(400, &Bridge::Tick);
        bridge->After(700, &Bridge::Ring);
        bridge->Wait();
        Step(0.5);
        // Every calls at the start and again after 400 ms, which makes two ticks in half a second.
        // The ring at 700 ms and the end of Wait at one second are still to come when the window
        // hides.
        EXPECT_EQ(Heard(), "tick tick ");

        bridge->SetVisible(false);
        Bridge::onSignal.Raise(8);
        // Longer than whatever is still pending, so a timer or task that survived hiding would be
        // heard.
        Step(2);
        EXPECT_EQ(Heard(), "");
        // One signal per showing: the proxy hears the 7 but not the 8, and listening again does
        // not double its listener.
        EXPECT_EQ(proxy->signals, showing);
    }
}

TEST_F(WindowPartsTest, ATimerThatIsStartedAgainReplacesItself) {
    bridge->After(300, &Bridge::Tick);
    bridge->After(300, &Bridge::Ring);
    // Timers are told apart by their method. This one moves the ring from 300 to 800 ms and leaves
    // Tick alone, so half a second brings the tick, and the next second brings the ring and then
    // the end of Wait.
    bridge->After(800, &Bridge::Ring);
    bridge->Wait();
    Step(0.5);
    EXPECT_EQ(Heard(), "tick ");
    Step(1);
    EXPECT_EQ(Heard(), "ring waited ");
    bridge->Every(100, &Bridge::Tick);
    // Stopped before a frame has passed. The silence also shows that Every does not call Tick from
    // within itself.
    bridge->StopTimer(&Bridge::Tick);
    Step();
    EXPECT_EQ(Heard(), "");
}

TEST_F(WindowPartsTest, ACountDownCallsBackOnceAtItsEnd) {
    const int64_t now = TimeManager::Instance().ServerSecondUtcTimestamp();
    const TimeToStringType format = TimeToStringType::HHMMSS_NO_UNIT;
    // Already over, yet its onOver must stay silent, because the next call replaces this countdown
    // before a frame has passed.
    bridge->CountDown(bridge->Title(), {.until = now - 5, .onOver = Guard(bridge, &Bridge::Tick)});
    // Replaces the first one, as when a row is reused for another mail.
    bridge->CountDown(bridge->Title(), {.until = now + 7'230, .format = format});
    Step(2);
    // 7,230 seconds are 2 hours and 30 seconds, so about 02:00:28 is left after two seconds.
    // Checking the start alone tolerates a second more or less.
    EXPECT_TRUE(bridge->Title().GetText().starts_with("02:00:")) << bridge->Title().GetText();
    EXPECT_EQ(Heard(), "");

    bridge->CountDown(bridge->Title(), {.until = now - 5, .format = format, .onOver = Guard(bridge, &Bridge::Ring)});
    EXPECT_EQ(bridge->Title().GetText(), "00:00");
    EXPECT_EQ(Heard(), "");  // not called while the window is being filled
    // Several seconds pass, and the single "ring " shows that the end is reported once and not
    // repeated.
    Step(4);
    EXPECT_EQ(Heard(), "ring ");
}

TEST_F(WindowPartsTest, FillNamesRowsAndAddsEmptyCells) {
    ui::List& list = NewList();
    // Describes the list as text: a row gives its name, which is its index, and its label, so "0a"
    // is row 0 with ship a. Rows that cannot be touched are the empty cells and give "-".
    const auto fill = [&](const std::vector<std::string>& ships, const ui::Fillers& fillers) {
        list.Fill<common::UI_Button_Common>(
            ships, [](ui::Button& row, const std::string& ship) { row.SetText(ship); }, fillers);
        std::string rows;
        for (const ui::Object* row : list.Children())
            rows += row->Touchable() ? row->Name() + row->GetText() + " " : "- ";
        return rows;
    };
    EXPECT_EQ(fill({"a", "b"}, {}), "0a 1b ");
    EXPECT_EQ(fill({"c"}, EmptyCells(3)), "0c - - ");
    // Four ships do not fit in three cells, so the second argument rounds up to whole rows of
    // three: six cells, two of them empty.
    EXPECT_EQ(fill({"a", "b", "c", "d"}, EmptyCells(3, 3)), "0a 1b 2c 3d - - ");
    // Filling again replaces the earlier rows, so no ships and no fillers leave the list empty.
    EXPECT_EQ(fill({}, {}), "");
}

TEST_F(WindowPartsTest, AVirtualListFillsItsRowsAsItScrolls) {
    ui::List& list = NewList();
    list.SetVirtual();
    list.Fill<common::UI_Button_Common>(std::vector<int>(500, 7),
                                        [](ui::Button& row, int value) { row.SetText(std::to_string(value)); });
    // Of the 500 items, just those near the visible part of the 400 high list have a row.
    EXPECT_LT(list.ChildCount(), 10);
    list.ScrollToItem(499);
    // The row for the last item may not exist before a frame has passed.
    Step();
    ASSERT_TRUE(list.GetChild("499"));
    EXPECT_EQ(list.GetChild("499")->GetText(), "7");
}

std::string tabCalls;

// The letter makes a distinct type of each page, so Find can look it up by type and the record
// tells them apart.
template <class Layout, char kName>
struct TabPage : ViewOf<Layout> {
    void OnShow() override { tabCalls += {'+', kName, ' '}; }
    void OnHide() override { tabCalls += {'-', kName, ' '}; }
};

TEST_F(WindowPartsTest, TabsMakeTheirPageOnFirstUse) {
    using First = TabPage<common::UI_ProgressBar, 'a'>;
    using Second = TabPage<common::UI_Slider, 'b'>;
    ui::List& buttons = NewList();
    // The two values are ignored; they just produce two buttons, which Fill names "0" and "1".
    buttons.Fill<common::UI_Button_Tab>(std::vector<int>(2), [](ui::Button&, int) {});
    auto &first = dynamic_cast<ui::Button&>(*buttons.GetChild("0")),
         &second = dynamic_cast<ui::Button&>(*buttons.GetChild("1"));
    auto* room = ui::Make<ui::Component>();
    room->SetSize(800, 300);
    room->SetPosition(900, 0);
    bridge->GetComponent()->AddChild(room);

    tabCalls.clear();
    Tabs tabs(*bridge, *room);
    tabs.Add<First>(first);
    tabs.Add<Second>(second, [](Second&) { tabCalls += "made "; });
    tabs.Select(0);
    // A locked tab refuses the tap entirely: its page is not made, and the selection stays on the
    // first button.
    tabs.isLocked = [](int) { return true; };
    Tap(second);
    EXPECT_FALSE(tabs.Find<Second>());
    EXPECT_TRUE(first.Selected() && !second.Selected());

    tabs.isLocked = nullptr;
    // The first tap makes the second page and then swaps them, the repeated tap does nothing, and
    // the last two swap there and back: "made -a +b", "-b +a", "-a +b". Hiding and showing the
    // window then adds "-b +b" for the selected page alone.
    for (const ui::Button* button : {&second, &second, &first, &second}) Tap(*button);
    EXPECT_EQ(tabs.Find<Second>()->GetComponent()->Size(), room->Size());
    EXPECT_FALSE(tabs.Find<First>()->GetComponent()->Visible());
    bridge->SetVisible(false);
    bridge->SetVisible(true);
    EXPECT_EQ(tabCalls, "+a made -a +b -b +a -a +b -b +b ");
    bridge->Destroy();
}

TEST_F(WindowPartsTest, EscapedMarkupIsShownLiterally) {
    for (const std::string name : {"[color=#ff0000]Red[/color]", "[url=x]tap", "<img src='ui://Common/tick'/>",
                                   "size=900", "[loc]LOC_CONFIRM[/loc]", "[[]", "[/b]", "海军 [=]"}) {
        // The literal brackets around the name check that its own brackets do not combine with
        // neighbouring text. A single run means that nothing in the name was read as markup.
        const auto runs = ui::ReadMarkup("[b][" + Utils::EscapeMarkup(name) + "][/b]", {});
        ASSERT_EQ(runs.size(), 1u) << name;
        EXPECT_EQ(runs[0].text, "[" + name + "]");
    }
}

// True if the call compiles. The assertions below thus check at compile time that a controller
// accepts its own page type and refuses another controller's pages and plain strings.
template <class Page>
constexpr bool kIsPageOfPanel = requires(common::UI_Panel& panel, Page page) { panel.m_c1->SetSelectedPage(page); };
static_assert(kIsPageOfPanel<common::UI_Panel::Page_c1>);
static_assert(!kIsPageOfPanel<common::UI_Panel::Page_c2> && !kIsPageOfPanel<const char*>);

}  // namespace
