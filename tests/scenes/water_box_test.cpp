/*
 * Checks the waves, the look, the reflections and the calculated surface of a WaterBox. AddWater
 * writes the two assets as text into the fixture's source and then makes an object that refers to
 * them, so a test states only the settings it cares about. Tests that look at pixels also need a
 * camera, from LookDown or MakeCamera. They stop the clock before they compare pictures, because
 * moving waves would change them. The clock, the graphics card and the quality level are shared
 * with the water, so changing them between two pictures is how a test compares two ways of
 * drawing.
 */
#include "scenes/scenery/water_box.h"

#include "engine/draw/graphics_card.h"
#include "engine/random.h"
#include "engine/render/loose_meshes.h"
#include "framework/quality/quality_setting_interface.h"
#include "scenes/scenery_fixture.h"

namespace {

class Water : public SceneryTest {
protected:
    // Both texts are inserted into the body of their asset, surface behind the two colour ramps,
    // and must be valid there. The files have to exist before Make, which builds the object that
    // names them.
    WaterBox& AddWater(const std::string& surface, const std::string& settings = "") {
        source->files["Surface.asset"] =
            "WaterBoxSurfaceData { _scatterRamp = [ (0, 0.4, 0.6) ], _absorptionRamp = [ (0, 0, 0) ], " + surface +
            " }";
        source->files["Settings.asset"] = "WaterBoxSettingsData { " + settings + " }";
        return *Make(
                    R"(object "Sea" { position = (0, 0.25, 0), WaterBox { settingsData = "Settings.asset", surfaceData = "Surface.asset" } })")
                    .GetComponent<WaterBox>();
    }
    // The camera is turned by 90 degrees around x and looks straight down from a height of 9. Its
    // place at 13 and -13 also serves the test of the steps in which the water follows.
    void LookDown() {
        Make(R"(object "Eye" { position = (13, 9, -13), euler = (90, 0, 0), Camera { clear = SolidColor } })");
        Make(R"(object "Sun" { euler = (40, 30, 0), Light { } })");
    }
};

TEST_F(Water, RandomWavesDoNotUseTheGamesRandomNumbers) {
    const Random::State before = Random::Instance().state;
    const std::vector<Wave> waves = AddWater("")._waves;
    EXPECT_TRUE(Random::Instance().state == before);
    ASSERT_EQ(waves.size(), 6);
    for (int i = 0; i < 6; ++i) {
        // The factor f grows from 0.5 for the first wave to 1.33 for the last. For i = 3 it is 1,
        // so the amplitude must lie between 1.2 and 1.8 and the wavelength between 3 and 7.
        const float f = 0.5f + static_cast<float>(i) / 6;
        EXPECT_NEAR(waves[i].amplitude / f, 1.5, 0.3);
        EXPECT_NEAR(waves[i].wavelength / f, 5, 2);
        EXPECT_NEAR(waves[i].direction, 45, 90);
    }
    // The wide range above would also accept six equal directions, so two of them are compared.
    EXPECT_NE(waves[0].direction, waves[1].direction);
}

TEST_F(Water, RefusesAnEleventhWaveAndReflectionProbes) {
    // The error has to be announced before the call that reports it. The surplus wave is dropped,
    // and the water is still drawn with the other ten.
    ExpectError("more than 10 waves");
    WaterBox& water = AddWater("_basicWaveSettings = { numWaves = 11 }");
    EXPECT_EQ(water._waves.size(), 10);
    LookDown();
    EXPECT_GT(DrawnAt(0).b, 60);
    water.Owner().DestroyNow();
    Step();
    // The second AddWater uses the same file names, so the assets loaded under them are forgotten
    // first.
    Assets::Instance().Forget();
    ExpectError("cannot mirror by a probe");
    AddWater("", "refType = 1");
    // Water with this kind of reflection is not drawn at all, which leaves the background black.
    EXPECT_EQ(DrawnAt(0), kBlack);
}

TEST_F(Water, LooksTheSameOnACardWithoutComputeShaders) {
    LookDown();
    WaterBox& water = AddWater(
        "_customWaves = true, _waves = [ { amplitude = 0.4, direction = 30, wavelength = 5 }, "
        "{ amplitude = 0.6, wavelength = 3, origin = (11, -12), omnidirectional = 1 } ]");
    Step(0.3, 4);  // until the depth map is drawn
    // Both pictures must show the waves at the same moment, or the comparison of pixels below
    // would fail.
    Clock::Instance().timeScale = 0;
    const auto withBuffer = Draw().Pixels();
    // Without a clear difference between dark and bright pixels the picture would show no waves,
    // and two equal pictures would prove nothing.
    const auto [darkest, brightest] = std::ranges::minmax(withBuffer, {}, &Pixel::b);
    EXPECT_GT(darkest.b, 60);
    EXPECT_GT(brightest.b, darkest.b + 30);

    GraphicsCard::Instance().hasComputeShaders = false;
    // Enabling the water again lets it set itself up for the changed card. The black picture in
    // between shows that the blue comes from the water alone.
    water.SetEnabled(false);
    EXPECT_EQ(DrawnAt(0), kBlack);
    water.SetEnabled(true);
    EXPECT_FALSE(GlobalShaderValues::Instance().keywords.contains("USE_STRUCTURED_BUFFER"));
    const auto withArray = Draw().Pixels();
    for (size_t i = 0; i < withArray.size(); ++i) ASSERT_NEAR(withArray[i].b, withBuffer[i].b, 2) << i;
}

TEST_F(Water, ReflectsShipsIfTheQualityLevelAllowsIt) {
    const auto allowReflections = [](bool isAllowed) {
        const auto tier = std::make_shared<QualitySettingConfig>();
        // The level announced below is Low both times, so the new permission travels only in the
        // configuration, which must be set before the announcement.
        tier->EffectQualityConfig->EnableReflection = isAllowed;
        QualitySettingInterface::SetCurrentQualityConfig(tier);
        QualitySettingInterface::OnQualityChanged(QualityTypeEnum::Low);
    };
    MakeCamera().SetPosition({0, 2, -10});
    Make(
        R"(object "Ship" { position = (0, 2, 0), scale = (4, 4, 4), MeshRenderer { mesh = "Box.mesh", materials = [ "Red.mat" ] } })");
    allowReflections(false);
    // Without waves the surface is flat, so the mirrored ship stays at the same pixel.
    AddWater("_basicWaveSettings = { numWaves = 0 }",
             "planarSettings = { m_ReflectLayers = 1, m_ResolutionMultiplier = Full }");
    Clock::Instance().timeScale = 0;
    const auto redBelowTheShip = [&] { return int{Draw().At(32, 58).r}; };
    const int plain = redBelowTheShip();
    // The counters are read after a picture has been drawn. A higher number later means additional
    // draw calls for the mirror image, and the same number at the end means that these are gone
    // again.
    const auto drawCalls = device->Counters().drawCalls;
    allowReflections(true);
    EXPECT_GT(redBelowTheShip(), plain + 30);
    EXPECT_GT(device->Counters().drawCalls, drawCalls);
    allowReflections(false);
    EXPECT_EQ(redBelowTheShip(), plain);
    EXPECT_EQ(device->Counters().drawCalls, drawCalls);
}

TEST_F(Water, FollowsTheCameraInSteps) {
    LookDown();
    AddWater("", "refType = Cubemap");
    Step();
    SceneRenderer renderer(*device);
    renderer.Draw(*Camera::All().at(0));
    // The fourth column of the matrix holds the position. The camera is at x = 13 and z = -13, but
    // the mesh lies at 12.5 and -12.5, so it does not follow the camera exactly.
    EXPECT_EQ(LooseMeshes::Instance().OfThisFrame().at(0).place[3], Vector4(12.5, 0, -12.5, 1));
}

TEST_F(Water, CalculatesThePositionOfItsSurface) {
    AddWater("_customWaves = true, _waves = [ { amplitude = 0.5, direction = 90, wavelength = 8 } ]");
    auto& jobs = WBGerstnerWavesJobs::Instance();
    Clock::Instance().timeScale = 0;
    // The value 7 marks results that were not written, which the check of the refused call relies
    // on.
    std::vector<Vector3> points(100), moved(100, Vector3(7)), normals(100);
    for (int i = 0; i < 100; ++i) points[i].x = 2.0f * static_cast<float>(i);  // a quarter of a wavelength apart
    // The same points are given in three successive frames before anything is read. The clock
    // stands still, so the expected values stay the same meanwhile.
    for (int call = 0; call < 3; ++call, Step()) jobs.UpdateSamplePoints(points, 1);

    jobs.UpdateSamplePoints(std::vector<Vector3>(3996), 2);  // would exceed the limit
    jobs.GetData(2, moved);
    EXPECT_EQ(moved[0], Vector3(7));
    jobs.GetData(1, moved, normals);
    // Point 96 lies at x = 192, which is 24 whole wavelengths of 8 from point 0, so both have the
    // same phase. As both expect the same small vector, the results are offsets and not positions.
    // The next point is a crest at +0.5, and the one two further on is a trough at -0.5.
    for (const int i : {0, 96}) {
        EXPECT_LT(glm::distance(moved[i], {1.0186f, 0, 0}), 0.002f);
        EXPECT_LT(glm::distance(normals[i], {-0.3655f, 0.9308f, 0}), 0.002f);
        EXPECT_LT(glm::distance(moved[i + 1], {0, 0.5f, 0}), 0.002f);
        EXPECT_LT(glm::distance(moved[i + 3], {0, -0.5f, 0}), 0.002f);
    }
}

}  // namespace
