#pragma once

#include "engine/render/renderer.h"

struct RotateSeeker : Component {
    float Speed = 20;  // degrees per second around the world's up axis
    FIELDS(Speed)

    void Update() override;
};

// Copies m_slider, which a clip can animate, to the object's material.
struct SetMaterialSlider : Component {
    Ref<Renderer> image;
    float m_slider = 0;
    FIELDS(m_slider)

    void Start() override { image = Owner().GetComponent<Renderer>(); }
    void LateUpdate() override;
};

// Sets the wind for trees and flags, then removes itself.
struct GlobalWind : Component {
    Vector2 WindDirection{1, 1};
    float WindAmplitude = 0.5f, WindFrequency = 0.5f;
    FIELDS(WindDirection, WindAmplitude, WindFrequency)

    void OnEnable() override;
};
