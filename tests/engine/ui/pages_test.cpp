// Tests controllers, their pages, and transitions.
#include "engine/ui/animations.h"
#include "engine/ui/controller.h"
#include "engine/ui/text.h"
#include "engine/ui/transition.h"
#include "engine/ui/ui_test.h"

class PagesTest : public UiTest {
protected:
    // Page names and indices differ here: page "2" of c1 has index 1. The badge shows only while
    // c1 is on page 2 or 3 and c2 is on page on. Turning c2 off also selects index 7 in the
    // controller inside the other badge.
    PagesTest() {
        AddPackage(R"(
            <component name='Badge' size='50,50'><controller name='c1' count='23'/></component>
            <component name='Card' size='200,100'>
                <controller name='c1' pages='1 2 3'/> <controller name='c2' pages='on off'/>
                <text name='label' text='base' xy='5,5'><on c1='2' text='two' color='#ff0000' xy='50,5'/></text>
                <use name='badge' type='Badge' show='c1:2 3;c2:on'/>
                <use name='other' type='Badge'><on c2='off' c1='7'/></use>
                <transition name='Tips' delay='0.5'>
                    <fade of='label' at='0.2' time='0.4' from='0' to='1' ease='linear'/>
                    <move of='badge' time='1' from='0,300' to='0,0' ease='linear'/>
                    <hook name='half' at='0.5'/> <page c2='off' at='1'/>
                </transition>
            </component>)");
        card = Show("Card");
    }
    ui::Component* card;
};

TEST_F(PagesTest, APageIsAppliedBeforeListenersAreCalled) {
    ui::Controller& pages = *card->GetController("c1");
    auto* label = Child<ui::Text>(card, "label");
    pages.onChanged.Add(&stage, [&] { EXPECT_EQ(label->GetText(), "two"); });
    pages.SetSelectedPage("2");  // selects the second page
    EXPECT_EQ(pages.SelectedIndex(), 1);
    EXPECT_EQ(label->GetColor(), (Color{1, 0, 0, 1}));
    EXPECT_EQ(label->X(), 50);
    label->SetText("changed by code");
    // The listener expects the text "two", which no longer holds for the selections that follow,
    // so it has to go first.
    pages.onChanged.Clear();
    pages.SetSelectedIndex(0);
    EXPECT_EQ(label->GetText(), "base");
    pages.SetSelectedIndex(1);
    EXPECT_EQ(label->GetText(), "changed by code");  // kept for this page
    pages.SetSelectedIndex(99);                      // no rule applies to it
    EXPECT_EQ(label->GetText(), "base");
    EXPECT_EQ(pages.SelectedPage(), "");
}

TEST_F(PagesTest, AnObjectIsShownOnlyIfAllControllersAgree) {
    ui::Object* badge = card->GetChild("badge");
    EXPECT_FALSE(badge->IsActiveInHierarchy());
    // Index 2 is page 3, one of the two pages the badge asks for, and c2 is still on its first
    // page, on.
    card->GetController("c1")->SetSelectedIndex(2);
    EXPECT_TRUE(badge->IsActiveInHierarchy());
    card->GetController("c2")->SetSelectedPage("off");
    EXPECT_FALSE(badge->IsActiveInHierarchy());
    EXPECT_TRUE(badge->Visible());  // the object's own flag is unchanged
    EXPECT_EQ(Child<ui::Component>(card, "other")->GetController("c1")->SelectedIndex(), 7);
}

TEST_F(PagesTest, ListenerMaySelectYetAnotherPage) {
    ui::Controller& pages = *card->GetController("c1");
    std::string heard;
    int depth = 0;
    pages.onChanged.Add(&stage, [&] {
        // Fails if the selection made inside the listener calls it again before the first call has
        // returned. The second change must wait its turn, which gives the pages in order: "2",
        // then "3".
        EXPECT_EQ(++depth, 1);
        heard += pages.SelectedPage();
        if (pages.SelectedIndex() == 1) pages.SetSelectedIndex(2);
        --depth;
    });
    pages.SetSelectedIndex(1);
    EXPECT_EQ(heard, "23");
    pages.SetSelectedIndexSilently(0);
    EXPECT_EQ(heard, "23");
}

// After the delay of 0.5 seconds the transition lasts one second: the badge moves all the time,
// the label fades from 0.2 to 0.6, the hook comes at 0.5 and the page changes at the end.
TEST_F(PagesTest, ATransitionStartsAtItsFirstFrameAndEndsOnce) {
    ui::Transition& tips = *card->GetTransition("Tips");
    ui::Object* label = card->GetChild("label");
    std::string heard;
    tips.SetHook("half", Unguarded([&] { heard += "half "; }));
    tips.Play(Unguarded([&] { heard += "end "; }));
    EXPECT_EQ(label->Alpha(), 0);  // its fade begins later, but it is already hidden
    EXPECT_EQ(card->GetChild("badge")->Shift(), Vector2(0, 300));
    Step(0.25f, 2);  // the authored delay
    EXPECT_EQ(label->Alpha(), 0);
    // Now 0.4 seconds into the transition, the fade is half done: (0.4 - 0.2) / 0.4 = 0.5.
    Step(0.2f, 2);
    EXPECT_NEAR(label->Alpha(), 0.5f, 0.01f);
    Step(0.3f, 5);
    EXPECT_EQ(heard, "half end ");
    EXPECT_EQ(card->GetController("c2")->SelectedPage(), "off");
    EXPECT_EQ(card->GetChild("badge")->Shift(), Vector2(0, 0));
    EXPECT_EQ(ui::Animations::Instance().AnyPlaying(), false);
}

TEST_F(PagesTest, StoppedTransitionsEndSilently) {
    ui::Transition& tips = *card->GetTransition("Tips");
    ui::Object* label = card->GetChild("label");
    bool ended = false;
    // The arguments ask for one round and a delay of 0, which replaces the authored half second.
    tips.Play(1, 0, Unguarded([&] { ended = true; }));
    tips.Stop();
    EXPECT_EQ(label->Alpha(), 0);  // reset to the start
    tips.Play(1, 0, Unguarded([&] { ended = true; }));
    // At 0.3 seconds the fade has reached a quarter, yet Stop must leave the label at the fade's
    // end value of 1 and not halfway.
    Step(0.3f);
    tips.Stop();
    EXPECT_EQ(label->Alpha(), 1);
    // Three more seconds, far longer than the transition, show that the callback does not come
    // late either.
    Step(0.3f, 10);
    EXPECT_FALSE(ended);
}

TEST_F(PagesTest, TransitionsLoopReverseAndPause) {
    ui::Transition& tips = *card->GetTransition("Tips");
    int halves = 0;
    tips.SetHook("half", Unguarded([&] { ++halves; }));
    // One frame of 0.3 seconds counts as 3 seconds, so three rounds of one second pass and the
    // hook must be called in each of them.
    tips.timeScale = 10;
    tips.Play(ui::Transition::kForever, 0);
    Step(0.3f);  // three rounds in one frame
    EXPECT_EQ(halves, 3);
    tips.Stop();
    tips.timeScale = 1;

    // Played backwards, the badge starts at its final place and ends at the first one, 300 lower.
    tips.PlayReversed();
    EXPECT_EQ(card->GetChild("badge")->Shift(), Vector2(0, 0));
    ui::Animations::Instance().SetPaused(true);
    Step(0.3f);
    EXPECT_EQ(card->GetChild("badge")->Shift(), Vector2(0, 0));
    // Stays set for the rest of the test, as the animations remain paused. The last part therefore
    // depends on the game's time scale alone.
    tips.ignoresPause = true;
    Step(0.25f, 4);
    EXPECT_EQ(card->GetChild("badge")->Shift(), Vector2(0, 300));

    Clock::Instance().timeScale = 0;  // pauses the game
    tips.Play(1, 0);
    Step(0.25f, 4);
    EXPECT_FALSE(tips.IsPlaying());
    // Without this flag the transition ended although game time stood still. With it, the same
    // second of frames makes no progress.
    tips.followsGameTime = true;
    tips.Play(1, 0);
    Step(0.25f, 4);
    EXPECT_TRUE(tips.IsPlaying());
}
