// The scenes in which ships can be shown.
#pragma once

#include "protocol/player/scene.pb.h"
#include "services/lobby_session_service.h"

struct ShipSceneData {
    protocol::SceneBag Scenes;
    std::vector<int> NewScene;
};

class ShipSceneService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& msg) override;

    // --- State
    int CurrentSelectedSceneId() const { return static_cast<int>(mData.Scenes.using_scene()); }
    std::string GetCurrentShipSceneName() const;  // the first in the table if none was chosen
    bool IsHasScene(int sceneId) const;
    bool IsHasNewScene() const { return !mData.NewScene.empty(); }
    bool IsNewScene(int sceneId) const;
    void ReadNewScene(int sceneId);
    void ReadAllNewScene() { mData.NewScene.clear(); }

    // --- Requests
    Reply<protocol::BuySceneAckMsg> SendBuySceneReqMsg(int sceneId);  // also selects the scene
    Reply<protocol::SceneChgAckMsg> SendSceneChgReqMsg(int sceneId);

    // --- Raised after the state was updated, also for refusals
    Event<const protocol::BuySceneAckMsg&> OnBuySceneAckMsgRsp;
    Event<const protocol::SceneChgAckMsg&> OnSceneChgAckMsgRsp;
    Event<const protocol::GetNewSceneNtfMsg&> OnGetNewSceneNtfMsgRsp;

private:
    void RegisterResponseMessages() override;
    void OnBuySceneAckMsg(const protocol::BuySceneAckMsg& answer);
    void OnSceneChgAckMsg(const protocol::SceneChgAckMsg& answer);
    void OnGetNewSceneNtfMsg(const protocol::GetNewSceneNtfMsg& notice);

    ShipSceneData mData;
};
