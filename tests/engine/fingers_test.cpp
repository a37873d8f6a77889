/*
 * Feeds finger events into the Fingers singleton and checks which notices come out. Down, Up and
 * Move only supply input; notices are collected while Frame steps. A second test checks that a
 * filter leaves out fingers that began on a UI element.
 */
#include "engine/fingers.h"

#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/screen.h"
#include "engine/ui/graph.h"
#include "engine/ui/stage.h"

namespace {

struct FingerNotices : testing::Test {
    FingerNotices() {
        Screen::Instance().width = 960, Screen::Instance().height = 540;
        ui::Stage::Instance().SetScreenSize(960, 540);
    }
    ~FingerNotices() override { DestroySingletons(); }

    // Destroyed after the destructor body, so it outlives the singletons that hold its callbacks.
    Tracked listener;
};

TEST_F(FingerNotices, TellTapsFromSwipesAndFromSlowDrags) {
    Fingers& fingers = Fingers::Instance();
    std::string heard;
    fingers.OnFingerMove.Add(&listener, [&] { heard += "."; });
    fingers.OnFingerTap.Add(&listener, [&] { heard += "tap"; });
    fingers.OnFingerSwipe.Add(&listener, [&] { heard += "swipe"; });
    // Each case is distance, frames of 0.1 seconds and expected notices: 60 pixels in 0.2 seconds
    // are a swipe, but in 0.5 seconds a drag.
    const std::tuple<float, int, std::string> cases[] = {
        {5, 1, ".tap"}, {60, 2, "..swipe"}, {30, 1, "."}, {60, 5, "....."}, {0, 5, "....."}};
    for (const auto& [way, frames, expected] : cases) {
        fingers.Down(1, {100, 100});
        for (int i = 0; i < frames; ++i) Frame::Instance().Step(0.1);
        fingers.Up(1, {100 + way, 100});
        Frame::Instance().Step(0.1);
        EXPECT_EQ(std::exchange(heard, ""), expected);
    }
}

TEST_F(FingerNotices, TheFilterIgnoresFingersThatStartedOnTheUi) {
    auto* button = ui::Make<ui::Graph>();
    button->SetShape(ui::Shape::Rect, {1, 1, 1, 1});
    button->SetSize({200, 200});
    ui::Stage::Instance().Root().AddChild(button);
    Fingers& fingers = Fingers::Instance();
    FingerFilter filter;
    // Finger positions count y from the bottom: 530 of 540 lies 10 below the top, on the button.
    fingers.Down(1, {10, 530});
    fingers.Down(2, {500, 100});
    fingers.Move(1, {500, 300});
    fingers.Move(2, {10, 530});
    // Only finger 2 counts, though it ends on the button. It moved by (-490, 430), and the result
    // is twice that.
    EXPECT_EQ(Fingers::ScaledDelta(filter.Passed()), Vector2(-980, 860));
    // Drops the fingers now down; finger 3 comes later and passes.
    filter.DropAll();
    fingers.Down(3, {600, 100});
    ASSERT_EQ(filter.Passed().size(), 1u);
    EXPECT_EQ(filter.Passed()[0].id, 3);
}

}  // namespace
