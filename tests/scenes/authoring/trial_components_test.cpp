#include "scenes/authoring/trial_components.h"

#include "engine/motion/skinned_mesh.h"
#include "engine/ui/stage.h"
#include "game_fixture.h"

namespace {

using TrialComponentsTest = GameTest;

TEST_F(TrialComponentsTest, SlidersOfTrialScenesChangeTheirMaterial) {
    EnterGame("admiral");
    Board();
    SceneObject& trial = SceneObject::Create("Trial");
    trial.AddComponent<transparency>();
    const ui::Component& root = ui::Stage::Instance().Root();
    const auto& panel = dynamic_cast<ui::Component&>(*root.Children().back());
    auto* density = dynamic_cast<ui::Slider*>(&*panel.Children()[1]);
    auto* darkness = dynamic_cast<ui::Slider*>(&*panel.Children()[3]);

    Renderer& figure = trial.AddComponent<SkinnedMeshRenderer>();
    auto& melt = trial.AddComponent<MeltEffectTest>();
    melt.character = &trial;
    melt.meltSlider = darkness;
    melt.highlightEdegeLengthSlider = melt.highlightPowerLengthSlider = density;
    Step();
    Tap(*darkness);
    EXPECT_NEAR(transparency::darkness, 0.2, 0.03);
    EXPECT_EQ(figure.OwnMaterial().GetFloat(ShaderPropertyId("ClipRange")), transparency::darkness);
    EXPECT_FALSE(figure.OwnMaterial().Has(ShaderPropertyId("EdegeLength")));
}

}  // namespace
