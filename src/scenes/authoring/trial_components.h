// Components for the developers' test scenes.
#pragma once

#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/ui/slider.h"

struct TestAttr : Component {
    std::string BulletPrefabPath;
    FIELDS(BulletPrefabPath)

    void Start() override;
};

// Two sliders over the screen for tuning clouds.
class transparency : public Component {
public:
    static inline float density = 1, darkness = 0;

    void OnEnable() override;
    void OnDisable() override;

private:
    void AddLabel(const Rect& place, const std::string& text);
    void AddSlider(const Rect& place, float least, float most, float& value);

    Ref<ui::Component> mPanel;
};

// Lets three sliders, which must be set before it starts, control a figure's melt effect.
struct MeltEffectTest : Component {
    Ref<SceneObject> character;
    FIELDS(character)

    Ref<ui::Slider> meltSlider, highlightEdegeLengthSlider, highlightPowerLengthSlider;
    std::vector<Ref<Renderer>> skinnedMeshRenders;

    void Start() override;
};

// On a camera: F9 saves its view to the folder "ScreenShot" in the program's data folder.
class CaptureCameraToPng : public Component {
public:
    bool CapturePng = false;        // set to save once, like F9
    bool OpenOutputFolder = false;  // set to log the folder once
    FIELDS(CapturePng, OpenOutputFolder)

    void LateUpdate() override;

private:
    void Capture(Camera& drawn, SceneRenderer& renderer);
};
