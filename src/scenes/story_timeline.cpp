/*
 * Shows a story through its own camera, whose picture goes into a texture. Awake puts this camera
 * in place of the main one and reads the timeline's length, and OnDestroy enables the earlier
 * camera again. The timeline and the texture component are looked up on the controller's own
 * object.
 */
#include "scenes/story_timeline.h"

#include <cmath>

#include "base/gathered.h"
#include "engine/motion/timeline_player.h"
#include "engine/render/render_settings.h"
#include "engine/scene/prefab.h"

void StoryRenderToTexture::SetSize(int width, int height) {
    const float scale = RenderSettings::Instance().quality.renderScale;
    Clear();
    // With a render scale of 0.5, a width of 1280 becomes 2560, which makes up for the scale.
    Resolution = {std::lrint(width / scale), std::lrint(height / scale)};
    UpdateRenderTexture();
}

// Makes the story's camera the main one, because reflections and trees are only drawn for the main camera.
void StoryTimelineController::Awake() {
    // Read before the tag changes, because afterwards the story's own camera could be found as the
    // main one.
    mCameraBefore = Camera::Main();
    if (mCameraBefore) mCameraBefore->SetEnabled(false);
    TargetCamera->Owner().tag = "MainCamera";
    RenderToTexture().SetTargetCamera(TargetCamera);
    mTimelineLength = Need(Owner().GetComponent<TimelinePlayer>(), "the story's timeline").Duration();
}

void StoryTimelineController::OnDestroy() {
    if (mCameraBefore) mCameraBefore->SetEnabled(true);
}

StoryRenderToTexture& StoryTimelineController::RenderToTexture() const {
    return Need(Owner().GetComponent<StoryRenderToTexture>(), "the story's picture");
}

GATHERED(TextTypes& types) {
    SignalTypes::Instance().Add<SignalEmitterForStoryDialog>("SignalEmitterForStoryDialog");
    types.AddComponent<SignalReceiverForStoryDialog>("SignalReceiverForStoryDialog");
    types.AddComponent<StoryRenderToTexture>("StoryRenderToTexture");
    types.AddComponent<StoryTimelineController>("StoryTimelineController");
}
