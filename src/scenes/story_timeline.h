// Plays a story: its camera renders into the story's window, and its timeline triggers the narration.
#pragma once

#include "base/event.h"
#include "framework/scene/timeline_signals.h"
#include "scenes/render_to_texture.h"

struct StoryDialogEventParam {
    float textDuration = 1;  // seconds for which the line stays visible
    FIELDS(textDuration)
};

struct SignalEmitterForStoryDialog : SignalEmitter {
    StoryDialogEventParam Param;
    FIELDS_AND_BASE(SignalEmitter, Param)
};

using SignalReceiverForStoryDialog = SignalReceiverOf<SignalEmitterForStoryDialog>;

class StoryRenderToTexture : public RenderToTextureBase {
public:
    void SetSize(int width, int height);  // size of the texture, independent of the render scale
};

// Requires a TimelinePlayer and a StoryRenderToTexture on the same object.
class StoryTimelineController : public SignalReceiverForStoryDialog::Listener {
public:
    Ref<Camera> TargetCamera;
    FIELDS(TargetCamera)

    StoryRenderToTexture& RenderToTexture() const;
    double TimelineLength() const { return mTimelineLength; }
    void TriggerDialog(const StoryDialogEventParam& param) { OnDialogListener.Raise(param); }
    Event<const StoryDialogEventParam&> OnDialogListener;

    void Awake() override;
    void OnDestroy() override;
    void OnSignal(const SignalEmitterForStoryDialog& signal) override { TriggerDialog(signal.Param); }

private:
    double mTimelineLength = 0;
    Ref<Camera> mCameraBefore;
};
