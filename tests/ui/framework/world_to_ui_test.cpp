/*
 * Checks how points in the scene become positions inside a panel, and how far a label must move to
 * clear a panel. The conversion needs a screen size, a stage and a camera tagged MainCamera, so
 * the first test sets these up beforehand. The second works on plain rectangles.
 */
#include "ui/framework/world_to_ui.h"

#include <gtest/gtest.h>

#include "engine/render/camera.h"
#include "engine/screen.h"
#include "engine/ui/controller.h"
#include "engine/ui/stage.h"

namespace {

TEST(WorldToUI, ConvertsPlacesInTheSceneToTheScreen) {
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
    // The middle of the screen is (960, 540) on the stage, twice its pixel position, and the
    // panel's own offset of (60, 40) is subtracted.
    EXPECT_NEAR(middle.position.x, 900, 0.01);
    EXPECT_NEAR(middle.position.y, 500, 0.01);
    EXPECT_FALSE(middle.isOffScreen);
    // Height grows upwards in the scene but downwards in the UI.
    EXPECT_LT(Utils::WorldToUIPosition(*panel, {0, 1, 10}).position.y, 500);
    for (const Vector3 hidden : {Vector3(0, 0, -10), Vector3(-100, 0, 10), Vector3(0, 100, 10)})
        EXPECT_TRUE(Utils::WorldToUIPosition(*panel, hidden).isOffScreen);
    DestroySingletons();
}

TEST(WorldToUI, ALabelIsMovedOffAPanelThatItOverlaps) {
    const Rect panel{100, 0, 200, 50};
    const std::tuple<float, float, float> cases[] = {{150, 30, 20}, {150, 60, 0}, {20, 30, 0}, {30, 30, 0},
                                                     {45, 30, 10},  {400, 30, 0}};  // x, y, and the expected shift
    // The panel spans x 100 to 300 and y 0 to 50. A label at (150, 30) must go down by 50 - 30 =
    // 20. At x = 30 its right edge just touches the panel at 100, which is no overlap; at x = 45
    // it reaches in by 15 and moves by just 10.
    for (const auto& [x, y, way] : cases) {
        EXPECT_EQ(Utils::WayBelow(panel, {x, y, 70, 20}), way) << x;
        // Mirrors the label about the panel's middle, y = 25: a label 20 high at y has its mirror
        // image at 50 - 20 - y. The shift upwards must then equal the one downwards.
        EXPECT_EQ(Utils::WayAbove(panel, {x, 30 - y, 70, 20}), way) << x;
    }
}

}  // namespace
