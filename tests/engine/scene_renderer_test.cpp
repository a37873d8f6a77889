#include "engine/render/scene_renderer.h"

#include <gtest/gtest.h>

#include "base/log_watch.h"
#include "engine/render/light.h"
#include "engine/render/render_settings.h"
#include "engine/render/render_table.h"
#include "engine/render/renderer.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scene_loop.h"
#include "engine/screen.h"
#include "engine/text_source.h"

namespace {

int visibleNotices;

struct Watcher : Component {
    void OnBecameVisible() override { ++visibleNotices; }
    void OnBecameInvisible() override { --visibleNotices; }
};

class SceneRendererTest : public testing::Test {
protected:
    static constexpr int kSize = 64;

    SceneRendererTest() {
        visibleNotices = 0;
        Screen::Instance().width = Screen::Instance().height = kSize;
        RenderSettings& settings = RenderSettings::Instance();
        settings.quality = {.samples = 1, .shadowResolution = 512, .shadowDistance = 40};
        settings.fog = false;
        AddTextAssetLoaders();
        AddRenderComponents();
        TextTypes::Instance().AddComponent<Watcher>("Watcher");
        source->files = {
            {"Box.mesh", R"(Mesh "Box" { box { at = (0, -0.5, 0) } })"},
            {"Red.mat", "Material { shader = \"Unlit\", _BaseColor = (1, 0, 0) }"},
            {"Glass.mat", "Material { shader = \"Unlit/Transparent\", _BaseColor = (0, 1, 0, 0.5) }"},
        };
        Assets::Instance().Open(source);
    }
    ~SceneRendererTest() override {
        renderer.reset();
        DestroySingletons();
    }

    SceneObject& Add(const std::string& text) {
        source->files["Test" + std::to_string(++mCount) + ".prefab"] = text;
        const auto prefab = Assets::Instance().Load<Prefab>("Test" + std::to_string(mCount) + ".prefab");
        return SceneObject::Instantiate(*Need(prefab.get(), "prefab").root);
    }

    const Image& Draw() {
        device->BeginFrame();
        renderer->Draw();
        device->EndFrame();
        mFrame = device->ReadFrame();
        return *mFrame;
    }

    std::shared_ptr<TextSource> source = std::make_shared<TextSource>();
    std::unique_ptr<GraphicsDevice> device = GraphicsDevice::WithoutDisplay(kSize, kSize);
    std::unique_ptr<SceneRenderer> renderer = std::make_unique<SceneRenderer>(*device);

private:
    int mCount = 0;
    std::shared_ptr<Image> mFrame;
};

constexpr const char* kCamera = R"(object "Camera" { position = (0, 0, -5) Camera { clear = SolidColor } })";
const Pixel kRed(255, 0, 0), kBlack(0, 0, 0);

TEST_F(SceneRendererTest, LightAndShadowFallFromTheSun) {
    Add(R"(object "Camera" { position = (0, 20, 0), euler = (90, 0, 0) Camera { clear = SolidColor, fieldOfView = 50 } })");
    Add(R"(object "Ground" { scale = (20, 1, 20) MeshRenderer { mesh = "Box.mesh" } })");
    Add(R"(object "Tower" { position = (0, 4, 0) MeshRenderer { mesh = "Box.mesh" } })");
    SceneObject& sun = Add(R"(object "Sun" { euler = (45, 90, 0) Light { } })");  // shines down and along x
    const auto brightness = [&](int x) { return static_cast<int>(Draw().At(x, kSize / 2).r); };
    const int inShadow = kSize / 2 + 13, opposite = kSize / 2 - 13;
    const int inLight = brightness(opposite);
    EXPECT_GT(inLight, 150);
    EXPECT_LT(brightness(inShadow), inLight - 40);
    sun.GetComponent<Light>()->shadowStrength = 0;
    EXPECT_NEAR(brightness(inShadow), brightness(opposite), 3);
    sun.SetActive(false);
    EXPECT_LT(brightness(opposite), inLight - 40);
}

TEST_F(SceneRendererTest, DrawsMaterialsCamerasAndLayersInTheirOrder) {
    Add(kCamera);
    SceneObject& box =
        Add(R"(object "Box" { layer = 3 MeshRenderer { mesh = "Box.mesh", materials = [ "Red.mat" ] } Watcher { } })");
    EXPECT_EQ(Draw().At(32, 32), kRed);
    EXPECT_EQ(Draw().At(5, 5), kBlack);
    EXPECT_EQ(visibleNotices, 1);

    // A second material on a mesh of one part goes over it.
    auto& meshRenderer = *box.GetComponent<MeshRenderer>();
    meshRenderer.materials.push_back(Assets::Instance().Load<Material>("Glass.mat"));
    EXPECT_NEAR(Draw().At(32, 32).g, 128, 1);
    meshRenderer.materials.pop_back();

    // Its own values come before those of the shared material, which others use.
    meshRenderer.properties.Set("_BaseColor", Color{0, 0, 1, 1});
    EXPECT_EQ(Draw().At(32, 32), Pixel(0, 0, 255));
    meshRenderer.properties.Clear();
    meshRenderer.OwnMaterial().Set("_BaseColor", Color{0, 1, 0, 1});
    EXPECT_EQ(Draw().At(32, 32), Pixel(0, 255, 0));
    EXPECT_EQ(Assets::Instance().Load<Material>("Red.mat")->GetColor(ShaderPropertyId("_BaseColor")),
              (Color{1, 0, 0, 1}));

    // A later camera over the same picture, which sees nothing of layer 3.
    SceneObject& second = Add(R"(object "Second" { position = (0, 0, -5)
        Camera { clear = SolidColor, background = (1, 1, 0), depth = 1, layerMask = 4294967287, viewport = (0.5, 0, 0.5, 1) } })");
    EXPECT_EQ(Draw().At(40, 32), Pixel(255, 255, 0));
    EXPECT_EQ(Draw().At(30, 32), Pixel(0, 255, 0));
    second.SetActive(false);

    box.SetPosition({0, 0, -20});
    Draw();
    EXPECT_EQ(visibleNotices, 0);
}

TEST_F(SceneRendererTest, ManyAlikeAreDrawnAtOnceAndTheHiddenNotAtAll) {
    RenderSettings::Instance().quality.castShadows = false;
    Add(kCamera);
    for (int i = 0; i < 50; ++i)
        Add(R"(object "Box" { MeshRenderer { mesh = "Box.mesh" } })").SetPosition({i % 2 ? 0 : 500, 0, i});
    Draw();
    EXPECT_EQ(device->Counters().drawCalls, 1);
    EXPECT_EQ(device->Counters().triangles, 25 * 12);
}

TEST_F(SceneRendererTest, ACameraDrawsAPictureThatTheUiShows) {
    Camera& camera = *Add(kCamera).GetComponent<Camera>();
    camera.target = Image::RenderTarget(16, 16);
    Add(R"(object "Box" { position = (0, 1.2, 0) MeshRenderer { mesh = "Box.mesh", materials = [ "Red.mat" ] } })");
    DrawList list;
    list.AddImage(camera.target, {0, 0, kSize, kSize});
    device->BeginFrame({0, 0, 1, 1});
    renderer->Draw();
    device->Draw(list);
    EXPECT_EQ(device->ReadFrame()->At(32, 18), kRed);
    EXPECT_EQ(device->ReadFrame()->At(32, 46), kBlack);
    EXPECT_EQ(device->Read(camera.target)->At(8, 4), kRed);
}

// The sea and the sky, with all their shaders, and one that does not exist.
TEST_F(SceneRendererTest, DrawsTheSeaUnderTheSky) {
    ExpectError("unknown shader Nonsense");
    source->files["Sea.mesh"] = R"(Mesh "Sea" { sea { radius = 2000 } })";
    source->files["Sea.mat"] = R"(Material { shader = "Custom/OceanWater", keywords = [ "_WATER_WAVE_ON" ] })";
    source->files["Odd.mat"] = R"(Material { shader = "Nonsense", keywords = [ "_PAINT_ON", "_DISSOLVE_ON" ] })";
    Add(R"(object "Camera" { position = (0, 6, 0) Camera { } })");
    Add(R"(object "Sun" { euler = (50, 30, 0) Light { } })");
    Add(R"(object "Sea" { MeshRenderer { mesh = "Sea.mesh", materials = [ "Sea.mat" ] } })");
    Add(R"(object "Box" { position = (2, 6, 5) MeshRenderer { mesh = "Box.mesh", materials = [ "Odd.mat" ] } })");
    const Image& frame = Draw();
    const Pixel sky = frame.At(10, 4), sea = frame.At(10, 58);
    EXPECT_GT(sky.b, sky.r);
    EXPECT_GT(sky.r, sea.r + 30);
    EXPECT_GT(sea.b, sea.r);
}

}  // namespace
