/*
 * Checks that the callback of an animation runs once, whether or not the transition exists, and
 * not when the animation is stopped.
 */
#include "spare/tools/play_animation.h"

#include <gtest/gtest.h>

#include "engine/ui/controller.h"
#include "engine/ui/stage.h"

TEST(PlayAnimation, CallsBackOnceWithOrWithoutATransition) {
    auto* window = ui::Make<ui::Component>();
    auto* button = ui::Make<ui::Component>();
    ui::Stage::Instance().Root().AddChild(window);
    window->AddChild(button);
    ui::Transition* show = window->AddTransition("show");
    ui::Transition* below = button->AddTransition("show");
    // Both transitions have the same name, one in the window and one in its child, and
    // PlayAnimations must start both.
    for (ui::Transition* each : {show, below}) each->AddStep({.target = button, .time = 0.5f});
    int calls = 0;
    const Callback<void()> count = Unguarded([&] { ++calls; });

    Utils::PlayAnimations(*window, "show", count);
    EXPECT_TRUE(show->IsPlaying() && below->IsPlaying());
    EXPECT_EQ(calls, 0);
    show->Advance(1);
    EXPECT_EQ(calls, 1);

    // There is no such transition, so nothing plays and the callback runs at once. Otherwise a
    // caller that waits for it would hang.
    EXPECT_EQ(Utils::PlayAnimation(*window, "hide", 1, count), nullptr);
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(Utils::PlayAnimation(window, 0, count), show);
    EXPECT_EQ(Utils::StopAnimation(window, "show"), show);
    EXPECT_EQ(calls, 2);
    DestroySingletons();
}
