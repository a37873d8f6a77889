// A small scene made of texts, with all components of the game, and its picture.
#pragma once

#include <gtest/gtest.h>

#include "base/log_watch.h"
#include "engine/asset_types.h"
#include "engine/box_collider.h"
#include "engine/frame.h"
#include "engine/render/render_settings.h"
#include "engine/render/scene_renderer.h"
#include "engine/round_colliders.h"
#include "engine/scene/prefab.h"
#include "engine/screen.h"
#include "engine/text_source.h"

class SceneryTest : public testing::Test {
protected:
    static constexpr int kSize = 64;
    static inline const Pixel kRed{255, 0, 0}, kGreen{0, 255, 0}, kBlack{0, 0, 0};

    SceneryTest() {
        Screen::Instance().width = Screen::Instance().height = kSize;
        RenderSettings::Instance().quality = {.samples = 1, .shadowResolution = 256, .shadowDistance = 40};
        RenderSettings::Instance().fog = false;
        AddAssetTypes();
        files = {{"Box.mesh", R"(Mesh "Box" { box { at = (0, -0.5, 0) } })"},
                 {"Red.mat", R"(Material { shader = "Unlit", _BaseColor = (1, 0, 0) })"},
                 {"Green.mat", R"(Material { shader = "Unlit", _BaseColor = (0, 1, 0) })"}};
        Assets::Instance().Open(mSource);
        Assets::Instance().Open(std::make_shared<FolderSource>("content/assets/", "Assets/InnerResources/"));
        Assets::Instance().Open(std::make_shared<FolderSource>("content/resources/", "Resources/"));
    }
    ~SceneryTest() override {
        mRenderer.reset();
        DestroySingletons();
    }

    static SceneObject& Add(const std::string& text) {
        return SceneObject::Instantiate(*std::static_pointer_cast<Prefab>(LoadTextAsset(text, "Test.prefab"))->root);
    }
    // It looks along z, and ten units before it a unit is eight pixels wide.
    static SceneObject& AddCamera() {
        return Add(
            R"(object "Eye" { position = (0, 0, -10), tag = "MainCamera", Camera { clear = SolidColor, fieldOfView = 43.6 } })");
    }

    static void Step(double seconds = 0.1, int frames = 1) {
        for (int i = 0; i < frames; ++i) Frame::Instance().Step(seconds);
    }
    const Image& Draw() {  // the next frame
        Step();
        device->BeginFrame();
        mRenderer->Draw();
        device->EndFrame();
        return *(mFrame = device->ReadFrame());
    }
    Pixel DrawnAt(int x) { return Draw().At(kSize / 2 + x * 8, kSize / 2); }

    std::unique_ptr<GraphicsDevice> device = GraphicsDevice::WithoutDisplay(kSize, kSize);

private:
    std::shared_ptr<TextSource> mSource = std::make_shared<TextSource>();
    std::unique_ptr<SceneRenderer> mRenderer = std::make_unique<SceneRenderer>(*device);
    std::shared_ptr<Image> mFrame;

protected:
    std::map<std::string, std::string>& files = mSource->files;
};
