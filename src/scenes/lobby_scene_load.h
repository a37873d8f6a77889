// The change to the port also waits for what its windows show first.
#pragma once

#include "scenes/scene_load_manager.h"

class LobbySceneLoad : public SceneLoadBase {
public:
    explicit LobbySceneLoad(std::string sceneName);

private:
    void OnAllLoaded() override;
};
