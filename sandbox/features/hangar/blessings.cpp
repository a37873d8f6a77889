// A ship has at most one blessing. Each of its levels costs a ship of the same kind, or fragments.
#include "config/ship_blessing_info_raw.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/ship/ship_blessing.pb.h"
#include "rules/blessing_prices.h"
#include "sandbox/books/books.h"
#include "sandbox/books/ships.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

// Gives a ship its blessing, raises the blessing's level, or swaps it for another blessing. Each
// handler loads the ship as an item, checks whether it is already blessed, and ends in
// SetBlessing, which writes the combined id to both the answer and the ship. Blessing and
// upgrading share PayForBlessing, which turns offered ships and fragments into levels and takes
// them, while a change has a price of its own.
constexpr int kIdsOfBlessing = 100;  // a ship stores the blessing's id * 100 + its level

// The division drops the level, so 703 and 700 both find blessing 7, and the level that a client
// sends with the id has no effect.
const ship_blessing_info_raw& BlessingOrRefuse(uint32_t levelId, const ShipItemData& ship) {
    const auto& blessing = RowOrRefuse<ship_blessing_info_raw>(levelId / kIdsOfBlessing);
    if (!blessing.Enabled() || ship.Rarity() < blessing.rarity_limit)
        Refuse(protocol::RcBlessingNotAllow, "blessing {} is not for this ship", blessing.id);
    return blessing;
}

// Returns the blessing's new level.
template <class Request>
int PayForBlessing(Player& player, const Request& request, const ShipItemData& ship, protocol::ItemChgSource source) {
    const BlessingFragments fitting = BlessingFragmentsFor(ship);
    // The id of the special item comes from the request, so the loop below must check it against
    // the fragments that fit this ship.
    const Items fragments{{fitting.commonItemId, request.food_item_cnt()},
                          {request.special_item_id(), request.special_item_cnt()}};
    // Each offered ship is worth one level. The fragments are added in the loop.
    int64_t level = ship.BlessingLv() + request.ship_food_size();
    for (const Item& offered : fragments) {
        // An unused kind of fragment is skipped before the checks, so its id may be left unset.
        if (offered.count == 0) continue;
        const bool fits = offered.id == fitting.commonItemId || offered.id == fitting.boundItemId;
        // perLevel is compared with zero before it is used as a divisor. If it is 20, then 40
        // fragments add two levels and 30 are refused.
        if (!fits || fitting.perLevel == 0 || offered.count % fitting.perLevel != 0)
            Refuse(protocol::RcItemNotFound, "{} of item {} do not bless it", offered.count, offered.id);
        level += offered.count / fitting.perLevel;
    }
    // An unchanged level means that the offers add nothing. Both limits are tested before anything
    // is taken from the player.
    if (level == ship.BlessingLv() || level > ship.MaxAvailableBlessingLv())
        Refuse(protocol::RcBlessingNotAllow, "it cannot reach level {}", level);
    Pay(player, fragments, source);
    UseUpSisterShips(player, request.ship_food(), request.ship_id());
    return static_cast<int>(level);
}

// The ship is found through the answer's ship_id, so a handler must fill that in before it calls
// this.
template <class Answer>
void SetBlessing(Player& player, int blessingId, int level, Answer& answer) {
    // Blessing 7 at level 3 becomes 7 * 100 + 3 = 703.
    answer.set_ship_blessing_lv_id(blessingId * kIdsOfBlessing + level);
    ShipOrRefuse(player, answer.ship_id()).set_ship_blessing_lv_id(answer.ship_blessing_lv_id());
}

void BlessShip(Player& player, const protocol::ShipBlessingReqMsg& request, protocol::ShipBlessingAckMsg& answer) {
    answer.set_ship_id(request.ship_id());
    const auto ship = ShipAsItem(player, request.ship_id());
    if (ship->BlessingLvId() != 0) Refuse(protocol::RcAlready, "it has a blessing");
    const int blessingId = BlessingOrRefuse(request.ship_blessing_lv_id(), *ship).id;
    // The payment is an argument of the call, so it has succeeded before SetBlessing stores
    // anything.
    SetBlessing(player, blessingId, PayForBlessing(player, request, *ship, protocol::IcsShipBlessing), answer);
}

void UpgradeBlessing(Player& player, const protocol::ShipBlessingUpgradeReqMsg& request,
                     protocol::ShipBlessingUpgradeAckMsg& answer) {
    answer.set_ship_id(request.ship_id());
    const auto ship = ShipAsItem(player, request.ship_id());
    if (ship->BlessingLvId() == 0) Refuse(protocol::RcNeedBlessing, "it has no blessing");
    SetBlessing(player, ship->BlessingId(), PayForBlessing(player, request, *ship, protocol::IcsShipBlessingLvUp),
                answer);
}

// The new blessing has the same level.
void ChangeBlessing(Player& player, const protocol::ShipBlessingChangeReqMsg& request,
                    protocol::ShipBlessingChangeAckMsg& answer) {
    answer.set_ship_id(request.ship_id());
    const auto ship = ShipAsItem(player, request.ship_id());
    if (ship->BlessingLvId() == 0) Refuse(protocol::RcNeedBlessing, "it has no blessing");
    const auto& blessing = BlessingOrRefuse(request.ship_blessing_lv_id(), *ship);
    if (blessing.id == ship->BlessingId()) Refuse(protocol::RcAlready, "it has this blessing");
    // A change can be free: Pay is called only if there is a price.
    if (const auto price = PriceOfBlessingChange(*ship, blessing))
        Pay(player, {ToItem(*price)}, protocol::IcsShipBlessingChange);
    SetBlessing(player, blessing.id, ship->BlessingLv(), answer);
}

GATHERED(Handlers& handlers) {
    handlers.Add(BlessShip);
    handlers.Add(UpgradeBlessing);
    handlers.Add(ChangeBlessing);
}

}  // namespace
}  // namespace sandbox
