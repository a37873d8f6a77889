// Fusion: while an activity offers a recipe, players can turn its ships and a fee into a new ship.
#include "base/entries.h"
#include "config/fusion_info_raw.h"
#include "config/fusion_need_ships_raw.h"
#include "config/ship_info_raw.h"
#include "protocol/operator_data/event_config.pb.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/books.h"
#include "sandbox/books/ships.h"
#include "sandbox/features/hangar/deeds.h"
#include "sandbox/handlers.h"
#include "sandbox/published.h"

namespace sandbox {
namespace {

constexpr int kOnceOnlyFusion = 1;

// An activity counts if it is running and its published configuration names this recipe; one
// without a configuration is passed over.
bool IsFusionOnOffer(Player& player, uint32_t fusionId) {
    return std::ranges::any_of(RunningActivities(player, protocol::AtFusion), [=](const auto* activity) {
        const auto offer =
            Published().Activity<protocol::FusionActivityInfoConfigs>(activity->activity_head().activity_id());
        return offer && offer->fusion_id() == fusionId;
    });
}

// Looks one level deep, at the root's own ingredients. An ingredient qualifies if its row has a
// positive next and its ship is what the recipe makes; the value of next is not compared with the
// recipe's id.
bool MakesIngredientOf(const fusion_info_raw& recipe, const fusion_info_raw& root) {
    return std::ranges::any_of(root.need_ships, [&](int id) {
        const auto& need = RowOrRefuse<fusion_need_ships_raw>(id);
        return need.next > 0 && need.ship_id == recipe.fusion_target;
    });
}

void RefuseUnlessFit(const protocol::ShipInfo& ship, const fusion_need_ships_raw& need) {
    const auto rank = static_cast<uint32_t>(need.ship_ascend_rank);
    // Both rank and ascension must reach the needed rank, but the level matters only at exactly
    // that rank. If a slot needs rank 3 and level 40, a ship of rank 3 and level 39 is refused,
    // while one of rank 4 and level 1 passes if its ascension is at least 3.
    if (static_cast<int>(ship.cfg_id()) != need.ship_id || ship.rank() < rank || ship.ascension_lv() < rank ||
        (ship.rank() == rank && static_cast<int>(ship.lv()) < need.ship_lv))
        Refuse(protocol::RcShipNotMatch, "ship {} is not what slot {} needs", ship.id(), need.id);
}

// Returns a reference into the player's own data, so changing the entry changes the player's
// record.
protocol::ShipFusionInfo& TimesFused(Player& player, uint32_t fusionId) {
    auto& done = *player.Assets().mutable_ships()->mutable_fusions();
    return FindOrAddEntry(done, fusionId, &protocol::ShipFusionInfo::fusion_id,
                          &protocol::ShipFusionInfo::set_fusion_id);
}

// Makes a ship that an activity offers, or a ship needed as an ingredient for it.
void FuseShips(Player& player, const protocol::ShipFusionReqMsg& request, protocol::ShipFusionAckMsg& answer) {
    const auto& recipe = RowOrRefuse<fusion_info_raw>(request.fusion_id());
    const auto& root = RowOrRefuse<fusion_info_raw>(request.root_fusion_id());
    if (!IsFusionOnOffer(player, root.id)) Refuse(protocol::RcActivityNotOpen, "no activity offers {}", root.id);
    // Comparing addresses tells whether both ids led to the same row, which is the case when the
    // player makes the offered ship itself.
    if (&recipe != &root && !MakesIngredientOf(recipe, root))
        Refuse(protocol::RcNoChildFusion, "{} makes nothing for {}", recipe.id, root.id);
    // Counted under the recipe made, not the root, so an ingredient's recipe has its own count.
    protocol::ShipFusionInfo& times = TimesFused(player, recipe.id);
    if (recipe.type == kOnceOnlyFusion && times.fusioned_times() > 0) Refuse(protocol::RcAlready, "it was used");
    times.set_fusioned_times(times.fusioned_times() + 1);
    *answer.mutable_fusion_info() = times;

    // The sizes must match because the loop below pairs ships with slots by position; the client
    // has to send the ships in the recipe's order.
    if (request.eat_ship_ids_size() != std::ssize(recipe.need_ships))
        Refuse(protocol::RcShipNotMatch, "it takes {} ships", recipe.need_ships.size());
    for (int i = 0; i < request.eat_ship_ids_size(); ++i)
        RefuseUnlessFit(ShipOrRefuse(player, request.eat_ship_ids(i)),
                        RowOrRefuse<fusion_need_ships_raw>(recipe.need_ships[i]));
    Pay(player, {{recipe.price_item, recipe.price_num}}, protocol::IcsFusionShip);
    UseUpShips(player, request.eat_ship_ids());
    // The new ship is built from its kind alone; no level or rank passes over from the ships used
    // up.
    ReceiveShip(player, NewShip(RowOrRefuse<ship_info_raw>(recipe.fusion_target)));
    Did(player, FusedShip{});
}

GATHERED(Handlers& handlers) { handlers.Add(FuseShips); }

}  // namespace
}  // namespace sandbox
