// The port: what belongs to it is made when its scene has loaded, and goes with it.
#pragma once

#include "framework/assets/asset_load_kit.h"
#include "ui/framework/scene_view.h"

class LobbyCameraController;
class LobbySceneShipManager;
class LobbyShipManager;

class LobbySceneView : public SceneView {
public:
    LobbyCameraController* MainCamera() const;         // null before the scene is there
    AssetLoadKit& LoadKit() { return mAssetLoadKit; }  // for assets that are needed as long as the port is
    LobbyShipManager* ShipManager() const { return mLobbyShipManager.get(); }
    ::LobbySceneShipManager* LobbySceneShipManager() const { return mLobbySceneShipManager.get(); }

private:
    void BeginInit() override;
    void BeginExit() override;

    std::shared_ptr<LobbyShipManager> mLobbyShipManager;
    std::shared_ptr<::LobbySceneShipManager> mLobbySceneShipManager;
    AssetLoadKit mAssetLoadKit;
};
