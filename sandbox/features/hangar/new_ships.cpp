// Ships that players request: their first one, and those built from fragments.
#include "config/fragment_info_raw.h"
#include "config/ship_info_raw.h"
#include "config/system_config.h"
#include "config/system_config_raw.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/ships.h"
#include "sandbox/features/tutorial.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

// Gives players ships in two ways: one choice from a fixed offer, and construction from fragments.
// Both create the ship with NewShip, hand it over with ReceiveShip, and leave a mark that later
// requests are checked against. For the choice it is rookie_ship, and for construction the list of
// kinds already built.
void ChooseFirstShip(Player& player, const protocol::SelectRookieShipReqMsg& request,
                     protocol::SelectRookieShipAckMsg&) {
    if (player.Role().rookie_ship() != 0) Refuse(protocol::RcAlready, "the player has chosen");
    if (std::ranges::count(SystemConfig::InitShipSystemConfigIds, request.rookie_ship_idx()) == 0)
        Refuse(protocol::RcShipCfg, "{} is not on offer", request.rookie_ship_idx());
    // The request names a row of the system config, and the value in that row is the kind of ship.
    // Storing the kind makes rookie_ship nonzero, which blocks a second choice.
    const auto kind = static_cast<int>(RowOrRefuse<system_config_raw>(request.rookie_ship_idx()).value);
    player.Role().set_rookie_ship(kind);
    ReceiveShip(player, NewShip(RowOrRefuse<ship_info_raw>(kind)));
    CompleteTutorials(player, protocol::TutorialPlayerSelectShip);
    CompleteTutorials(player, protocol::TutorialPlayerSelectShipInfo);
}

void BuildFromFragments(Player& player, const protocol::ShipFragmentReqMsg& request,
                        protocol::ShipFragmentAckMsg& answer) {
    answer.set_fragment_id(request.fragment_id());
    const auto& recipe = RowOrRefuse<fragment_info_raw>(request.fragment_id());
    auto& built = *player.Assets().mutable_ships()->mutable_fragmented_ships();
    // Used twice: to refuse a second ship from a recipe without if_repeat, and to keep a repeated
    // kind from being listed again.
    const bool wasBuilt = std::ranges::count(built, static_cast<uint32_t>(recipe.ship_id)) > 0;
    if (wasBuilt && !recipe.if_repeat) Refuse(protocol::RcAlready, "it can be built once");
    // Checked before Pay, so that a player without room keeps the fragments.
    if (!HasFreeBerth(player)) Refuse(protocol::RcMaxSlot, "the player has no free berth");
    Pay(player, {{recipe.need_item, recipe.need_num}}, protocol::IcsFragmentShip);
    if (!wasBuilt) built.Add(recipe.ship_id);
    ReceiveShip(player, NewShip(RowOrRefuse<ship_info_raw>(recipe.ship_id)));
}

GATHERED(Handlers& handlers) {
    handlers.Add(ChooseFirstShip);
    handlers.Add(BuildFromFragments);
}

}  // namespace
}  // namespace sandbox
