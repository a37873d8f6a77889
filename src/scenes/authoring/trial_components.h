// Components for the scenes in which developers try things out.
#pragma once

#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/ui/slider.h"

struct TestAttr : Component {
    std::string BulletPrefabPath;
    FIELDS(BulletPrefabPath)

    void Start() override;
};

// Two sliders over the screen, for who tunes clouds.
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

// Lets three sliders, given before it starts, melt a figure.
struct MeltEffectTest : Component {
    Ref<SceneObject> character;
    FIELDS(character)

    Ref<ui::Slider> meltSlider, highlightEdegeLengthSlider, highlightPowerLengthSlider;
    std::vector<Ref<Renderer>> skinnedMeshRenders;

    void Start() override;
};

// On a camera: F9 saves what it sees, in the folder "ScreenShot" beside the program's data.
class CaptureCameraToPng : public Component {
public:
    bool CapturePng = false;        // does the same, once
    bool OpenOutputFolder = false;  // logs where that is, once
    FIELDS(CapturePng, OpenOutputFolder)

    void LateUpdate() override;

private:
    void Capture(Camera& drawn, SceneRenderer& renderer);
};
