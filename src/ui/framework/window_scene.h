// Base class for a window with its own scene behind it. Touches are blocked while the scene loads.
#pragma once

#include <string>

#include "base/tracked.h"

class AdditiveSceneLoadTask;

class WindowWithScene {
public:
    virtual std::string GetLoadSceneName() const = 0;  // may be empty
    virtual void OnSceneLoaded(AdditiveSceneLoadTask*) {}

    // Calls back with null if no scene was loaded, for example because another one is loading.
    void LoadCurrentScene(Callback<void(AdditiveSceneLoadTask*)> callback) const;

protected:
    ~WindowWithScene() = default;
};
