/*
 * Each update compares the latest GPU time with the time a frame may take at the desired rate, and
 * moves a factor that sets the size of the render buffer. A frame that is too slow lowers the
 * factor at once, while good frames fill a counter that must reach its limit before the factor
 * rises by a small step. The factor and the switches live in a singleton that the static functions
 * share with the component, while the measurements and the counter belong to the component.
 */
#include "scenes/environment/dynamic_resolution.h"

#include "base/gathered.h"
#include "engine/draw/frame_timing.h"
#include "engine/render/render_settings.h"
#include "engine/scene/prefab.h"
#include "engine/screen.h"
#include "engine/ui/graph.h"
#include "engine/ui/stage.h"
#include "engine/ui/text.h"

namespace {

// Updates that add 10 reach the limit after 36 updates, those that add 3 after 120.
constexpr unsigned ScaleRaiseCounterLimit = 360, ScaleRaiseCounterSmallIncrement = 3,
                   ScaleRaiseCounterBigIncrement = 10;
constexpr double HeadroomThreshold = 0.06, DeltaThreshold = 0.035;  // fractions of the frame time
constexpr double ScaleIncreaseBasis = 0.035, ScaleIncreaseSmallFactor = 0.25, ScaleIncreaseBigFactor = 1;
constexpr double ScaleHeadroomClampMin = 0.1, ScaleHeadroomClampMax = 0.5;

struct Scaling : Singleton<Scaling> {
    float EffectiveScale() const {
        return glm::mix(DynamicResolution::MinScaleFactor, DynamicResolution::MaxScaleFactor, CurrentScaleFactor);
    }
    // The step counts in the 0 to 1 range of the factor, not in resolution: a factor of 0.5 gives
    // a scale of 0.2 + 0.5 * 0.8 = 0.6.
    void ChangeBy(double step) {
        CurrentScaleFactor = std::clamp(CurrentScaleFactor + static_cast<float>(step), 0.0f, 1.0f);
        RenderSettings::Instance().bufferScale = Vector2(EffectiveScale());
    }

    double DesiredFrameRate = 60;
    float CurrentScaleFactor = 1;
    bool SystemEnabled = true, PlatformSupported = true;
};

}  // namespace

void DynamicResolution::Enable() {
    if (IsSupportedOnPlatform()) Scaling::Instance().SystemEnabled = true;
}

void DynamicResolution::Disable() {
    if (!IsSupportedOnPlatform()) return;
    Scaling::Instance().SystemEnabled = false;
    ResetScale();
}

// A step of 1 reaches the top from any factor, because ChangeBy() clamps the sum.
void DynamicResolution::ResetScale() { Scaling::Instance().ChangeBy(1); }

void DynamicResolution::SetTargetFramerate(double rate) {
    // AdjustScale() divides by the rate, so zero and negative rates are ignored.
    if (rate > 0) Scaling::Instance().DesiredFrameRate = rate;
    ResetScale();
}

double DynamicResolution::GetTargetFramerate() { return Scaling::Instance().DesiredFrameRate; }

bool DynamicResolution::IsEnabled() { return Scaling::Instance().SystemEnabled; }

bool DynamicResolution::IsSupportedOnPlatform() { return Scaling::Instance().PlatformSupported; }

void DynamicResolution::Start() {
    Owner().KeepOnLoad();
    // Clearing both flags also makes later calls of Enable() do nothing.
    if (!FrameTiming::IsSupported()) Scaling::Instance().SystemEnabled = Scaling::Instance().PlatformSupported = false;
    FrameTiming::Instance().isWanted = true;
    FrameTiming::Instance().latest.reset();  // the last value was measured in another scene
}

void DynamicResolution::Update() {
    if (IsSupportedOnPlatform()) ReadFrameTiming();
    if (IsEnabled()) AdjustScale();
    if (ShowsReadout) ShowReadout();
}

void DynamicResolution::OnDestroy() {
    if (IsEnabled()) ResetScale();
    FrameTiming::Instance().isWanted = false;
    if (mBox) mBox->Dispose();
}

void DynamicResolution::ReadFrameTiming() {
    const auto& latest = FrameTiming::Instance().latest;
    // The exchange makes the first call return without reading, whatever the latest value is.
    if (!std::exchange(mHasSeenFrame, true) || !latest) return;
    // A GPU time of 0 means that nothing was measured yet, so the first measurement leaves the
    // delta at 0.
    if (GPUFrameTime != 0) GPUTimeDelta = latest->gpu - GPUFrameTime;
    GPUFrameTime = latest->gpu;
    CPUFrameTime = latest->cpu;
}

void DynamicResolution::AdjustScale() {
    Scaling& scaling = Scaling::Instance();
    const double frameTime = 1000 / scaling.DesiredFrameRate, headroom = frameTime - GPUFrameTime;
    // The second condition looks ahead: if the GPU time grew by the same delta again, the frame
    // would be late. At 60 frames per second a frame has 16.67 ms, so 20 ms gives a step of -3.33
    // / 16.67 = -0.2, and a rise from 12 to 15 ms gives -0.18.
    if (headroom < 0 || GPUTimeDelta > headroom) {
        ScaleRaiseCounter = 0;
        return scaling.ChangeBy((headroom < 0 ? headroom : -GPUTimeDelta) / frameTime);
    }
    // Otherwise the counter keeps its value, so an average frame delays the rise without starting
    // the count again.
    if (GPUTimeDelta < 0) ScaleRaiseCounter += ScaleRaiseCounterBigIncrement;
    else if (headroom > HeadroomThreshold * frameTime && GPUTimeDelta < DeltaThreshold * frameTime)
        ScaleRaiseCounter += ScaleRaiseCounterSmallIncrement;
    if (ScaleRaiseCounter < ScaleRaiseCounterLimit) return;

    ScaleRaiseCounter = 0;
    // For example, 30% headroom gives a share of 0.5, which is mixed to 0.625 and raises the
    // factor by about 0.022.
    const double spare = std::clamp(headroom / frameTime, ScaleHeadroomClampMin, ScaleHeadroomClampMax);
    const double share = (spare - ScaleHeadroomClampMin) / (ScaleHeadroomClampMax - ScaleHeadroomClampMin);
    scaling.ChangeBy(ScaleIncreaseBasis * glm::mix(ScaleIncreaseSmallFactor, ScaleIncreaseBigFactor, share));
}

std::string DynamicResolution::Readout() const {
    const glm::ivec2 size(glm::ceil(Vector2(Screen::Instance().width, Screen::Instance().height) *
                                    RenderSettings::Instance().bufferScale));
    return fmt::format("Enabled: {}\nResolution: {} x {}\nScaleFactor: {:.3f}\nGPU: {:.3f} CPU: {:.3f}",
                       IsEnabled() ? "True" : "False", size.x, size.y, Scaling::Instance().EffectiveScale(),
                       GPUFrameTime, CPUFrameTime);
}

void DynamicResolution::ShowReadout() {
    if (!mBox) {
        mBox = ui::Make<ui::Component>();
        auto* ground = ui::Make<ui::Graph>();
        ground->SetShape(ui::Shape::Rect, {0.1f, 0.1f, 0.1f, 0.8f});
        ground->SetSize(340, 130);
        mBox->AddChild(ground);
        mLabel = ui::Make<ui::Text>();
        mLabel->SetFontSize(20);
        mLabel->SetPosition(10, 10);
        mBox->AddChild(mLabel);
        ui::Stage::Instance().Root().AddChild(mBox);
    }
    mLabel->SetText(Readout());
}

GATHERED(TextTypes& types) { types.AddComponent<DynamicResolution>("DynamicResolution"); }
