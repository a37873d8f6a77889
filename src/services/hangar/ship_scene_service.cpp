/*
 * Keeps which ship scenes the player owns, which one is in use and which are still marked as new.
 * Login replaces this state. The Send methods change nothing themselves: ownership and selection
 * wait for the server's answer or notice, whose handler updates mData before raising its event.
 */
#include "services/hangar/ship_scene_service.h"

#include <algorithm>

#include "config/scene_info_raw.h"
#include "protocol/player/login.pb.h"
#include "services/service_manager.h"

void ShipSceneService::InitOnLogin(const protocol::PlayerLoginAckMsg& msg) {
    // The empty list drops the marks for new scenes, which last only until the next login.
    mData = {msg.player_assets().scenes(), {}};
}

void ShipSceneService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&ShipSceneService::OnBuySceneAckMsg);
    RegisterOnMessageReceived(&ShipSceneService::OnSceneChgAckMsg);
    RegisterOnMessageReceived(&ShipSceneService::OnGetNewSceneNtfMsg);
}

std::string ShipSceneService::GetCurrentShipSceneName() const {
    const scene_info_raw* row = scene_info_raw::GetData(CurrentSelectedSceneId());
    // Also covers a selected id that has no row. The table must not be empty, or at() throws.
    return (row ? row : scene_info_raw::GetDataList().at(0))->scene_name;
}

bool ShipSceneService::IsHasScene(int sceneId) const {
    return std::ranges::count(mData.Scenes.scenes(), static_cast<uint32_t>(sceneId));
}

bool ShipSceneService::IsNewScene(int sceneId) const { return std::ranges::count(mData.NewScene, sceneId); }

void ShipSceneService::ReadNewScene(int sceneId) {
    const auto found = std::ranges::find(mData.NewScene, sceneId);
    // Scenes that are not marked as new are ignored; erase must not be given end().
    if (found != mData.NewScene.end()) mData.NewScene.erase(found);
}

Reply<protocol::BuySceneAckMsg> ShipSceneService::SendBuySceneReqMsg(int sceneId) {
    protocol::BuySceneReqMsg request;
    request.set_scene_id(sceneId);
    return Send<protocol::BuySceneAckMsg>(request);
}

Reply<protocol::SceneChgAckMsg> ShipSceneService::SendSceneChgReqMsg(int sceneId) {
    protocol::SceneChgReqMsg request;
    request.set_scene_id(sceneId);
    return Send<protocol::SceneChgAckMsg>(request);
}

void ShipSceneService::OnBuySceneAckMsg(const protocol::BuySceneAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        // A bought scene is put to use at once and, unlike one from a notice, is not marked as
        // new.
        mData.Scenes.set_using_scene(answer.scene_id());
        mData.Scenes.add_scenes(answer.scene_id());
    }
    OnBuySceneAckMsgRsp.Raise(answer);
}

void ShipSceneService::OnSceneChgAckMsg(const protocol::SceneChgAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) mData.Scenes.set_using_scene(answer.scene_id());
    OnSceneChgAckMsgRsp.Raise(answer);
}

// Marks the scene as new but leaves the current selection alone.
void ShipSceneService::OnGetNewSceneNtfMsg(const protocol::GetNewSceneNtfMsg& notice) {
    mData.NewScene.push_back(static_cast<int>(notice.scene_id()));
    mData.Scenes.add_scenes(notice.scene_id());
    OnGetNewSceneNtfMsgRsp.Raise(notice);
}

SERVICE(ShipSceneService, 50)
