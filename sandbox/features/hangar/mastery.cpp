// Ships spend scrolls on the nodes of their mastery tree, by the rules of the client (ShipMasteryData).
#include "config/mastery_info_raw.h"
#include "config/system_config.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "items/ship_mastery_data.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/level.h"
#include "sandbox/books/ships.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

// Lets a ship unlock masteries, take them all back, or receive all its scrolls. Scrolls are
// counters in the ship itself: left_cnt falls when a mastery is unlocked and returns to total_cnt
// on a reset. ShipMasteryData works out the state of each node, and this check turns each state
// except UnlockEnable into a refusal with its own code. Unlocking spends the ship's scrolls
// directly, while paid resets and the purchase of scrolls go through Pay.
void RefuseUnlessUnlockable(const ShipMasteryData& tree, const ShipMasteryItemData& node) {
    if (node.MasteryItemRaw->is_closed) Refuse(protocol::RcConfig, "mastery {} is closed", node.ItemId);
    if (tree.IsBranchDisable(node.MasteryType)) Refuse(protocol::RcNatureBranchCntMax, "it has two other branches");
    // The cases need no break because Refuse does not return. Without a default, a compiler can
    // warn when a new state is not handled here.
    switch (node.ItemState) {
        case MasteryItemState::Unlocked: Refuse(protocol::RcAlready, "it has mastery {}", node.ItemId);
        case MasteryItemState::Disable: Refuse(protocol::RcNatureRowCntMax, "the row of {} is full", node.ItemId);
        case MasteryItemState::Locked: Refuse(protocol::RcShipCondition, "it has not reached {}", node.ItemId);
        case MasteryItemState::UnlockDisable: Refuse(protocol::RcItemNotEnough, "it lacks the scrolls");
        case MasteryItemState::UnlockEnable: break;
    }
}

void UnlockMastery(Player& player, const protocol::ShipNatureUnlockReqMsg& request,
                   protocol::ShipNatureUnlockAckMsg& answer) {
    answer.set_ship_id(request.ship_id());
    answer.set_nature_id(request.nature_id());
    RefuseUnlessOpen(player, protocol::SysShipTalent);
    ShipMasteryData tree;
    // The tree has to be filled from the ship before a node is looked up, as the states of the
    // nodes depend on the ship.
    tree.SetMasteryData(ShipAsItem(player, request.ship_id()), false);
    const ShipMasteryItemData* node = tree.GetItemData(static_cast<int>(request.nature_id()));
    // The id comes from the request, so a missing node must be refused before it is dereferenced.
    if (!node) Refuse(protocol::RcConfig, "there is no mastery {}", request.nature_id());
    // This is also the check that there are enough scrolls. The subtraction below relies on it and
    // has none of its own.
    RefuseUnlessUnlockable(tree, *node);

    protocol::ShipInfo& ship = ShipOrRefuse(player, request.ship_id());
    const Item price = ToItem(*node->UnlockPriceData());
    // The scroll items have consecutive ids, and the distance from the first is the index of the
    // counter. If the first were 100, item 102 would use counter 2.
    auto& scrolls = ship.mutable_nature_scrolls()->at(static_cast<int>(price.id) - kFirstMasteryScroll);
    scrolls.set_left_cnt(scrolls.left_cnt() - static_cast<int>(price.count));
    ship.add_natures(request.nature_id());
    *answer.mutable_nature_scrolls() = ship.nature_scrolls();
}

void ResetMasteries(Player& player, const protocol::ShipNatureResetReqMsg& request,
                    protocol::ShipNatureResetAckMsg& answer) {
    answer.set_ship_id(request.ship_id());
    protocol::ShipInfo& ship = ShipOrRefuse(player, request.ship_id());
    if (ship.natures().empty()) Refuse(protocol::RcAlready, "it has no masteries");
    // The first reset is free, as the counter is still 0. It is raised only after this test, so
    // the second reset is the first one paid for.
    if (ship.reset_nature_times() > 0)
        Pay(player, {ToItem(*ShipMasteryData::ResetPriceData())}, protocol::IcsShipResetNature);
    ship.clear_natures();
    // Spent scrolls come back in full: a counter with 3 left of 10 in total is at 10 again.
    for (auto& scrolls : *ship.mutable_nature_scrolls()) scrolls.set_left_cnt(scrolls.total_cnt());
    ship.set_reset_nature_times(ship.reset_nature_times() + 1);
    answer.set_reset_nature_times(ship.reset_nature_times());
}

void BuyAllScrolls(Player& player, const protocol::BuyAllShipNatureScrollReqMsg& request,
                   protocol::BuyAllShipNatureScrollAckMsg& answer) {
    answer.set_ship_id(request.ship_id());
    // Refused before payment, since a ship with all scrolls would gain nothing.
    if (ShipAsItem(player, request.ship_id())->MasteryInfoData()->IsGetAllScrolls())
        Refuse(protocol::RcAlready, "it has all scrolls");
    Pay(player, {ToItem(*ShipMasteryData::BuyAllResPriceData())}, protocol::IcsBuyAllShipNatureScroll);
    protocol::ShipInfo& ship = ShipOrRefuse(player, request.ship_id());
    // The answer gets one number for each kind, in the order of the ship's counters. It is what
    // AddScrolls returns, not the maximum passed to it.
    for (int kind = 0; kind < ship.nature_scrolls_size(); ++kind)
        answer.add_add_scroll_cnt(AddScrolls(ship, kind, SystemConfig::ScrollMaxCountArray.at(kind)));
}

GATHERED(Handlers& handlers) {
    handlers.Add(UnlockMastery);
    handlers.Add(ResetMasteries);
    handlers.Add(BuyAllScrolls);
}

}  // namespace
}  // namespace sandbox
