// Keeps the graphics card within the time of a frame by drawing the scene with fewer pixels: at once when it falls
// behind, and slowly with more again when it has long had time to spare.
#pragma once

#include "engine/scene/component.h"

namespace ui {
class Component;
class Text;
}  // namespace ui

class DynamicResolution : public Component {
public:
    static constexpr float MinScaleFactor = 0.2f, MaxScaleFactor = 1;

    bool ShowsReadout = false;  // its figures, in a corner of the screen
    FIELDS(ShowsReadout)

    // These hold for all of them.
    static void Enable();
    static void Disable();
    static void ResetScale();
    static void SetTargetFramerate(double rate);
    static double GetTargetFramerate();
    static bool IsEnabled();
    static bool IsSupportedOnPlatform();  // not where the card cannot tell its time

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
