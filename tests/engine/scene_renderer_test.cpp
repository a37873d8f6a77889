/*
 * Renders small scenes and checks single pixels, draw call counts and visibility notices. Most
 * tests make a camera and objects from texts, call Draw and look at a few places in the image;
 * then they change one setting or value and draw again, so the difference shows the effect of that
 * change. Pixel rows count from the top, and (32, 32) is the centre, where a box at the origin
 * appears. Counters and images belong to the latest frame, so they have to be read before the next
 * Draw.
 */
#include "engine/render/scene_renderer.h"

#include "base/log_watch.h"
#include "engine/draw/frame_timing.h"
#include "engine/draw/graphics_card.h"
#include "engine/drawn_scene.h"
#include "engine/render/effect_volume.h"
#include "engine/render/light.h"
#include "engine/render/loose_meshes.h"
#include "engine/render/renderer.h"
#include "engine/scene/scene_loop.h"

namespace {

// Notices of appearing minus those of disappearing, which is the number of watchers now in view.
// It is global and therefore set back by the fixture for each test.
int visibleNotices;

struct Watcher : Component {
    void OnBecameVisible() override { ++visibleNotices; }
    void OnBecameInvisible() override { --visibleNotices; }
};

struct SceneRendererTest : DrawnScene {
    SceneRendererTest() {
        visibleNotices = 0;
        TextTypes::Instance().AddComponent<Watcher>("Watcher");
        source->files["Glass.mat"] = R"(Material { shader = "Unlit/Transparent", _BaseColor = (0, 1, 0, 0.5) })";
    }
};

constexpr const char* kCamera = R"(object "Camera" { position = (0, 0, -5) Camera { clear = SolidColor } })";

TEST_F(SceneRendererTest, LightAndShadowFallFromTheSun) {
    Make(
        R"(object "Camera" { position = (0, 20, 0), euler = (90, 0, 0) Camera { clear = SolidColor, fieldOfView = 50 } })");
    Make(R"(object "Ground" { scale = (20, 1, 20) MeshRenderer { mesh = "Box.mesh" } })");
    Make(R"(object "Tower" { position = (0, 4, 0) MeshRenderer { mesh = "Box.mesh" } })");
    SceneObject& sun = Make(R"(object "Sun" { euler = (45, 90, 0) Light { } })");  // shines down and along x
    const auto brightness = [&](int x) { return static_cast<int>(Draw().At(x, kSize / 2).r); };
    // Seen from 20 above with a 50 degree view, 32 pixels cover about 9.3 units, so 13 pixels are
    // about 3.8. The sun at 45 degrees throws the shadow of the tower, 4 up, about as far. The
    // opposite point has the same distance from the centre and serves as the lit comparison.
    const int inShadow = kSize / 2 + 13, opposite = kSize / 2 - 13;
    const int inLight = brightness(opposite);
    EXPECT_GT(inLight, 150);
    EXPECT_LT(brightness(inShadow), inLight - 40);
    // The number of cascades may change the sharpness of the shadow, but neither its place nor the
    // light beside it.
    for (const int cascades : {2, 3, 4}) {
        RenderSettings::Instance().quality.shadowCascades = cascades;
        EXPECT_LT(brightness(inShadow), inLight - 40) << cascades;
        EXPECT_NEAR(brightness(opposite), inLight, 3) << cascades;
    }
    sun.GetComponent<Light>()->shadowStrength = 0;
    EXPECT_NEAR(brightness(inShadow), brightness(opposite), 3);
    // Without the sun even the place that was lit gets darker, so the brightness did not come from
    // ambient light alone.
    sun.SetActive(false);
    EXPECT_LT(brightness(opposite), inLight - 40);
}

TEST_F(SceneRendererTest, DrawsMaterialsCamerasAndLayersInTheirOrder) {
    Make(kCamera);
    SceneObject& box =
        Make(R"(object "Box" { layer = 3 MeshRenderer { mesh = "Box.mesh", materials = [ "Red.mat" ] } Watcher { } })");
    EXPECT_EQ(Draw().At(32, 32), kRed);
    EXPECT_EQ(Draw().At(5, 5), kBlack);
    // Two frames have been drawn, but becoming visible is reported once.
    EXPECT_EQ(visibleNotices, 1);

    // An additional material is drawn over the mesh.
    auto& meshRenderer = *box.GetComponent<MeshRenderer>();
    meshRenderer.materials.push_back(Assets::Instance().Load<Material>("Glass.mat"));
    // Green with alpha 0.5 over red gives 127.5, rounded to 128.
    EXPECT_NEAR(Draw().At(32, 32).g, 128, 1);
    meshRenderer.materials.pop_back();

    // The renderer's own values override those of the shared material, which does not change.
    meshRenderer.properties.Set("_BaseColor", Color{0, 0, 1, 1});
    EXPECT_EQ(Draw().At(32, 32), Pixel(0, 0, 255));
    // Cleared first, because these values would also hide the colour set in the renderer's own
    // material below.
    meshRenderer.properties.Clear();
    meshRenderer.OwnMaterial().Set("_BaseColor", Color{0, 1, 0, 1});
    EXPECT_EQ(Draw().At(32, 32), Pixel(0, 255, 0));
    EXPECT_EQ(Assets::Instance().Load<Material>("Red.mat")->GetColor(ShaderPropertyId("_BaseColor")),
              (Color{1, 0, 0, 1}));

    // A later camera that draws over the same image and ignores layer 3.
    SceneObject& second = Make(R"(object "Second" { position = (0, 0, -5)
        Camera { clear = SolidColor, background = (1, 1, 0), depth = 1, layerMask = 4294967287, viewport = (0.5, 0, 0.5, 1) } })");
    // The mask 4294967287 is 2^32 - 1 - 8: all layers but number 3, so the box is missing. The
    // viewport is the right half, so x = 40 shows the yellow background and x = 30 still the first
    // camera's image.
    EXPECT_EQ(Draw().At(40, 32), Pixel(255, 255, 0));
    EXPECT_EQ(Draw().At(30, 32), Pixel(0, 255, 0));
    second.SetActive(false);

    // Behind the camera, which stands at z = -5 and looks along z.
    box.SetPosition({0, 0, -20});
    Draw();
    EXPECT_EQ(visibleNotices, 0);
}

TEST_F(SceneRendererTest, EqualObjectsShareADrawCallAndHiddenOnesAreSkipped) {
    // Keeps draw calls for shadows out of the counters.
    RenderSettings::Instance().quality.castShadows = false;
    Make(kCamera);
    // Boxes with an even number stand at x = 500, out of view. The other 25 have equal mesh and
    // material and go into one call, with 12 triangles each.
    for (int i = 0; i < 50; ++i)
        Make(R"(object "Box" { MeshRenderer { mesh = "Box.mesh" } })").SetPosition({i % 2 ? 0 : 500, 0, i});
    Draw();
    EXPECT_EQ(device->Counters().drawCalls, 1);
    EXPECT_EQ(device->Counters().triangles, 25 * 12);
}

TEST_F(SceneRendererTest, CopiesOfAMaterialShareADrawCallUntilOneChanges) {
    Make(kCamera);
    Material* last = nullptr;
    for (const float x : {-1.5f, 0.0f, 1.5f}) {
        SceneObject& box = Make(R"(object "Box" { MeshRenderer { mesh = "Box.mesh", materials = [ "Red.mat" ] } })");
        box.SetPosition({x, 0, 0});
        // Each box gets its own copy of the material. As long as the values are equal, the copies
        // must not split the draw call.
        last = &box.GetComponent<MeshRenderer>()->OwnMaterial();
    }
    EXPECT_EQ(Draw().At(49, 32), kRed);
    EXPECT_EQ(device->Counters().drawCalls, 1);
    last->Set("_BaseColor", Color{0, 1, 0, 1});
    EXPECT_EQ(Draw().At(49, 32), Pixel(0, 255, 0));
    EXPECT_EQ(Draw().At(32, 32), kRed);
    // The two boxes that are still red share one call, and the green one needs its own.
    EXPECT_EQ(device->Counters().drawCalls, 2);
}

TEST_F(SceneRendererTest, EffectsWithOneMaterialShareADrawCallUnlessAnotherLiesBetweenThem) {
    source->files["Smoke.mat"] = R"(Material { shader = "Unlit/Transparent", _BaseColor = (1, 0, 0, 1) })";
    Make(kCamera).tag = "MainCamera";
    const auto line = [&](const char* material, const Vector3& place) -> SceneObject& {
        // Doubled braces are how fmt::format writes a single one; only the pair in quotes takes
        // the material.
        SceneObject& object = Make(fmt::format(R"(object "Line" {{ LineRenderer {{ materials = [ "{}" ]
            worldSpace = false, points = [ (-0.5, 0, 0) (0.5, 0, 0) ] }} }})",
                                               material));
        object.SetPosition(place);
        return object;
    };
    line("Smoke.mat", {0, 0, 0});
    SceneObject& glass = line("Glass.mat", {2, 0, 1});
    line("Smoke.mat", {0, 0, 3});
    line("Smoke.mat", {-2, 0, 1});
    Frame::Instance().Step(0.02);
    EXPECT_EQ(Draw().At(32, 32), kRed);
    EXPECT_EQ(Draw().At(13, 32), kRed);
    // Effects are drawn from back to front. The glass line is in the middle of the order by depth,
    // but it covers none of the others on the screen, so the three smoke lines can still be
    // joined.
    EXPECT_EQ(device->Counters().drawCalls, 2);

    // Now the glass lies in front of the smoke at z = 3 and behind that at z = 0. Joining them
    // would blend in the wrong order, so smoke, glass and smoke take three calls.
    glass.SetPosition({0, 0, 2});
    Frame::Instance().Step(0.02);
    EXPECT_EQ(Draw().At(32, 32), kRed);
    EXPECT_EQ(device->Counters().drawCalls, 3);
}

TEST_F(SceneRendererTest, ACameraDrawsAPictureThatTheUiShows) {
    Camera& camera = *Make(kCamera).GetComponent<Camera>();
    camera.target = Image::RenderTarget(16, 16);
    Make(R"(object "Box" { position = (0, 1.2, 0) MeshRenderer { mesh = "Box.mesh", materials = [ "Red.mat" ] } })");
    DrawList list;
    list.AddImage(camera.target, {0, 0, kSize, kSize});
    device->BeginFrame({0, 0, 1, 1});
    // The renderer fills the camera's target first, because the list drawn next shows that image.
    renderer->Draw();
    device->Draw(list);
    // The box is above the centre, so it appears in row 18 of 64, which is row 4 of the 16 in the
    // target. Row 46 is its mirror image and would be red if the picture were upside down.
    EXPECT_EQ(device->ReadFrame()->At(32, 18), kRed);
    EXPECT_EQ(device->ReadFrame()->At(32, 46), kBlack);
    EXPECT_EQ(device->Read(camera.target)->At(8, 4), kRed);
}

// Includes an unknown shader.
TEST_F(SceneRendererTest, DrawsTheSeaUnderTheSky) {
    ExpectError("unknown shader Nonsense");
    source->files["Sea.mesh"] = R"(Mesh "Sea" { sea { radius = 2000 } })";
    source->files["Sea.mat"] = R"(Material { shader = "Custom/OceanWater", keywords = [ "_WATER_WAVE_ON" ] })";
    source->files["Odd.mat"] = R"(Material { shader = "Nonsense", keywords = [ "_PAINT_ON", "_DISSOLVE_ON" ] })";
    Make(R"(object "Camera" { position = (0, 6, 0) Camera { } })");
    Make(R"(object "Sun" { euler = (50, 30, 0) Light { } })");
    Make(R"(object "Sea" { MeshRenderer { mesh = "Sea.mesh", materials = [ "Sea.mat" ] } })");
    Make(R"(object "Box" { position = (2, 6, 5) MeshRenderer { mesh = "Box.mesh", materials = [ "Odd.mat" ] } })");
    const Image& frame = Draw();
    // Column 10 avoids the box, which stands to the right. Row 4 is above the horizon and row 58
    // below it.
    const Pixel sky = frame.At(10, 4), sea = frame.At(10, 58);
    EXPECT_GT(sky.b, sky.r);
    EXPECT_GT(sky.r, sea.r + 30);
    EXPECT_GT(sea.b, sea.r);
}

constexpr const char* kRedBox = R"(object "Box" { MeshRenderer { mesh = "Box.mesh", materials = [ "Red.mat" ] } })";

TEST_F(SceneRendererTest, EveryResolutionIsDrawnAndOldBuffersAreFreed) {
    Make(kCamera);
    Make(kRedBox);
    // A high request that must still give an image, whatever number of samples the card supports.
    RenderSettings::Instance().quality.samples = 64;
    // Ten scales from 1 down to 0.55. Each needs buffers of a new size, so without freeing the old
    // ones the count would grow with every step.
    for (int step = 20; step > 10; --step) {
        RenderSettings::Instance().bufferScale = Vector2(static_cast<float>(step) / 20);
        EXPECT_EQ(Draw().At(32, 32), kRed);
        EXPECT_LE(renderer->KeptTargets(), 2u);
    }
}

TEST_F(SceneRendererTest, GlowAndVignetteNeedPostProcessing) {
    source->files["Hot.mat"] = R"(Material { shader = "Effect", _Intensity = 6 })";
    Camera& camera =
        *Make(
             R"(object "Camera" { position = (0, 0, -5) Camera { clear = SolidColor, background = (0.4, 0.4, 0.4) } })")
             .GetComponent<Camera>();
    auto& box = *Make(R"(object "Box" { MeshRenderer { mesh = "Box.mesh", materials = [ "Hot.mat" ] } })")
                     .GetComponent<MeshRenderer>();
    auto& volume = *Make(R"(object "Effects" { EffectVolume { } })").GetComponent<EffectVolume>();
    // Ten pixels right of the centre is background just outside the box, where light can only come
    // from glow.
    const auto beside = [&] { return static_cast<int>(Draw().At(42, 32).r); };
    const auto corner = [&] { return static_cast<int>(Draw().At(0, 0).r); };
    // The background 0.4 * 255 is 102. The effect volume already exists, but has no influence
    // while the camera's post-processing is off.
    EXPECT_EQ(beside(), 102);
    camera.postProcessing = true;
    EXPECT_GT(beside(), 120);
    box.OwnMaterial().Set("_Intensity", 1.0f);  // white is not bright enough
    EXPECT_NEAR(beside(), 102, 2);
    // The factor applies to linear light, not to the stored value: 0.4 is about 0.133 linear,
    // times 0.65 gives 0.086, which is stored as about 83. Multiplying 102 directly would give 66.
    EXPECT_NEAR(corner(), 84, 3);  // 0.65 of the light

    // A camera that does not clear draws over the finished image.
    Make(R"(object "Over" { position = (0, 90, 0) Camera { clear = DepthOnly, depth = 1 } })");
    EXPECT_NEAR(corner(), 84, 3);
    volume.vignette.active = false;
    EXPECT_NEAR(corner(), 102, 2);
}

TEST_F(SceneRendererTest, ALooseMeshIsDrawnInOneFrameByOneCamera) {
    Camera& camera = *Make(kCamera).GetComponent<Camera>();
    // Stands at the same place as the first, so it would show the box if the mesh were not tied to
    // one camera.
    Camera& other = *Make(kCamera).GetComponent<Camera>();
    other.target = Image::RenderTarget(16, 16);
    LooseMeshes::Instance().Draw({.mesh = Assets::Instance().Load<Mesh>("Box.mesh"),
                                  .material = Assets::Instance().Load<Material>("Red.mat"),
                                  .camera = &camera});
    EXPECT_EQ(Draw().At(32, 32), kRed);
    EXPECT_EQ(device->Read(other.target)->At(8, 8), kBlack);
    // The next frame forgets the loose mesh; code that wants to keep it in view has to submit it
    // again in each frame.
    Frame::Instance().Step(0.02);
    EXPECT_EQ(Draw().At(32, 32), kBlack);
}

TEST_F(SceneRendererTest, CopiedBlurredAndDepthOnlyImages) {
    const auto dot = std::make_shared<Image>(16, 16, kBlack);
    // Away from the middle row, so that a copy turned upside down would be noticed.
    dot->At(8, 4) = kRed;
    const auto sharp = Image::RenderTarget(16, 16), soft = Image::RenderTarget(16, 16);
    Material blur;
    blur.shader = "Hidden/Gaussian Blur Filter";
    renderer->Passes().Copy(dot, sharp);
    EXPECT_EQ(device->Read(sharp)->At(8, 4), kRed);
    // Pass 1 blurs along the rows and pass 2 along the columns: the red dot spreads to its right
    // neighbour in one and to the one below in the other, not to both.
    for (const int pass : {1, 2}) {
        renderer->Passes().Copy(sharp, soft, blur, pass);
        EXPECT_NEAR(device->Read(soft)->At(9, 4).r, pass == 1 ? 50 : 0, 2);
        EXPECT_NEAR(device->Read(soft)->At(8, 5).r, pass == 2 ? 50 : 0, 2);
    }

    Make(kRedBox);
    Camera& above = *Make(R"(object "Above" { position = (0, 3, 0), euler = (90, 0, 0)
        Camera { isOrthographic = true, orthographicSize = 2, nearPlane = 0, farPlane = 10 } })")
                         .GetComponent<Camera>();
    above.target = Image::RenderTarget(16, 16);
    above.drawsDepthOnly = true;
    Draw();
    // Copies the depth into a colour image, whose pixels can then be compared.
    renderer->Passes().Copy(above.target, sharp);
    // The camera is at y = 3 and the box reaches up to 0.5, so the depth is 2.5 of 10, and 0.25 *
    // 255 is about 64. The corner sees no object and has the greatest depth.
    EXPECT_NEAR(device->Read(sharp)->At(8, 8).r, 64, 1);  // 2.5 of 10
    EXPECT_EQ(device->Read(sharp)->At(1, 1).r, 255);
}

TEST_F(SceneRendererTest, TheTextureLimitBlursFinePatterns) {
    const auto stripes = std::make_shared<Image>(64, 64, kBlack);
    for (int i = 0; i < 64 * 64; ++i)
        if (i / 64 % 4 < 2) stripes->At(i % 64, i / 64) = Pixel(255, 255, 255);
    stripes->path = "Stripes.png";
    // The view is 1 unit high, just like the box, so one row of the 64 by 64 texture falls on one
    // row of the image.
    Make(R"(object "Camera" { position = (0, 0, -5) Camera { isOrthographic = true, orthographicSize = 0.5 } })");
    Make(kRedBox).GetComponent<MeshRenderer>()->OwnMaterial().Set("_BaseMap", stripes);
    // Rows alternate two by two, so rows that are 2 apart have opposite colours. In a coarse
    // version two white and two black rows merge into the same grey.
    const auto contrast = [&] { return std::abs(Draw().At(32, 32).r - Draw().At(32, 34).r); };
    EXPECT_GT(contrast(), 240);
    RenderSettings::Instance().quality.textureLimit = 2;
    EXPECT_LT(contrast(), 10);
}

TEST_F(SceneRendererTest, TheSeaShowsItsReflectionTextures) {
    Make(R"(object "Camera" { position = (0, 6, 0) Camera { } })");
    Make(R"(object "Sun" { euler = (50, 180, 0) Light { } })");
    source->files["Sea.mesh"] = R"(Mesh "Sea" { sea { radius = 6000 } })";
    Material& water =
        Make(R"(object "Sea" { MeshRenderer { mesh = "Sea.mesh" } })").GetComponent<Renderer>()->OwnMaterial();
    water.shader = "Custom/OceanWater";
    // Just below the horizon, where the water is seen at a flat angle.
    const auto red = [&] { return static_cast<int>(Draw().At(32, 35).r); };
    const int plain = red();
    // Takes the texture away again after drawing, so that each case starts from the same water.
    const auto with = [&](const char* texture, const std::shared_ptr<Image>& image) {
        water.Set(texture, image);
        const int result = red();
        water.Set(texture, std::shared_ptr<Image>());
        return result;
    };
    for (const char* texture : {"_WavePlanarReflectionTexture", "_PlanarReflectionTexture"}) {
        EXPECT_GT(with(texture, std::make_shared<Image>(1, 1, kRed)), plain + 30) << texture;
        // Black has to equal the plain water: the texture adds light and does not replace what is
        // there.
        EXPECT_EQ(with(texture, std::make_shared<Image>(1, 1, kBlack)), plain) << texture;
    }
    water.SetKeyword("_REFLECTION_CUBEMAP", true);
    // Six faces of one pixel each, stacked in a column.
    const auto cube = std::make_shared<Image>(1, 6, kBlack);
    const int dark = with("_CubemapTexture", cube);
    cube->At(0, 4) = kRed;  // straight ahead
    // The black version has already been drawn, so the change of a pixel must be announced before
    // the next Draw.
    cube->Changed();
    EXPECT_GT(with("_CubemapTexture", cube), dark + 30);
}

// Checks that each value written by code changes the image, because misspelt names are ignored silently.
TEST_F(SceneRendererTest, ShadersUseEveryValueThatTheGameSets) {
    source->files["Ball.mesh"] = R"(Mesh "Ball" { sphere { radius = 2, sides = 16, rings = 12 } })";
    Make(R"(object "Camera" { position = (0, 1, -5) Camera { } })");
    Make(R"(object "Sun" { euler = (50, 30, 0) Light { } })");
    auto& ball = *Make(R"(object "Ball" { MeshRenderer { mesh = "Ball.mesh" } })").GetComponent<MeshRenderer>();
    // At time zero, values that are multiplied by the time, such as speeds, could make no
    // difference.
    Clock::Instance().game.Advance(1);
    // A chequered image, because shifting or scaling a plain one would not be visible.
    const auto flag = std::make_shared<Image>(2, 2, kRed);
    flag->At(0, 0) = flag->At(1, 1) = Pixel(0, 255, 0);
    // Four different numbers, so that exchanged components have a chance to show.
    const Vector4 odd(0.9f, 0.1f, 0.4f, 0.8f);
    const struct {
        const char *shader, *keyword;
        std::vector<std::pair<const char*, ShaderValue>> values;  // each one in addition to the previous ones
    } cases[] = {
        {"Overlay", "NONE", {{"_Fade", 0.3f}}},
        {"Shield", "NONE", {{"_break_volum", 2.0f}, {"_born", 0.3f}}},
        {"Beam", "NONE", {{"_MainTex", flag}, {"_MainTex_ST", odd}}},
        {"Trail", "NONE", {{"_StartPos", odd}}},
        {"Effect", "NONE", {{"_TintColor", odd}, {"_Slider", 0.1f}}},
        {"SkyDome",
         "DEPUTY",
         {{"_MainTex", flag},
          {"_Lerp", 0.5f},
          {"_DeputyTex", flag},
          {"_Brightness", 0.5f},
          {"_BlendColor", odd},
          {"_EndPosY", 0.9f},
          {"_StartPosY", 0.4f},
          {"_UvDirAndSpeed", odd}}},
        {"Lit",
         "NONE",
         {{"_HasFakeFog", 1.0f},
          {"_FakeFogFade", Vector4(0, 6, 0, 9)},
          {"_FakeFogColor", odd},
          {"_FakeFogFadeDepthOffset", 2.0f}}},
        {"Lit",
         "_WIND_ON",
         {{"_GlobalWindAmplitude", 5.0f}, {"_GlobalWindDirXZ", Vector4(-1, 0, 0, 0)}, {"_GlobalWindFrequency", 0.25f}}},
        {"Custom/OceanWater",
         "_WATER_WAVE_ON",
         {{"_WaveDirAndDisplacement", Vector4(1, 0, 1, 5)}, {"_WaveSpeed", 3.0f}}},
    };
    for (const auto& [shader, keyword, values] : cases) {
        const auto material = std::make_shared<Material>();
        ball.materials = {material};
        material->shader = shader;
        material->keywords = {keyword};
        for (const auto& [name, value] : values) {
            // Drawn again for each value, as the previous one stays set. Nothing advances the
            // clock in between, so a difference comes from the new value and not from animation.
            const std::vector<Pixel> before = Draw().Pixels();
            material->Set(name, value);
            EXPECT_TRUE(Draw().Pixels() != before) << shader << " " << name;
        }
    }
}

TEST_F(SceneRendererTest, TheLensFlareDisappearsWhenTheSunIsHidden) {
    Make(R"(object "Camera" { tag = "MainCamera", euler = (-20, 0, 0) Camera { clear = SolidColor } LensFlare { } })");
    // The camera looks up by 20 degrees, straight against the light that falls at the same angle.
    Make(R"(object "Sun" { euler = (20, 180, 0) Light { } })");  // in the centre of the image
    EXPECT_GT(Draw().At(32, 38).r, 20);
    // The tangent of 20 degrees is 0.364, so at z = 10 the line to the sun is 3.64 high. The box
    // covers the sun but not the tested pixel 6 rows below, which turns black because the flare is
    // gone.
    Make(kRedBox).SetPosition({0, 3.64f, 10});
    EXPECT_EQ(Draw().At(32, 38), kBlack);
}

TEST_F(SceneRendererTest, FramesAreTimedOnlyOnRequest) {
    if (!FrameTiming::IsSupported()) GTEST_SKIP() << GraphicsCard::Instance().name << " has no timer";
    Make(kCamera);
    // Off comes first, since a result from the other round would remain in "latest".
    for (const bool isWanted : {false, true}) {
        FrameTiming::Instance().isWanted = isWanted;
        // Several frames, because graphics timers deliver their results some frames late.
        for (int frame = 0; frame < 6; ++frame) Draw();
        ASSERT_EQ(FrameTiming::Instance().latest.has_value(), isWanted);
    }
    EXPECT_GT(FrameTiming::Instance().latest->cpu, 0);
}

}  // namespace
