/*
 * Advances the game by one frame in a fixed order: fixed steps, posted work, updates, tweens, late
 * updates, then drawing.
 */
#include "engine/frame.h"

#include <algorithm>

#include "base/clock.h"
#include "base/post.h"
#include "engine/scene/scene_loop.h"
#include "engine/scene/scenes.h"
#include "engine/tween.h"

void Frame::Step(double seconds) {
    Clock& clock = Clock::Instance();
    realDeltaTime = static_cast<float>(std::min(seconds, kLongestFrame));
    deltaTime = static_cast<float>(realDeltaTime * clock.timeScale);
    ++count;
    Scenes::Instance().secondsSinceLoad += deltaTime;

    OnBegin.Raise();
    // The remainder carries over, so fixed steps keep pace with game time: 0.01 left plus a frame
    // of 0.035 makes two steps of 0.02 and leaves 0.005.
    for (mFixedTime += deltaTime; mFixedTime >= kFixedStep; mFixedTime -= kFixedStep) {
        SceneLoop::Instance().FixedUpdate();
        fixedSteps.Advance(1);
    }
    RunPosted();
    OnUpdate.Raise();
    SceneLoop::Instance().Update();
    Tweens::Instance().Advance(deltaTime, realDeltaTime);
    clock.StepFrame(seconds, kLongestFrame);
    OnAnimate.Raise();
    SceneLoop::Instance().LateUpdate();
    SceneLoop::Instance().FreeDestroyed();  // before drawing, so that destroyed objects are not drawn
    OnBeforeDraw.Raise();
    OnDraw.Raise();
    OnEnd.Raise();
    ends.Advance(1);
    SceneLoop::Instance().FreeDestroyed();
}
