/*
 * Turns an object, passes a slider value to a material and publishes wind settings to shaders, in
 * three independent components.
 */
#include "scenes/scenery/small_effects.h"

#include "base/gathered.h"
#include "engine/frame.h"
#include "engine/scene/prefab.h"

// At the default speed, a frame of 0.02 seconds turns the object by 0.4 degrees.
void RotateSeeker::Update() { Owner().RotateAround(kUp, Speed * Frame::Instance().deltaTime); }

void SetMaterialSlider::LateUpdate() {
    if (Material* material = image ? image->SharedMaterial() : nullptr) material->Set("_Slider", m_slider);
}

void GlobalWind::OnEnable() {
    GlobalShaderValues& global = GlobalShaderValues::Instance();
    // Normalised, so the length of WindDirection has no effect: (1, 1) becomes about (0.707,
    // 0.707).
    global.Set("_GlobalWindDirXZ", Vector4(Normalized(Vector3(WindDirection, 0)), 0));
    global.Set("_GlobalWindAmplitude", WindAmplitude);
    global.Set("_GlobalWindFrequency", WindFrequency);
    Owner().DestroyComponent(*this);
}

GATHERED(TextTypes& types) {
    types.AddComponent<RotateSeeker>("RotateSeeker");
    types.AddComponent<SetMaterialSlider>("SetMaterialSlider");
    types.AddComponent<GlobalWind>("GlobalWind");
}
