#include "scenes/story_timeline.h"

#include <cmath>

#include "base/gathered.h"
#include "engine/motion/timeline_player.h"
#include "engine/render/render_settings.h"
#include "engine/scene/prefab.h"

void StoryRenderToTexture::SetSize(int width, int height) {
    const float scale = RenderSettings::Instance().quality.renderScale;
    Clear();
    Resolution = {std::lrint(width / scale), std::lrint(height / scale)};
    UpdateRenderTexture();
}

void StoryTimelineController::Awake() {
    RenderToTexture().SetTargetCamera(TargetCamera);
    mTimelineLength = Need(Owner().GetComponent<TimelinePlayer>(), "the story's timeline").Duration();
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
