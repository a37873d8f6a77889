// A window that stands before a scene of its own derives from this too. The scene is loaded whenever the window shows,
// and touches wait meanwhile.
#pragma once

#include <string>

#include "base/tracked.h"

class AdditiveSceneLoadTask;

class WindowWithScene {
public:
    virtual std::string GetLoadSceneName() const = 0;  // empty: none
    virtual void OnSceneLoaded(AdditiveSceneLoadTask*) {}

    // The task is null when no scene has come, as while another one is loading.
    void LoadCurrentScene(Callback<void(AdditiveSceneLoadTask*)> callback) const;

protected:
    ~WindowWithScene() = default;
};
