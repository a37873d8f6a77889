// The scenes that the player can show his ships in: which he has, which is in use, and which he has not looked at yet.
#pragma once

#include "protocol/player/scene.pb.h"
#include "services/lobby_session_service.h"

struct ShipSceneData {
    protocol::SceneBag Scenes;
    std::vector<int> NewScene;  // of this login
};

class ShipSceneService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& msg) override;

    // --- State
    int CurrentSelectedSceneId() const { return static_cast<int>(mData.Scenes.using_scene()); }
    std::string GetCurrentShipSceneName() const;  // the table's first while he has chosen none
    bool IsHasScene(int sceneId) const;
    bool IsHasNewScene() const { return !mData.NewScene.empty(); }
    bool IsNewScene(int sceneId) const;
    void ReadNewScene(int sceneId);
    void ReadAllNewScene() { mData.NewScene.clear(); }

    // --- Requests
    Reply<protocol::BuySceneAckMsg> SendBuySceneReqMsg(int sceneId);  // it is in use at once
    Reply<protocol::SceneChgAckMsg> SendSceneChgReqMsg(int sceneId);

    // --- What the server has said, once the state follows it. Refusals too.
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
