// A fixture that draws a small scene described by texts.
#pragma once

#include "engine/render/render_settings.h"
#include "engine/render/scene_renderer.h"
#include "engine/screen.h"
#include "engine/text_scene.h"

// Joins a text scene with a graphics device that needs no display. A test adds objects with Make,
// calls Draw and compares pixels of the 64 by 64 image.
struct DrawnScene : TextScene {
    static constexpr int kSize = 64;
    static inline const Pixel kRed{255, 0, 0}, kGreen{0, 255, 0}, kBlack{0, 0, 0};

    DrawnScene() {
        Screen::Instance().width = Screen::Instance().height = kSize;
        RenderSettings::Instance().quality = {.samples = 1, .shadowResolution = 512, .shadowDistance = 40};
        RenderSettings::Instance().fog = false;
        source->files = {{"Box.mesh", R"(Mesh "Box" { box { at = (0, -0.5, 0) } })"},
                         {"Red.mat", R"(Material { shader = "Unlit", _BaseColor = (1, 0, 0) })"},
                         {"Green.mat", R"(Material { shader = "Unlit", _BaseColor = (0, 1, 0) })"}};
    }

    // The returned reference holds until the next Draw, which replaces mFrame and drops its hold
    // on the former image.
    const Image& Draw() {
        device->BeginFrame();
        renderer->Draw();
        device->EndFrame();
        return *(mFrame = device->ReadFrame());
    }

    std::unique_ptr<GraphicsDevice> device = GraphicsDevice::WithoutDisplay(kSize, kSize);
    // Declared after the device it refers to, so it is built later and destroyed earlier.
    std::unique_ptr<SceneRenderer> renderer = std::make_unique<SceneRenderer>(*device);

private:
    std::shared_ptr<Image> mFrame;
};
