// Skins, flags and scenes for ships. Players can own each only once. They are not kept in the bag.
#include "config/item_raw.h"
#include "config/scene_info_raw.h"
#include "config/ship_flag_raw.h"
#include "config/ship_info_raw.h"
#include "config/ship_skin_raw.h"
#include "protocol/player/scene.pb.h"
#include "protocol/ship/ship_skins.pb.h"
#include "rules/ship_flags.h"
#include "sandbox/books/books.h"
#include "sandbox/books/ships.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

// Keeps the skins, flags and scenes that a player owns as lists of ids, and handles receiving,
// buying and using them. Items of these three types are tied to the Grant functions at
// registration, which add the id and notify the player. Skins and flags are bought through
// BuyLook, while scenes have their own purchase. The change handlers accept only owned looks and
// store the choice in the ship or, for scenes, in the player's assets.
constexpr int kForSale = 1;  // access_type of looks that are for sale

// Treats the list as a set and tells the caller whether the id was missing, which decides on a
// notice or a sale.
bool AddIfNew(google::protobuf::RepeatedField<uint32_t>& owned, uint32_t id) {
    const bool isNew = std::ranges::count(owned, id) == 0;
    if (isNew) owned.Add(id);
    return isNew;
}

// The item's relate_id is the id of the skin. The amount is ignored, since a second copy would add
// nothing, and a skin that is already owned causes no notice.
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

// Scenes have their own part of the assets, apart from the ships' skins and flags.
void GrantScene(Player& player, const item_raw& item, int64_t) {
    protocol::GetNewSceneNtfMsg notice;
    notice.set_scene_id(item.relate_id);
    if (AddIfNew(*player.Assets().mutable_scenes()->mutable_scenes(), item.relate_id)) player.Send(notice);
}

// A template, because the rows for skins and flags are different types that share the fields read
// here.
template <class Row>
void BuyLook(Player& player, const Row& row, google::protobuf::RepeatedField<uint32_t>& owned,
             protocol::ItemChgSource source) {
    // The order matters: AddIfNew changes the list, and it is reached only for a look that is for
    // sale. Its result doubles as the test for a look the player already has.
    if (row.access_type != kForSale || !AddIfNew(owned, row.id))
        Refuse(protocol::RcErr, "{} is not for sale to the player", row.id);
    Pay(player, {{row.buy_item, row.buy_item_num}}, source);
}

void BuySkin(Player& player, const protocol::BuyShipSkinReqMsg& request, protocol::BuyShipSkinAckMsg& answer) {
    answer.set_skin_id(request.skin_id());
    BuyLook(player, RowOrRefuse<ship_skin_raw>(request.skin_id(), protocol::RcShipSkinNotFound),
            *player.Assets().mutable_ships()->mutable_skins(), protocol::IcsBuySkin);
}

void BuyFlag(Player& player, const protocol::BuyShipFlagReqMsg& request, protocol::BuyShipFlagAckMsg& answer) {
    answer.set_flag_id(request.flag_id());
    BuyLook(player, RowOrRefuse<ship_flag_raw>(request.flag_id(), protocol::RcShipFlagNotFound),
            *player.Assets().mutable_ships()->mutable_flags(), protocol::IcsBuyFlag);
}

void ChangeSkin(Player& player, const protocol::ShipSkinChgReqMsg& request, protocol::ShipSkinChgAckMsg& answer) {
    answer.set_ship_id(request.ship_id());
    answer.set_skin_id(request.skin_id());
    protocol::ShipInfo& ship = ShipOrRefuse(player, request.ship_id());
    // Id 0 skips the checks for ownership and kind, so a request can clear the skin with it.
    if (const uint32_t id = request.skin_id(); id != 0) {
        if (std::ranges::count(player.Assets().ships().skins(), id) == 0)
            Refuse(protocol::RcShipSkinNotFound, "the player does not have skin {}", id);
        // The row names a kind of ship, so it is compared with cfg_id and not with the id of this
        // one ship.
        if (std::cmp_not_equal(RowOrRefuse<ship_skin_raw>(id).ship_id, ship.cfg_id()))
            Refuse(protocol::RcShipNotMatch, "skin {} is for another ship", id);
    }
    ship.set_skin_cfg_id(request.skin_id());
}

void ChangeFlags(Player& player, const protocol::ShipFlagChgReqMsg& request, protocol::ShipFlagChgAckMsg& answer) {
    answer.set_ship_id(request.ship_id());
    protocol::ShipInfo& ship = ShipOrRefuse(player, request.ship_id());
    // Fewer flags than slots are accepted. The new list replaces the old one as a whole, so flags
    // beyond its end are gone.
    if (request.flags_size() > kFlagSlots) Refuse(protocol::RcShipFlagPos, "a ship has {} slots for flags", kFlagSlots);
    // The position in the list is the slot. In the list 5, 0, 9 the zero leaves slot 1 empty and
    // keeps flag 9 in slot 2.
    for (int slot = 0; slot < request.flags_size(); ++slot) {
        const uint32_t id = request.flags(slot);
        if (id == 0) continue;
        if (std::ranges::count(player.Assets().ships().flags(), id) == 0)
            Refuse(protocol::RcShipFlagNotFound, "the player does not have flag {}", id);
        // Whether a flag fits depends on the ship's kind and also on the slot. The ship is changed
        // only after the loop, so one unfit flag leaves its old flags in place.
        if (!FlagFits(RowOrRefuse<ship_flag_raw>(id), RowOrRefuse<ship_info_raw>(ship.cfg_id()), slot))
            Refuse(protocol::RcShipNotMatch, "flag {} does not fit there", id);
    }
    *answer.mutable_flags() = *ship.mutable_flags() = request.flags();
}

// Registered both for new players and for loading, so it must leave a finished state alone: an
// owned scene is not added again, and a scene in use is kept. The first row of the table is the
// default, so the table must not be empty.
void GiveFirstScene(Player& player) {
    const int first = scene_info_raw::GetDataList().at(0)->id;
    auto& scenes = *player.Assets().mutable_scenes();
    AddIfNew(*scenes.mutable_scenes(), first);
    if (scenes.using_scene() == 0) scenes.set_using_scene(first);
}

// The cast gives the id the same unsigned type as the list's elements. A count above zero becomes
// true.
bool HasScene(Player& player, const scene_info_raw& scene) {
    return std::ranges::count(player.Assets().scenes().scenes(), static_cast<uint32_t>(scene.id));
}

void ChangeScene(Player& player, const protocol::SceneChgReqMsg& request, protocol::SceneChgAckMsg& answer) {
    answer.set_scene_id(request.scene_id());
    const auto& scene = RowOrRefuse<scene_info_raw>(request.scene_id());
    if (!HasScene(player, scene)) Refuse(protocol::RcErr, "the player does not have scene {}", scene.id);
    player.Assets().mutable_scenes()->set_using_scene(scene.id);
}

void BuyScene(Player& player, const protocol::BuySceneReqMsg& request, protocol::BuySceneAckMsg& answer) {
    answer.set_scene_id(request.scene_id());
    const auto& scene = RowOrRefuse<scene_info_raw>(request.scene_id());
    // A price of zero or less marks a scene that is not sold, so it cannot be had for nothing
    // here.
    if (HasScene(player, scene) || scene.consume_item_num <= 0)
        Refuse(protocol::RcErr, "scene {} is not for sale to the player", scene.id);
    Pay(player, {{scene.consume_item, scene.consume_item_num}}, protocol::IcsBuyScene);
    // HasScene has ruled out a duplicate, so the id is added without another search.
    player.Assets().mutable_scenes()->add_scenes(scene.id);
    // A bought scene is put to use at once, unlike a bought skin or flag, which waits for a change
    // request.
    player.Assets().mutable_scenes()->set_using_scene(scene.id);
}

GATHERED(Handlers& handlers) {
    handlers.onNewPlayer.Add(GiveFirstScene);
    handlers.onLoad.Add(GiveFirstScene);
    handlers.Add(BuySkin);
    handlers.Add(BuyFlag);
    handlers.Add(ChangeSkin);
    handlers.Add(ChangeFlags);
    handlers.Add(ChangeScene);
    handlers.Add(BuyScene);
    handlers.itemTypes[protocol::ITEM_TYPE_Skin] = GrantSkin;
    handlers.itemTypes[protocol::ITEM_TYPE_Flag] = GrantFlag;
    handlers.itemTypes[protocol::ITEM_TYPE_Scene] = GrantScene;
}

}  // namespace
}  // namespace sandbox
