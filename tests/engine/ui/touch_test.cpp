// Tests which objects receive touches, and how these become clicks, long presses and drags.
#include "engine/fingers.h"
#include "engine/screen.h"
#include "engine/ui/button.h"
#include "engine/ui/controller.h"
#include "engine/ui/drag_drop.h"
#include "engine/ui/graph.h"
#include "engine/ui/long_press.h"
#include "engine/ui/pinch.h"
#include "engine/ui/swipe.h"
#include "engine/ui/tap_rest.h"
#include "engine/ui/ui_test.h"

class TouchTest : public UiTest {
protected:
    // The Check button has a page for each mixture of selected and disabled. In Tabs, each radio
    // button is tied to one page of the controller, so selecting either must update the other.
    TouchTest() {
        AddPackage(R"(
            <component name='Slot' size='100,100'><graph name='icon' color='#ffffff' xy='10,10' size='30,30'/></component>
            <component name='Check' size='100,100' kind='button' mode='check'>
                <controller name='button' pages='up down disabled both'/>
            </component>
            <component name='Tabs' size='200,100'>
                <controller name='tab' pages='1 2'/>
                <use name='one' type='Check' radio='tab:1'/> <use name='two' type='Check' xy='100,0' radio='tab:2'/>
            </component>)");
    }

    ui::TapRest& rest = ui::TapRest::Instance();
    std::string heard;
    // Appends the word to heard whenever the event is raised, so one string shows which listeners
    // were called and in what order. Only the pointer is kept, so the word must outlive the
    // listener, as a literal does.
    void Hear(ui::TouchEvent& event, const char* word) {
        event.Add(&stage, [this, word] { heard += word; });
    }
};

TEST_F(TouchTest, TouchesBubbleUpToTheStageUnlessStopped) {
    auto* slot = Show("Slot");
    Hear(slot->GetChild("icon")->onClick, "icon ");
    slot->onClick.Add(&stage, [&](ui::EventContext& context) {
        // The sender is the object whose listener is running, while the initiator remains the
        // innermost object that was touched.
        EXPECT_EQ(context.sender, slot);
        EXPECT_EQ(context.initiator, slot->GetChild("icon"));
        heard += "slot ";
    });
    Hear(touches.onClick, "stage ");
    Tap({20, 20});
    EXPECT_EQ(heard, "icon slot stage ");

    heard.clear();
    // Stopping only keeps the touch from the objects further up: the slot's earlier listener still
    // writes its word, and the stage no longer does.
    slot->onClick.Add(slot, [](ui::EventContext& context) { context.StopPropagation(); });
    Tap({20, 20});
    EXPECT_EQ(heard, "icon slot ");
    heard.clear();
    Tap({1000, 900});  // no object here
    EXPECT_EQ(heard, "stage ");
}

TEST_F(TouchTest, ListenersAddedDuringAnEventDoNotReceiveIt) {
    auto* slot = Show("Slot");
    const auto openTip = [&] {
        heard += "open ";
        // The same tap still has to reach the stage after this listener is added. If it were
        // called then, a tip would close with the very tap that opened it.
        touches.onClick.Add(&stage, [this] { heard += "close "; });
    };
    slot->GetChild("icon")->onClick.Add(&stage, openTip);
    Hear(slot->onClick, "slot ");
    Tap({20, 20});
    EXPECT_EQ(heard, "open slot ");
    Tap({1000, 900});
    EXPECT_EQ(heard, "open slot close ");
}

TEST_F(TouchTest, ClickNeedsBeginAndEndOnTheSameObject) {
    auto* a = Show("Slot");
    auto* b = Show("Slot", 300, 0);
    Hear(a->onClick, "a");
    Hear(b->onClick, "b");
    // The touch begins on one slot and ends on the other, so neither may take it as a click.
    Drag({50, 50}, {350, 50});
    EXPECT_EQ(heard, "");
    a->SetTouchable(false);
    Tap({50, 50});
    EXPECT_EQ(heard, "");
}

// Adds a plain button, C, and one that needs rest, P, at x = 200. Each writes the first letter of
// its name when clicked, so the number of letters tells how many taps were accepted.
class TouchRestTest : public TouchTest {
protected:
    TouchRestTest() {
        AddPackage(R"(
            <component name='Claim' size='100,100' kind='button'/>
            <component name='Price' size='100,100' kind='button' needs-rest='yes'/>
            <component name='Show' size='100,100'/>
            <component name='Question' size='400,400' needs-rest='yes'><use name='close' type='Claim' xy='300,300'/></component>)");
        claim = Show("Claim");
        price = Show("Price", 200);
        for (ui::Object* button : {claim, price})
            button->onClick.Add(&stage, [this, button] { heard += button->Name()[0]; });
    }

    // Returns the clicks raised by this number of taps at this interval.
    std::string HeardOf(int taps, double pace, const ui::Object* where) {
        heard.clear();
        for (; taps > 0; --taps) {
            Tap(where);
            Step(static_cast<float>(pace) / 10, 10);
        }
        return heard;
    }

    ui::Object *claim, *price;
};

TEST_F(TouchRestTest, RapidTapsOnAPriceCountOnce) {
    // The close button does not ask for rest itself, but it lies in a component that does, and the
    // rule must hold for it as well.
    auto* close = Show("Question", 500)->GetChild("close");
    close->onClick.Add(&stage, [this] { heard += "Q"; });
    for (const double pace : {0.1, 0.3, 0.6}) {
        EXPECT_EQ(HeardOf(4, pace, claim), "CCCC");
        EXPECT_EQ(HeardOf(4, pace, price), "P") << pace;
        EXPECT_EQ(HeardOf(4, pace, close), "Q") << pace;
        // One more second without a touch lets the buttons rest before the next interval is tried.
        Step(0.1f, 10);
    }
    EXPECT_EQ(HeardOf(3, 1, price), "PPP");

    heard.clear();
    // The price reaches from 200 to 300, so 170 misses it. The taps are 0.4 seconds apart, and the
    // one beside the button must not make the next one on it count.
    for (const float x : {205, 295, 205, 170, 260}) {  // a thumb wanders, also over the edge
        Tap({x, 50});
        Step(0.04f, 10);
    }
    EXPECT_EQ(heard, "P");
    Step(0.1f, 10);

    touches.Begin(0, {250, 50});
    // The touch ends without a click, but it still counts as a touch of the price, so the quick
    // taps after it are ignored too.
    touches.Reset();  // a window opens under the finger
    touches.End(0, {250, 50});
    EXPECT_EQ(HeardOf(2, 0.3, price), "");
    Step(0.1f, 10);

    touches.Begin(0, {250, 50});
    // Starts the rest anew while the finger is down. Of the two taps that follow, the one right
    // after it is ignored and the one a second later counts.
    rest.LetRest(*price);  // another offer replaces the one being tapped
    touches.End(0, {250, 50});
    EXPECT_EQ(HeardOf(1, 1, price) + HeardOf(1, 1, price), "P");
}

TEST_F(TouchRestTest, APriceThatAppearsUnderTheFingerIgnoresTapsUntilThePlayerHasSeenIt) {
    auto* show = Show("Show", 200);
    // Describes a player who taps something that covers the price and goes on tapping the price
    // once it is uncovered. The first interval separates the taps on the cover, the second those
    // on the price.
    struct Case {
        int tapsOnShow;
        double pace, paceOnPrice;
        std::string heard;  // of six taps on the price, the first of them 0.5 seconds after it has appeared
        bool isShowAPrice = false;
    };
    // With one tap on the cover and a second between the taps on the price, the first comes at 0.5
    // seconds and is ignored, and the other five count. At intervals of 0.3 seconds the price
    // never gets its rest, so none of the six counts.
    for (const Case& player :
         {Case{1, 0.1, 1, "PPPPP"}, Case{1, 0.1, 0.5, "P"}, Case{1, 0.1, 0.3, ""}, Case{4, 1.8, 1, "PPPPP"},
          Case{4, 0.8, 1, "PPPPP", true}, Case{4, 0.9, 1, "PPPP"}, Case{4, 0.3, 1, "PPPP"}, Case{4, 0.3, 0.6, ""}}) {
        show->needsRest = player.isShowAPrice;
        show->SetVisible(true);
        // The result is not needed here, as these taps only set the player's rhythm before the
        // cover goes away.
        HeardOf(player.tapsOnShow, player.pace, show);
        show->SetVisible(false);
        Step(0.1f, 5);
        EXPECT_EQ(HeardOf(6, player.paceOnPrice, price), player.heard)
            << player.tapsOnShow << " taps, " << player.pace << " s apart, then " << player.paceOnPrice;
        // Five seconds separate the cases, so that the rhythm of one player does not affect the
        // next.
        Step(0.1f, 50);
    }

    show->SetVisible(true);
    Tap({205, 50});
    show->SetVisible(false);
    Step(0.1f, 9);
    heard.clear();
    // The two taps are 90 units apart but both lie on the price, so the distance does not make the
    // second one intended.
    Tap({295, 50});
    EXPECT_EQ(heard, "") << "the same button";
    Step(0.1f, 10);

    show->SetVisible(true);
    Tap(show);
    Step(0.1f, 10);
    // The cover is closed without a tap, so the tap on the price, 0.1 seconds after it appears,
    // cannot be a leftover of an earlier one and counts at once.
    rest.LiftFinger();  // the player closes it with a key
    show->SetVisible(false);
    Step(0.1f);
    EXPECT_EQ(HeardOf(1, 1, price), "P");

    show->SetVisible(true);
    Tap(show);
    // After 5.5 seconds without a touch, the earlier tap no longer makes the price wait.
    Step(0.1f, 55);  // the player only watches
    show->SetVisible(false);
    Step(0.1f);
    EXPECT_EQ(HeardOf(1, 1, price), "P");
}

TEST_F(TouchRestTest, ADoubleTapDoesNotReachAButtonThatItUncovers) {
    auto* box = Show("Claim");  // covers the other button
    box->onClick.Add(&stage, [=] { box->SetVisible(false); });
    // Gives the clicks on the plain button after one tap has closed the box above it. HeardOf
    // waits one interval after that tap, so the first tap on the button comes just that much
    // later.
    const auto heardBelowBox = [&](int taps, double pace) {
        Step(0.1f, 20);
        box->SetVisible(true);
        HeardOf(1, pace, box);
        return HeardOf(taps, pace, claim);
    };
    EXPECT_EQ(heardBelowBox(1, 0.3), "");
    // The taps come 0.3, 0.6, 0.9, 1.2 and 1.5 seconds after the box has closed, and only the last
    // two count. At intervals of 0.5 seconds even the first one counts.
    EXPECT_EQ(heardBelowBox(5, 0.3), "CC") << "once the player has seen it";
    EXPECT_EQ(heardBelowBox(3, 0.5), "CCC") << "these are intended";

    Step(0.1f, 20);
    auto* tip = Show("Show");  // closes as soon as it is touched
    // Here the cover is gone before the finger is lifted, so neither the end of this touch nor the
    // quick second tap may click the button below.
    tip->onTouchBegin.Add(&stage, [=] { tip->SetVisible(false); });
    HeardOf(1, 0.3, tip);
    EXPECT_EQ(HeardOf(1, 0.3, claim), "");
    Step(0.1f, 20);

    Tap(claim);
    // The box comes and goes without being tapped, so it must not hold up a player who is already
    // tapping the button.
    box->SetVisible(true);  // a temporary notification
    Step(0.1f, 2);
    box->SetVisible(false);
    Step(0.1f);
    EXPECT_EQ(HeardOf(3, 0.3, claim), "CCC");

    auto* busy = Show("Show");
    // The last tap on the cover is followed by half a second, the same interval that counts as
    // intended above, so all three quick taps after it are heard.
    HeardOf(3, 0.5, busy);
    busy->SetVisible(false);
    EXPECT_EQ(HeardOf(3, 0.3, claim), "CCC");
}

TEST_F(TouchTest, AWindowMayBeDestroyedByItsOwnClick) {
    auto* slot = Show("Slot");
    // Disposes of the slot while its click is still on the way up. The slot's own listener must
    // then be skipped, but the stage still hears the click, and the frames afterwards must run
    // without the window.
    slot->GetChild("icon")->onClick.Add(&stage, [=] { slot->Dispose(); });
    Hear(slot->onClick, "dead");
    Hear(touches.onClick, "stage");
    Tap({20, 20});
    EXPECT_EQ(heard, "stage");
    Step(0.1f, 3);
}

TEST_F(TouchTest, AButtonReportsItsChangeBeforeItsClick) {
    auto* check = Show<ui::Button>("Check");
    check->onChanged.Add(&stage, [&] { heard += check->Selected() ? "selected " : "deselected "; });
    Hear(check->onClick, "click ");
    Tap(check);
    // A click fired by code switches the button just as a tap does, unlike SetSelected.
    check->FireClick();
    check->SetSelected(true);  // raises no event
    EXPECT_EQ(heard, "selected click deselected click ");
    EXPECT_EQ(check->GetController("button")->SelectedPage(), "down");
    check->SetGrayed(true);
    // The button is selected and grayed at once, which has a page of its own.
    EXPECT_EQ(check->GetController("button")->SelectedPage(), "both");
    Tap(check);  // still takes touches
    EXPECT_FALSE(check->Selected());
}

TEST_F(TouchTest, AButtonIsReleasedEvenIfAChildStopsTheTouch) {
    auto* check = Show<ui::Button>("Check");
    auto* inner = ui::Make<ui::Graph>();
    inner->SetSize(50, 50);
    inner->onTouchEnd.Add(&stage, [](ui::EventContext& context) { context.StopPropagation(); });
    check->AddChild(inner);
    touches.Begin(0, {20, 20});
    EXPECT_EQ(check->GetController("button")->SelectedPage(), "down");
    // A check button would be selected by the finished tap and stay on the page down. As a common
    // button it has to return to up, which shows the release.
    check->kind = ui::ButtonKind::Common;
    touches.End(0, {20, 20});
    EXPECT_EQ(check->GetController("button")->SelectedPage(), "up");
}

TEST_F(TouchTest, RadioButtonsAndTheirPageSelectEachOther) {
    auto* tabs = Show("Tabs");
    auto* one = Child<ui::Button>(tabs, "one");
    auto* two = Child<ui::Button>(tabs, "two");
    // The controller starts on its first page, which selects the button tied to it.
    EXPECT_TRUE(one->Selected());
    one->onChanged.Add(&stage, [&] { heard += one->Selected() ? "+1 " : "-1 "; });
    two->onChanged.Add(&stage, [&] { heard += two->Selected() ? "+2 " : "-2 "; });
    Tap(two);
    // The old button is deselected before the new one is selected, so listeners never find both
    // selected.
    EXPECT_EQ(heard, "-1 +2 ");
    EXPECT_EQ(tabs->GetController("tab")->SelectedPage(), "2");
    Tap(two);  // stays selected
    EXPECT_EQ(heard, "-1 +2 ");
    tabs->GetController("tab")->SetSelectedIndex(0);
    EXPECT_TRUE(one->Selected() && !two->Selected());
}

TEST_F(TouchTest, ALongPressReplacesTheClick) {
    auto* slot = Show<ui::Button>("Check");
    ui::LongPress hold(*slot);
    hold.trigger = 0.5f;
    hold.interval = 0.1f;
    hold.onAction.Add(&stage, [&] { heard += "."; });
    hold.onEnd.Add(&stage, [&] { heard += "end "; });
    Hear(slot->onClick, "click ");
    touches.Begin(0, {50, 50});
    Step(0.1f, 8);
    touches.End(0, {50, 50});
    // Six frames of 0.1 seconds give one action, as the second part shows, and each further frame
    // adds one. Eight frames therefore give three, and no click follows.
    EXPECT_EQ(heard, "...end ");

    heard.clear();
    touches.Begin(0, {50, 50});
    Step(0.1f, 6);
    // Ends the press at once and releases the button. The later frames and the lifted finger add
    // neither an action nor a click.
    touches.Reset();  // as when a window locks touches
    EXPECT_EQ(slot->GetController("button")->SelectedPage(), "up");
    Step(0.1f, 5);
    touches.End(0, {50, 50});
    EXPECT_EQ(heard, ".end ");
}

TEST_F(TouchTest, AShortTapInALongFrameIsNoLongPress) {
    auto* slot = Show<ui::Button>("Check");
    ui::LongPress hold(*slot);
    hold.trigger = 0.5f;
    hold.onAction.Add(&stage, [&] { heard += "held "; });
    Hear(slot->onClick, "click ");
    Fingers::Instance().OnFingerTap.Add(&stage, [&] { heard += "tap "; });
    // Fingers count y from the bottom of the screen and the stage from the top, so this is the
    // point 50 below the upper edge.
    const Vector2 place{50, Screen::Instance().height - 50.0f};
    Fingers::Instance().Down(0, place);
    // The frame is longer than the trigger, but its time must not count for a touch that began
    // just before it. In the second part another frame follows, and that one does count.
    Step(1);  // time from before the touch
    Fingers::Instance().Up(0, place);
    Step(1);
    EXPECT_EQ(std::exchange(heard, ""), "click tap ");
    Fingers::Instance().Down(0, place);
    Step(1, 2);
    Fingers::Instance().Up(0, place);
    EXPECT_EQ(heard, "held ");
}

TEST_F(TouchTest, AListenerCanPreventADrag) {
    auto* slot = Show("Slot");
    slot->SetDraggable(true);
    Hear(slot->onClick, "click");
    Drag({50, 50}, {250, 150});
    // The tolerance allows for the distance that the finger covers before the drag begins.
    EXPECT_NEAR(slot->X(), 200, 25);
    const Vector2 place = slot->Position();
    slot->onDragStart.Add(&stage, [](ui::EventContext& context) { context.PreventDefault(); });
    Drag(place + Vector2{50, 50}, place + Vector2{50, 350});
    // With the default prevented the slot stays where the first drag left it, and neither of the
    // two drags may end as a click.
    EXPECT_EQ(slot->Position(), place);
    EXPECT_EQ(heard, "");
}

TEST_F(TouchTest, ADragPassesThroughAnObjectThatOnlyTakesTaps) {
    auto* slot = Show("Slot");
    // Lies on top of the other slot at the same place, so without the flag below it would take the
    // drag as well.
    auto* note = Show("Slot");
    slot->SetDraggable(true);
    note->takesOnlyTaps = true;
    Hear(slot->onClick, "slot ");
    Hear(note->onClick, "note ");
    Tap({50, 50});
    EXPECT_EQ(heard, "note ");
    Drag({50, 50}, {250, 50});
    EXPECT_NEAR(slot->X(), 200, 25);
    EXPECT_EQ(note->X(), 0);
    EXPECT_EQ(heard, "note ");
}

TEST_F(TouchTest, DropIsHeardOnceByTheNearestListener) {
    auto* from = Show("Slot");
    auto* to = Show("Slot", 500, 0);
    from->SetDraggable(true);
    from->onDragStart.Add(&stage, [](ui::EventContext& context) {
        // The slot itself must stay in place, as DragDrop carries a separate object for this touch
        // together with the data for the receiver.
        context.PreventDefault();
        ui::DragDrop::Instance().Start("ui://Test/Slot", std::string("ship 7"), context.touchId);
    });
    to->onDrop.Add(&stage, [&](ui::EventContext& context) { heard += std::any_cast<std::string>(context.data); });
    Hear(stage.Root().onDrop, "root");
    touches.Begin(0, {50, 50});
    touches.Move(0, {300, 50});
    ASSERT_TRUE(ui::DragDrop::Instance().IsDragging());
    EXPECT_NE(ui::DragDrop::Instance().Carried()->Content(), nullptr);
    // The point lies on the icon inside the second slot. The icon has no listener, so the slot
    // around it hears the drop, and the root further up must not hear it again.
    touches.Move(0, {520, 20});
    touches.End(0, {520, 20});
    EXPECT_EQ(heard, "ship 7");
    EXPECT_FALSE(ui::DragDrop::Instance().IsDragging());

    touches.Begin(0, {50, 50});
    touches.Move(0, {300, 50});
    // A cancelled touch ends the carrying without a drop, so nothing is added to what was heard.
    touches.Reset();
    EXPECT_FALSE(ui::DragDrop::Instance().IsDragging());
    EXPECT_EQ(heard, "ship 7");
}

TEST_F(TouchTest, SwipeWithOneFingerPinchWithTwo) {
    auto* slot = Show("Slot");
    // Makes the slot large enough for all the touches, and shows that the swipe is measured on the
    // stage and not in the slot's own, five times larger units.
    slot->SetScale(5);
    ui::Swipe swipe(*slot);
    ui::Pinch pinch(*slot);
    Vector2 way{0, 0};
    float spread = 0;
    Hear(slot->onClick, "click");
    swipe.onMove.Add(&stage, [&] { way += swipe.Delta(); });
    swipe.onEnd.Add(&stage, [&] { heard += "swiped "; });
    pinch.onMove.Add(&stage, [&] { spread += pinch.delta; });
    pinch.onEnd.Add(&stage, [&] { heard += "pinched "; });
    Drag({100, 100}, {200, 150});
    EXPECT_EQ(way, Vector2(100, 50));
    EXPECT_EQ(spread, 0);

    // The distance grows from 100 to 200 and then to 250. Measured against the 100 at the start,
    // the moves add 1 and 0.5, which gives 1.5.
    touches.Begin(1, {100, 100});
    touches.Begin(2, {200, 100});
    touches.Move(2, {300, 100});
    touches.Move(1, {50, 100});
    touches.End(2, {300, 100});
    touches.End(1, {50, 100});
    EXPECT_NEAR(spread, 1.5f, 0.001f);
    EXPECT_EQ(heard, "swiped pinched swiped ");
}
