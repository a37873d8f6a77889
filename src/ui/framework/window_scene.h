// Additional base class for a window that is shown in front of its own scene. The scene is loaded whenever the window
// shows, and touches are blocked meanwhile.
#pragma once

#include <string>

#include "base/tracked.h"

class AdditiveSceneLoadTask;

class WindowWithScene {
public:
    virtual std::string GetLoadSceneName() const = 0;  // empty if none
    virtual void OnSceneLoaded(AdditiveSceneLoadTask*) {}

    // The task is null if no scene was loaded, for example because another one is loading.
    void LoadCurrentScene(Callback<void(AdditiveSceneLoadTask*)> callback) const;

protected:
    ~WindowWithScene() = default;
};
