// Scene loads of the tutorial. The loading screen stays until the window that greets the player is ready.
#pragma once

#include "scenes/scene_load_manager.h"

class PlayerSelectShipLoad : public SceneLoadBase {
public:
    using SceneLoadBase::SceneLoadBase;
    void HideLoadingWindowForTutorial() { HideLoadingWindow(); }

private:
    void OnAllLoaded() override {
        LetGoOfLoadingWindow();
        EnterSceneView();
    }
};

// Keeps the loading screen even while the battle loads its scenes.
class BattleSceneLoad : public SceneLoadBase {
public:
    using SceneLoadBase::SceneLoadBase;
    void HideLoadingWindowForTutorial() { HideLoadingWindow(); }

private:
    void OnAllLoaded() override { EnterSceneView(); }
};
