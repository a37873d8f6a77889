#include "ui/debug/profiler_debug_gui.h"

#include <gtest/gtest.h>

#include "engine/ui/stage.h"
#include "engine/ui/touches.h"

TEST(ProfilerDebugGUI, ButtonsSwitchTheirObjects) {
    SceneObject& sea = SceneObject::Create("sea");
    auto& overlay = SceneObject::Create("overlay").AddComponent<ProfilerDebugGUI>();
    for (int i = 0; i < 6; ++i)
        overlay.DisplayItems.push_back({.Name = "item" + std::to_string(i), .GameObjectArray = {}});
    overlay.DisplayItems[5].GameObjectArray = {&sea};
    ui::Component& root = ui::Stage::Instance().Root();
    ASSERT_EQ(root.ChildCount(), 0);

    overlay.SetEnabled(true);
    std::string clicked;
    Tracked listener;
    overlay.OnClick.Add(&listener, [&](const std::string& name) { clicked = name; });
    ui::Touches::Instance().Begin(0, {560, 20});  // the first one of the second column
    ui::Touches::Instance().End(0, {560, 20});
    EXPECT_FALSE(sea.IsActive());
    EXPECT_EQ(clicked, "item5");

    overlay.SetEnabled(false);
    EXPECT_EQ(root.ChildCount(), 0);
    DestroySingletons();
}
