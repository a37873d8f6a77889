// Loads the port, and also waits for the data that its windows show first.
#pragma once

#include "scenes/scene_load_manager.h"

class LobbySceneLoad : public SceneLoadBase {
public:
    explicit LobbySceneLoad(std::string sceneName);

private:
    void OnAllLoaded() override;
};
