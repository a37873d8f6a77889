// Scales the scene's resolution to keep the GPU within the frame time: down immediately, up gradually.
#pragma once

#include "engine/scene/component.h"

namespace ui {
class Component;
class Text;
}  // namespace ui

class DynamicResolution : public Component {
public:
    static constexpr float MinScaleFactor = 0.2f, MaxScaleFactor = 1;

    bool ShowsReadout = false;  // shows the measured values in a corner of the screen
    FIELDS(ShowsReadout)

    static void Enable();
    static void Disable();
    static void ResetScale();
    static void SetTargetFramerate(double rate);
    static double GetTargetFramerate();
    static bool IsEnabled();
    static bool IsSupportedOnPlatform();  // false if the GPU can't measure its frame time

    std::string Readout() const;

    void Start() override;
    void Update() override;
    void OnDestroy() override;

private:
    void ReadFrameTiming();
    void AdjustScale();
    void ShowReadout();

    bool mHasSeenFrame = false;
    double GPUFrameTime = 0, CPUFrameTime = 0, GPUTimeDelta = 0;  // in milliseconds
    unsigned ScaleRaiseCounter = 0;
    Ref<ui::Component> mBox;
    Ref<ui::Text> mLabel;
};
