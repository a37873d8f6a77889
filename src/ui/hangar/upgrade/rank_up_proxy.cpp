/*
 * Gathers and submits the materials for one ship's rank-up. Candidates share the ship's current
 * rank, and the ship itself is left out. The selection may grow up to that rank and must match it
 * exactly before the upgrade is possible.
 */
#include "ui/hangar/upgrade/rank_up_proxy.h"

#include "items/item_kinds.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "ui/common/ask_server.h"
#include "ui/hangar/upgrade/upgrade_stock.h"

bool IsReadyToRankUp(const ShipItemData& ship) {
    return ship.LevelRankAttribute().IsLevelMax && !ship.LevelRankAttribute().IsRankMax;
}

ShipUpgradeItems ShipRankUpViewProxy::FindMaterials() const {
    ShipUpgradeItems entries;
    const int rank = Ship()->Star();
    for (const auto& ship : Service<ShipBagService>().GetAllShip(ShipSortType()))
        if (ship->Id() != Ship()->Id() && ship->Star() == rank) entries.push_back(MakeUpgradeItem(ship));
    for (const auto& stack : Service<UniversalBagService>().Data().GetItems(protocol::ITEM_TYPE_ShipRankup))
        if (stack->ItemBaseData()->p1 == rank) AddEachUnit(entries, *stack);
    return entries;
}

bool ShipRankUpViewProxy::CheckCanSelectMoreItem() const {
    // A ship of rank 3 accepts another pick while 0 to 2 are selected, and IsCanRankUp holds at 3.
    return Ship() && IsReadyToRankUp(*Ship()) && SelectedCount() < Ship()->Star();
}

bool ShipRankUpViewProxy::IsCanRankUp() const {
    return Ship() && IsReadyToRankUp(*Ship()) && SelectedCount() == Ship()->Star();
}

Task<bool> ShipRankUpViewProxy::SendRankUpAck() {
    if (Materials().empty()) co_return false;
    KeepBeforeShip();
    // The ship and its food are fixed before the first wait, so the request matches what was
    // selected even if the selection changes meanwhile.
    const auto ship = Ship();
    const CommonItemList food = SelectedItems();
    const auto locks = co_await MakeReadyForUse(SelectedShips(), ship_rank_info::GetCostItem(ship.get()));
    if (!locks) {
        TellSelection();
        co_return false;
    }
    const auto answer = co_await AskServer(Service<ShipBagService>().SendShipRankLvUpReqMsg(*ship, food));
    // Locks are restored whether or not the server accepted the request.
    LockAgain(*locks);
    if (answer) SetShip(ship);
    co_return answer.has_value();
}
