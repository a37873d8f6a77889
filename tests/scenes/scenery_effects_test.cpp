// Tests the fog plane, the curve drawer and small components that animate a scene.
#include "engine/folders.h"
#include "engine/keyboard.h"
#include "engine/random.h"
#include "engine/render/loose_meshes.h"
#include "engine/test_folder.h"
#include "scenes/authoring/catmull_rom_drawer.h"
#include "scenes/scenery/animated_mesh.h"
#include "scenes/scenery/environment_manager.h"
#include "scenes/scenery/fog_plane_controller.h"
#include "scenes/scenery/small_effects.h"
#include "scenes/scenery/uv_scroller.h"
#include "scenes/scenery_fixture.h"

namespace {

class SceneryFogPlane : public SceneryTest {
protected:
    // Looks straight down. Half the width of the view equals the height above the fog.
    Camera& camera =
        *Make(
             R"(object "Eye" { position = (0, 110, 0), euler = (90, 0, 0), tag = "MainCamera", Camera { fieldOfView = 90 } })")
             .GetComponent<Camera>();

    // The settings are pasted into the FogPlaneController block, so each test can set fields in
    // the syntax of scene files.
    FogPlaneController& AddFog(const std::string& settings) {
        return *Make(R"(object "Fog" { object "Clouds" { ParticleSystem { startSize = (1, 2) } }
            FogPlaneController { FogPlaneMatrial = "Red.mat", CloudParticleSystem = @Clouds
                                 FogColorGradiantToCameraHeight = [ (0, 0, 0), (1, 1, 1) ], )" +
                     settings + " } }")
                    .GetComponent<FogPlaneController>();
    }
    // Moves the camera, runs a frame and returns the fog mesh of that frame. If no mesh was drawn,
    // at throws and the test fails. Take what you need from the result before the next call, which
    // runs another frame.
    const LooseMesh& DrawnFrom(float height) {
        camera.Owner().SetPosition({0, height, 0});
        Step();
        return LooseMeshes::Instance().OfThisFrame().at(0);
    }
};

TEST_F(SceneryFogPlane, CoversTheViewAtAHeightThatFollowsTheCamera) {
    // A split count of 2 gives 3 by 3 vertices. The mask 40 has bits 3 and 5 set, and the mesh is
    // expected on layer 3, the lowest of them.
    AddFog("FogPlaneSplitCount = 2, FogTideHeight = 1.41421, RendererMask = 40");
    // Heights 10 and 300 give the two ends: fog at 5 with tint 0, and fog at 100 with tint 1.
    // Height 110 lies in the middle, with fog at (5 + 100) / 2 = 52.5.
    for (const auto& [eye, fog, tint] : {std::array{110.0f, 52.5f, 0.5f}, {10, 5, 0}, {300, 100, 1}}) {
        const LooseMesh& drawn = DrawnFrom(eye);
        // From 110, the fog is 57.5 below the eye, which is also half the width of the view. The
        // mesh reaches 1 further, to 58.5.
        const float reach = eye - fog + 1;
        ASSERT_EQ(drawn.mesh->vertices.size(), 9);
        EXPECT_LT(glm::distance(drawn.mesh->vertices[0].position, {-reach, fog, -reach}), 0.1f) << eye;
        // Vertices run along x first and then along z, so index 5 ends the middle row.
        EXPECT_LT(glm::distance(drawn.mesh->vertices[5].position, {reach, fog, 0}), 0.1f) << eye;
        EXPECT_NEAR(drawn.material->GetColor(ShaderPropertyId("_FogColorTint")).g, tint, 0.001);
        EXPECT_EQ(drawn.layer, 3);
    }
    const uint32_t version = DrawnFrom(300).mesh->version;
    // With a camera at rest, the mesh must not be rebuilt, and its version stays the same.
    EXPECT_EQ(DrawnFrom(300).mesh->version, version);
    camera.fieldOfView = 120;
    // A wider field of view needs a larger mesh even though the camera didn't move. The pixel near
    // the corner shows whether the fog still fills the picture.
    EXPECT_EQ(Draw().At(1, 1), kRed);
}

TEST_F(SceneryFogPlane, CloudsAppearOnlyAtCertainCameraHeights) {
    const ParticleSystem& clouds = *AddFog("").CloudParticleSystem;
    // The clouds emit between a lower and an upper camera height. The last entry returns into that
    // band, to check that emission starts again after it was stopped. The size and position below
    // belong to this last height, 65.
    for (const auto& [eye, emits] : {std::pair{30.5f, false}, {50, true}, {99.5f, false}, {65, true}}) {
        DrawnFrom(eye);
        EXPECT_EQ(clouds.emission, emits) << eye;
    }
    EXPECT_FLOAT_EQ(clouds.startSize.most, 70);
    EXPECT_FLOAT_EQ(clouds.Owner().Position().y, 32.5f);
}

TEST_F(SceneryFogPlane, NoSettingDividesByZero) {
    const auto& fog = AddFog("FogPlaneSplitCount = 0, CameraHeightStartEnd = (50, 50), CouldStartEndHeight = (60, 60)");
    // Equal ends would make the range zero wide, so the end is moved up by 0.01.
    EXPECT_FLOAT_EQ(fog.CameraHeightStartEnd.y, 50.01f);
    // With a field of view of 90 degrees, half of it cancels the pitch of 45. Rays along the upper
    // edge would never meet the fog plane.
    camera.Owner().SetEulerAngles({45, 0, 0});  // the upper edge of the view is horizontal
    const Mesh& mesh = *DrawnFrom(60).mesh;
    // A split count of 0 is treated as 1, which leaves the four corners.
    ASSERT_EQ(mesh.vertices.size(), 4);
    for (const MeshVertex& vertex : mesh.vertices) EXPECT_NEAR(vertex.position.y, 100, 1);
    EXPECT_FALSE(fog.CloudParticleSystem->emission);
    // A line along kRight runs parallel to a plane whose normal is kUp. Even without an
    // intersection the result must be finite.
    EXPECT_TRUE(std::isfinite(fog.GetIntersectWithLineAndPlane(kUp, kRight, kUp, Vector3(0)).x));
}

TEST_F(SceneryTest, ACurveIsDrawnThroughItsPoints) {
    MakeCamera();
    auto& drawer = *Make(R"(object "Curve" { CatmullRomDrawer { Resolution = 4, ControlPointsList = [ @A, @B, @C, @D ] }
        object "A" { } object "B" { position = (1, 1, 0) } object "C" { position = (2, 0, 0) } object "D" { position = (3, 1, 0) } })")
                        .GetComponent<CatmullRomDrawer>();
    // A reference to the drawer's own list, so it shows the new lines after each frame.
    const auto& lines = drawer.Lines();
    Step();
    // Three segments of 4 points are 12 points, joined by 11 lines.
    ASSERT_EQ(lines.size(), 11);
    EXPECT_LT(glm::distance(lines.back().to, {3, 1, 0}), 1e-4f);
    drawer.ClosedLoop = drawer.DrawNormal = true;
    Draw();
    // Closing the loop adds a fourth segment: 4 * 4 = 16 lines, as many again for the normals, and
    // two triangles for each line.
    EXPECT_EQ(device->Counters().triangles, 2 * (16 + 16));

    drawer.Resolution = 1;
    drawer.DrawNormal = false;
    Step();
    ASSERT_EQ(lines.size(), 4);
    // The last line starts at D, which is the one that closes the loop.
    EXPECT_EQ(lines.back().from, Vector3(3, 1, 0));
    drawer.DrawSegment = true;
    Step();
    const Color color = lines.at(5).color;
    EXPECT_NEAR(glm::distance(lines[5].from, lines[5].to), 0.3, 0.03);
    Step();
    EXPECT_EQ(lines.at(5).color, color);
    drawer.ClosedLoop = false;
    Step();
    // An open curve with a Resolution of 1 has no lines, and those of the frame before must be
    // gone as well.
    EXPECT_TRUE(lines.empty());
}

TEST_F(SceneryTest, AnAnimatedMeshRunsOnlyWhileVisible) {
    MakeCamera();
    std::string frames;
    for (int i = 0; i < 4; ++i) {
        // Copies of the same box under the names 0 to 3, so that the name of the mesh tells which
        // frame is shown.
        source->files[fmt::format("{}.mesh", i)] = source->files["Box.mesh"];
        frames += fmt::format(R"(object "{0}" {{ MeshRenderer {{ mesh = "{0}.mesh" }} }})", i);
    }
    SceneObject& gull =
        Make(R"(object "Gull" { MeshRenderer { }, object "Frames" { active = false, )" + frames +
             " } AnimatedMesh { meshContainerFBX = @Frames, playSpeed = 10.1, randomStartFrame = false } }");
    auto& book = *gull.GetComponent<AnimatedMesh>();
    // Draws a picture before it reads each name, because the animation advances only while it is
    // drawn. Each picture moves it on by about one frame.
    const auto shown = [&](int count) {
        std::string names;
        for (int i = 0; i < count; ++i) Draw(), names += gull.GetComponent<MeshRenderer>()->mesh->name;
        return names;
    };
    EXPECT_EQ(shown(7), "0123012");
    book.pingPong = true;
    book.currentFrame = 2.5f;
    // From 2.5 the animation first runs backwards, then turns at 0 and at 3. Each end is shown
    // twice while it turns.
    EXPECT_EQ(shown(7), "1001233");
    book.pingPong = book.loop = false;
    book.Play();
    // Without a loop, it holds the last frame and stops playing.
    EXPECT_EQ(shown(5), "12333");
    EXPECT_FALSE(book.isPlaying);
    gull.SetPosition({0, 0, -50});
    // This picture lets the animation notice that it is out of view. Play then starts again at
    // frame 0, and the pictures that follow must not advance it.
    Draw();
    book.Play();
    EXPECT_EQ(shown(3), "000");
}

TEST_F(SceneryTest, ATextureScrollsOnItsOwnMaterial) {
    MakeCamera();
    const auto add = [&](const std::string& settings) {
        return Make(
                   R"(object "Fall" { MeshRenderer { mesh = "Box.mesh", materials = [ "Red.mat", "Green.mat" ] }, UVScroller2 { )" +
                   settings + " } }")
            .GetComponent<MeshRenderer>();
    };
    const auto offset = [](const std::shared_ptr<Material>& material) {
        return material->GetTextureScaleOffset(ShaderPropertyId("_MainTex")).w;
    };
    // The first scrolls in each frame, the second at intervals and only while it is seen.
    MeshRenderer *always = add("IsInvokeUpdate = false, targetMaterialSlot = 1"), *timed = add("UpdateInterval = 0.25");
    Step(0.1, 25);
    // 25 frames of 0.1 seconds are 2.5 seconds, so the texture moves by 0.1 per second.
    EXPECT_NEAR(offset(always->materials[1]), 0.25, 1e-4);
    // Both objects use Green.mat in slot 1. The second one's is still at 0, so the first scrolls a
    // material of its own.
    EXPECT_EQ(offset(timed->materials[1]), 0);
    EXPECT_EQ(offset(timed->materials[0]), 0);
    for (int i = 0; i < 5; ++i) Draw();
    // Two updates have been made, of 0.05 each.
    EXPECT_NEAR(offset(timed->materials[0]), 0.1, 1e-4);  // immediately and three frames later
    timed->SetEnabled(false);
    Step(0.1, 10);
    EXPECT_NEAR(offset(timed->materials[0]), 0.1, 1e-4);
}

TEST_F(SceneryTest, ARowOfSceneryFillsItsBoxAndRepeats) {
    auto& row =
        *Make(
             R"(object "Row" { object "Piece" { active = false, EnvironmentObject { }, BoxCollider { center = (15, 0, 0), size = (30, 2, 2) } }
        EnvironmentManager { recycleBounds = { center = (50, 0, 0), extents = (50, 1, 1) }, spawningObjects = [ @Piece ], moveSpeed = 80, spawnOnAwake = true } })")
             .GetComponent<EnvironmentManager>();
    const auto places = [&] {
        std::vector<long> all;
        for (EnvironmentObject* piece : row.objects) all.push_back(std::lrint(piece->Owner().Position().x));
        return all;
    };
    // The bounds span 0 to 100 and a piece is 30 long. The pieces at 0 to 90 cover it up to 120,
    // and one more follows.
    EXPECT_EQ(places(), (std::vector<long>{0, 30, 60, 90, 120}));
    Step(0.1, 4);
    // At a speed of 80 the row moves 32 to the left in 0.4 seconds. The first piece then ends at
    // -32 + 30 = -2, outside the bounds, and is placed behind the last one at 88 + 30 = 118.
    EXPECT_EQ(places(), (std::vector<long>{-2, 28, 58, 88, 118}));

    // Changes the piece that new ones are copied from. With a width of 0 each piece would start
    // where the last did, so spawning has to stop by itself.
    row.spawningObjects[0]->TempBoxCollider().size.x = 0;  // would never fill the row
    row.SpawnObjects();
    Step();
    // The inactive Piece is itself a child of the row, so a count of 2 leaves room for a single
    // spawned one.
    EXPECT_EQ(row.Owner().ChildCount(), 2);
}

TEST_F(SceneryTest, GullsAndSailsDoNotUseTheGamesRandomNumbers) {
    const Random::State before = Random::Instance().state;
    MakeCamera().SetPosition({16, 6, -50});
    const SceneObject& life =
        Make(R"(object "Life" { from = "Assets/InnerResources/Prefab/Scenery/RoadsLife.prefab" })");
    auto& sails = *life.FindChild("Sails")->GetComponent<EnvironmentManager>();
    sails.spawningObjects.push_back(sails.spawningObjects.at(0));  // so that there is more than one to choose from
    sails.SpawnObjects();
    const AnimatedMesh& gull = *life.GetComponentsInChildren<AnimatedMesh>(Inactive::Skip).at(0);
    const float speed = gull.currentSpeed;
    for (int i = 0; i < 8; ++i) Draw();
    // A changed speed shows that the gull did choose at random. Without this, the comparison of
    // the states would prove nothing.
    EXPECT_NE(gull.currentSpeed, speed);
    EXPECT_TRUE(Random::Instance().state == before);
}

TEST_F(SceneryTest, ASlidersValueReachesItsMaterialInEachFrame) {
    // A slider without a renderer, and one whose renderer has no material, must get through the
    // frames below as well.
    Make(R"(object "Bare" { SetMaterialSlider { } })");
    Make(R"(object "Blank" { MeshRenderer { }, SetMaterialSlider { } })");
    // The slider stands before the renderer, so it can't count on finding one while the object is
    // being built.
    const SceneObject& gauge =
        Make(R"(object "Gauge" { SetMaterialSlider { m_slider = 0.25 }, MeshRenderer { materials = [ "Red.mat" ] } })");
    const auto slider = [&] {
        Step();
        return gauge.GetComponent<MeshRenderer>()->SharedMaterial()->GetFloat(ShaderPropertyId("_Slider"));
    };
    // Compared exactly, because 0.25 and 0.75 have exact binary forms and are passed on unchanged.
    EXPECT_EQ(slider(), 0.25f);
    gauge.GetComponent<SetMaterialSlider>()->m_slider = 0.75f;
    EXPECT_EQ(slider(), 0.75f);
}

TEST_F(SceneryTest, TheWindIsSetOnce) {
    const SceneObject& wind = Make(R"(object "Wind" { GlobalWind { WindDirection = (3, 4) } })");
    Step();
    // The direction is scaled to length 1: (3, 4) has length 5, which gives (0.6, 0.8).
    EXPECT_LT(glm::distance(GlobalShaderValues::Instance().GetVector(ShaderPropertyId("_GlobalWindDirXZ")),
                            {0.6f, 0.8f, 0, 0}),
              1e-6f);
    // The component removes itself once the value is set, so changing its fields later has no
    // effect.
    EXPECT_TRUE(wind.Components().empty());
}

TEST_F(SceneryTest, F9SavesAScreenshot) {
    const TestFolder folder;
    const auto shots = Folders::Instance().writable / "ScreenShot";
    Folders::Instance().readOnly = Folders::Instance().writable / "content";
    Make(R"(object "Eye" { position = (0, 0, -10), Camera { clear = SolidColor }, CaptureCameraToPng { } })");
    Make(R"(object "Box" { MeshRenderer { mesh = "Box.mesh", materials = [ "Red.mat" ] } })");
    Draw();
    // The first picture is drawn without the key, so the folder can only come from the key press
    // below.
    EXPECT_FALSE(std::filesystem::exists(shots));
    Keyboard::Instance().Press(Key::F9);
    // The frame after the key press draws as usual, and the picture it saves must show the same
    // red box.
    EXPECT_EQ(DrawnAt(0), kRed);
    EXPECT_EQ(Image::FromFile(std::filesystem::directory_iterator(shots)->path())->At(32, 32), kRed);
}

}  // namespace
