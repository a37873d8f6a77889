#include "ui/framework/world_to_ui.h"

#include <gtest/gtest.h>

#include "engine/render/camera.h"
#include "engine/screen.h"
#include "engine/ui/controller.h"
#include "engine/ui/stage.h"
#include "ui/framework/play_animation.h"

namespace {

TEST(WorldToUI, PlacesAboveTheMiddleAreAboveItOnTheScreen) {
    Screen::Instance().width = 960;
    Screen::Instance().height = 540;
    ui::Stage::Instance().SetScreenSize(960, 540);
    auto* panel = ui::Make<ui::Component>();
    panel->SetPosition(60, 40);
    ui::Stage::Instance().Root().AddChild(panel);
    SceneObject& eye = SceneObject::Create("camera");
    eye.tag = "MainCamera";
    eye.AddComponent<Camera>();

    const auto middle = Utils::WorldToUIPosition(*panel, {0, 0, 10});
    EXPECT_NEAR(middle.position.x, 900, 0.01);
    EXPECT_NEAR(middle.position.y, 500, 0.01);
    EXPECT_FALSE(middle.isOffScreen);
    EXPECT_LT(Utils::WorldToUIPosition(*panel, {0, 1, 10}).position.y, 500);
    for (const Vector3 hidden : {Vector3(0, 0, -10), Vector3(-100, 0, 10), Vector3(0, 100, 10)})
        EXPECT_TRUE(Utils::WorldToUIPosition(*panel, hidden).isOffScreen);
    DestroySingletons();
}

TEST(PlayAnimation, CallsBackOnceWithOrWithoutATransition) {
    auto* window = ui::Make<ui::Component>();
    auto* button = ui::Make<ui::Component>();
    ui::Stage::Instance().Root().AddChild(window);
    window->AddChild(button);
    ui::Transition* show = window->AddTransition("show");
    ui::Transition* below = button->AddTransition("show");
    for (ui::Transition* each : {show, below}) each->AddStep({.target = button, .time = 0.5f});
    int calls = 0;
    const Callback<void()> count = Unguarded([&] { ++calls; });

    Utils::PlayAnimations(*window, "show", count);
    EXPECT_TRUE(show->IsPlaying() && below->IsPlaying());
    EXPECT_EQ(calls, 0);
    show->Advance(1);
    EXPECT_EQ(calls, 1);

    EXPECT_EQ(Utils::PlayAnimation(*window, "hide", 1, count), nullptr);
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(Utils::PlayAnimation(window, 0, count), show);
    EXPECT_EQ(Utils::StopAnimation(window, "show"), show);
    EXPECT_EQ(calls, 2);
    DestroySingletons();
}

}  // namespace
