// Skins, flags and the scenes that ships are shown in. He has each once, outside of the bag.
#include "config/item_raw.h"
#include "protocol/battle/battle_team.pb.h"
#include "protocol/player/scene.pb.h"
#include "protocol/ship/ship_skins.pb.h"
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

GATHERED(Handlers& handlers) {
    handlers.itemTypes[protocol::ITEM_TYPE_Skin] = GrantSkin;
    handlers.itemTypes[protocol::ITEM_TYPE_Flag] = GrantFlag;
    handlers.itemTypes[protocol::ITEM_TYPE_Scene] = GrantScene;
}

}  // namespace
}  // namespace sandbox
