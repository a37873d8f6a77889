// The player's own name and icon.
#include "protocol/player/role.pb.h"
#include "sandbox/handlers.h"
#include "sandbox/stored_players.h"

namespace sandbox {
namespace {

void Rename(Player& player, const protocol::RoleRenameReqMsg& request, protocol::RoleRenameAckMsg&) {
    if (request.name().empty()) Refuse(protocol::RcErr, "the name is empty");
    player.Role().set_name(request.name());
}

void ChangeIcon(Player& player, const protocol::RoleChgIconReqMsg& request, protocol::RoleChgIconAckMsg&) {
    auto& icon = *player.data.mutable_base_info()->mutable_icon();
    icon.set_icon(request.icon_item_cfg_id());
    icon.mutable_icon_frame()->set_frame(request.avatar_frame_cfg_id());
}

void NotePowers(Player& player, const protocol::RolePowerChgNtfMsg& notice) {
    auto& powers = *player.Role().mutable_powers();
    powers.Resize(protocol::PowerType_ARRAYSIZE, 0);
    for (const auto& change : notice.role_powers())
        if (protocol::PowerType_IsValid(change.power_type())) powers.Set(change.power_type(), change.power());
}

void AddStoredProfile(Player& player, const StoredRow& row) {
    player.Role().set_lv(row.Number("level", 1));
    player.data.mutable_base_info()->mutable_icon()->set_icon(row.Number("avatar", 1));
}

void AddStoredShip(Player& player, const StoredRow& row) {
    auto& ships = *player.Assets().mutable_ships();
    auto& ship = *ships.add_ships();
    ship.set_id(ships.ships_size());
    ship.set_cfg_id(row.Number("ship"));
    ship.set_rank(row.Number("rank", 1));
    ship.set_lv(row.Number("level", 1));
}

void AddStoredCrew(Player& player, const StoredRow& row) {
    auto& crews = *player.Assets().mutable_crews();
    auto& crew = *crews.add_crews();
    crew.set_id(crews.crews_size());
    crew.set_cfg_id(row.Number("crew"));
    crew.set_lv(row.Number("level", 1));
}

void AddStoredItem(Player& player, const StoredRow& row) {
    auto& item = *player.Assets().mutable_item_bag()->add_info();
    item.set_cfg_id(row.Number("item"));
    item.set_count(row.Number("count"));
}

GATHERED(Handlers& handlers) {
    handlers.Add(Rename);
    handlers.Add(ChangeIcon);
    handlers.Add(NotePowers);
    handlers.AddStoredRows("players", AddStoredProfile);
    handlers.AddStoredRows("ships", AddStoredShip);
    handlers.AddStoredRows("crews", AddStoredCrew);
    handlers.AddStoredRows("bag", AddStoredItem);
}

}  // namespace
}  // namespace sandbox
