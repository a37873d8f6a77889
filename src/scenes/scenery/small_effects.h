// Components that do one small thing for a scene.
#pragma once

#include "engine/render/renderer.h"

struct RotateSeeker : Component {
    float Speed = 20;  // degrees a second, about the world's up
    FIELDS(Speed)

    void Update() override;
};

// Hands a number that a clip may move to the material of its object.
struct SetMaterialSlider : Component {
    Ref<Renderer> image;
    float m_slider = 0;
    FIELDS(m_slider)

    void Start() override { image = Owner().GetComponent<Renderer>(); }
    void LateUpdate() override;
};

// Sets the wind that trees and flags sway in, and goes.
struct GlobalWind : Component {
    Vector2 WindDirection{1, 1};
    float WindAmplitude = 0.5f, WindFrequency = 0.5f;
    FIELDS(WindDirection, WindAmplitude, WindFrequency)

    void OnEnable() override;
};
