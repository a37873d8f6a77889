#include "engine/scene/component.h"

#include "base/log.h"
#include "base/task.h"
#include "engine/scene/scene_loop.h"
#include "engine/scene/scene_object.h"

void Component::SetEnabled(bool enabled) {
    mEnabled = enabled;
    if (mAwake) SetRunning(enabled && mOwner->mActiveInScene);
}

void Component::Wake() {
    if (!mAwake) {
        mAwake = true;
        const auto life = Life();
        RunAndLogErrors([&] { Awake(); });
        if (!*life) return;
    }
    SetRunning(mEnabled && mOwner->mActiveInScene);
}

void Component::SetRunning(bool running) {
    if (running == mRunning) return;
    mRunning = running;
    if (running) SceneLoop::Instance().Add(*this);
    else SceneLoop::Instance().Remove(*this);
    RunAndLogErrors([&] { running ? OnEnable() : OnDisable(); });
}
