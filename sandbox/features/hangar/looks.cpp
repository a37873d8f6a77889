// Skins, flags and the scenes that ships are shown in. He has each once, outside of the bag.
#include "config/item_raw.h"
#include "config/scene_info_raw.h"
#include "protocol/battle/battle_team.pb.h"
#include "protocol/player/scene.pb.h"
#include "protocol/ship/ship_skins.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

bool AddIfNew(google::protobuf::RepeatedField<uint32_t>& owned, uint32_t id) {
    const bool isNew = std::ranges::count(owned, id) == 0;
    if (isNew) owned.Add(id);
    return isNew;
}

void GrantSkin(Player& player, const item_raw& item, int64_t) {
    protocol::GetNewShipSkinNtfMsg notice;
    notice.set_skin_id(item.relate_id);
    if (AddIfNew(*player.Assets().mutable_ships()->mutable_skins(), item.relate_id)) player.Send(notice);
}

void GrantFlag(Player& player, const item_raw& item, int64_t) {
    protocol::GetNewShipFlagNtfMsg notice;
    notice.set_flag_id(item.relate_id);
    if (AddIfNew(*player.Assets().mutable_ships()->mutable_flags(), item.relate_id)) player.Send(notice);
}

void GrantScene(Player& player, const item_raw& item, int64_t) {
    protocol::GetNewSceneNtfMsg notice;
    notice.set_scene_id(item.relate_id);
    if (AddIfNew(*player.Assets().mutable_scenes()->mutable_scenes(), item.relate_id)) player.Send(notice);
}

// Everybody has the first.
bool HasScene(Player& player, const scene_info_raw& scene) {
    return &scene == scene_info_raw::GetDataList().front() ||
           std::ranges::count(player.Assets().scenes().scenes(), static_cast<uint32_t>(scene.id));
}

void ChangeScene(Player& player, const protocol::SceneChgReqMsg& request, protocol::SceneChgAckMsg& answer) {
    answer.set_scene_id(request.scene_id());
    const auto& scene = RowOrRefuse<scene_info_raw>(request.scene_id());
    if (!HasScene(player, scene)) Refuse(protocol::RcErr, "he does not have scene {}", scene.id);
    player.Assets().mutable_scenes()->set_using_scene(scene.id);
}

void BuyScene(Player& player, const protocol::BuySceneReqMsg& request, protocol::BuySceneAckMsg& answer) {
    answer.set_scene_id(request.scene_id());
    const auto& scene = RowOrRefuse<scene_info_raw>(request.scene_id());
    if (HasScene(player, scene) || scene.consume_item_num <= 0)
        Refuse(protocol::RcErr, "scene {} is not for sale to him", scene.id);
    Pay(player, {{scene.consume_item, scene.consume_item_num}}, protocol::IcsBuyScene);
    player.Assets().mutable_scenes()->add_scenes(scene.id);
    player.Assets().mutable_scenes()->set_using_scene(scene.id);
}

GATHERED(Handlers& handlers) {
    handlers.Add(ChangeScene);
    handlers.Add(BuyScene);
    handlers.itemTypes[protocol::ITEM_TYPE_Skin] = GrantSkin;
    handlers.itemTypes[protocol::ITEM_TYPE_Flag] = GrantFlag;
    handlers.itemTypes[protocol::ITEM_TYPE_Scene] = GrantScene;
}

}  // namespace
}  // namespace sandbox
