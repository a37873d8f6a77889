// The scenes of the tutorial: the loading screen stays until the window that greets the player has set itself up.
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

// Here it even stays through the scenes that a battle loads.
class BattleSceneLoad : public SceneLoadBase {
public:
    using SceneLoadBase::SceneLoadBase;
    void HideLoadingWindowForTutorial() { HideLoadingWindow(); }

private:
    void OnAllLoaded() override { EnterSceneView(); }
};
