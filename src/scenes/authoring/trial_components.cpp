/*
 * Implements four independent test components: one logs a path, two connect sliders to values, and
 * one saves pictures. The cloud sliders write to static variables, whereas the melt sliders write
 * straight into the materials of a figure. A picture takes two steps: LateUpdate() notes the
 * request by registering a handler, and Capture() does the work when drawing next begins.
 */
#include "scenes/authoring/trial_components.h"

#include <fmt/chrono.h>

#include "base/gathered.h"
#include "engine/device_date.h"
#include "engine/folders.h"
#include "engine/keyboard.h"
#include "engine/motion/skinned_mesh.h"
#include "engine/render/render_settings.h"
#include "engine/render/scene_renderer.h"
#include "engine/scene/prefab.h"
#include "engine/ui/packages.h"
#include "engine/ui/stage.h"
#include "engine/ui/text.h"

namespace {

std::filesystem::path ScreenShotFolder() {
    // The folder is a sibling of the read-only folder: "/game/data" leads to "/game/ScreenShot".
    // The ".." is resolved in the text alone, without looking at the disk.
    const auto folder = (Folders::Instance().readOnly / ".." / "ScreenShot").lexically_normal();
    std::filesystem::create_directories(folder);
    return folder;
}

}  // namespace

void TestAttr::Start() { LogInfo("11111111111    {}", BulletPrefabPath); }

void transparency::OnEnable() {
    mPanel = ui::Make<ui::Component>();
    // Cancels the stage's scaling, so that the places below are in screen pixels: at a content
    // scale of 2 the panel is scaled by 0.5.
    const float pixel = 1 / ui::Stage::Instance().ContentScale();
    mPanel->SetScale(pixel, pixel);
    ui::Stage::Instance().Root().AddChild(mPanel);
    AddLabel({300, 25, 200, 20}, "Clouds Density:");
    AddSlider({300, 45, 130, 20}, 0.5f, 1.5f, density);
    AddLabel({600, 25, 200, 20}, "Clouds Darkness:");
    AddSlider({600, 45, 130, 20}, 0, 0.4f, darkness);
    AddLabel({760, 25, 200, 80},
             "It takes time to reduce cloudes density (old particle have to die). Due to the particle based system, "
             "total number of unique clouds is unlimited");
}

void transparency::OnDisable() {
    if (mPanel) mPanel->Dispose();
}

void transparency::AddLabel(const Rect& place, const std::string& text) {
    auto* label = ui::Make<ui::Text>();
    label->SetFontSize(12);
    label->SetFit(ui::Text::Fit::Box);
    label->SetWrap(true);
    label->SetText(text);
    label->SetPosition(place.x, place.y);
    label->SetSize(place.width, place.height);
    mPanel->AddChild(label);
}

void transparency::AddSlider(const Rect& place, float least, float most, float& value) {
    ui::Slider* slider = &Need(ui::CreateAs<ui::Slider>("ui://Common/Slider"), "slider");
    slider->SetPosition(place.x, place.y);
    // Fits the slider by scaling it as a whole: one that is 260 wide gets a factor of 0.5 for a
    // place of width 130.
    slider->SetScale(place.width / slider->Size().x, place.height / slider->Size().y);
    slider->SetMin(least);
    slider->SetMax(most);
    slider->SetValue(value);
    // Added after SetValue(), so setting the initial value can't trigger it. The handler keeps a
    // reference to value, which must outlive the slider; the static variables passed by OnEnable()
    // do.
    slider->onChanged.Add(this, [slider, &value] { value = slider->Value(); });
    mPanel->AddChild(slider);
}

void MeltEffectTest::Start() {
    const SceneObject& figure = Need<SceneObject>(character, "figure to melt");
    // The renderers are collected once, so parts that are inactive now, or added later, don't
    // follow the sliders.
    for (Renderer* renderer : figure.GetComponentsInChildren<SkinnedMeshRenderer>(Inactive::Skip))
        skinnedMeshRenders.emplace_back(renderer);
    const auto bind = [this](ui::Slider* slider, const char* property) {
        Need(slider, "slider").onChanged.Append(this, [this, slider, property] {
            // Nothing is written until a slider changes, so the materials keep their own values at
            // first.
            for (Renderer* renderer : skinnedMeshRenders)
                if (renderer) renderer->OwnMaterial().Set(property, slider->Value());
        });
    };
    bind(meltSlider, "ClipRange");
    bind(highlightEdegeLengthSlider, "EdegeLength");
    bind(highlightPowerLengthSlider, "EdegePower");
}

void CaptureCameraToPng::LateUpdate() {
    if (Keyboard::Instance().WentDown(Key::F9) || CapturePng) {
        CapturePng = false;
        // Capture() needs a SceneRenderer, which only exists while drawing.
        CameraEvents::Instance().OnBeginDraw.Add(this, &CaptureCameraToPng::Capture);
    }
    if (std::exchange(OpenOutputFolder, false)) LogInfo("Screenshots: {}", ScreenShotFolder().string());
}

void CaptureCameraToPng::Capture(Camera&, SceneRenderer& renderer) {
    // Leaving the event on the first call makes one request give one picture, even if several
    // cameras are drawn.
    CameraEvents::Instance().OnBeginDraw.Remove(this);
    Camera& camera = Need(Owner().GetComponent<Camera>(), "camera to capture");
    const glm::ivec2 size = glm::max(glm::ivec2(camera.TargetSize() * RenderSettings::Instance().bufferScale), 1);
    // The local variable keeps the image alive for Read() after the camera has let go of its
    // target.
    const auto picture = camera.target = Image::RenderTarget(size.x, size.y);
    renderer.Draw(camera);
    camera.target = nullptr;
    const auto name = fmt::format("{:%y%m%d-%H%M%S}.png", fmt::localtime(DeviceDate::Instance().Now() / 1000));
    renderer.Device().Read(picture)->SavePng(ScreenShotFolder() / name);
}

GATHERED(TextTypes& types) {
    types.AddComponent<TestAttr>("TestAttr");
    types.AddComponent<transparency>("transparency");
    types.AddComponent<MeltEffectTest>("MeltEffectTest");
    types.AddComponent<CaptureCameraToPng>("CaptureCameraToPng");
}
