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

// Lets three sliders control a figure's melt effect. Set the sliders before the component starts.
struct MeltEffectTest : Component {
    Ref<SceneObject> character;
    FIELDS(character)

    Ref<ui::Slider> meltSlider, highlightEdegeLengthSlider, highlightPowerLengthSlider;
    std::vector<Ref<Renderer>> skinnedMeshRenders;

    void Start() override;
};

// F9 saves the camera's view to the folder "ScreenShot" in the program's data folder.
class CaptureCameraToPng : public Component {
public:
    bool CapturePng = false;        // set to true to save one image, like F9
    bool OpenOutputFolder = false;  // set to true to log the folder's path once
    FIELDS(CapturePng, OpenOutputFolder)

    void LateUpdate() override;

private:
    void Capture(Camera& drawn, SceneRenderer& renderer);
};
