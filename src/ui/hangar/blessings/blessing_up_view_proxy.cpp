/*
 * Holds the rules and server requests behind raising or changing a ship's blessing. Materials are
 * other copies of the same ship and bundles of fragments, each counting as one level. The number
 * selected can therefore be added straight to the ship's level, both for checking limits and for
 * building level ids. A request captures its ship before waiting and sets it again only on
 * success.
 */
#include "ui/hangar/blessings/blessing_up_view_proxy.h"

#include <algorithm>

#include "config/ship_blessing_info_raw.h"
#include "config/system_config.h"
#include "items/item_kinds.h"
#include "protocol/item/item_bag_data.pb.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/ship/ship_blessing.pb.h"
#include "rules/blessing_prices.h"
#include "ui/common/ask_server.h"
#include "ui/hangar/upgrade/upgrade_stock.h"

namespace {

// Splits the fragments into bundles, each enough for one level. The last one contains the remainder.
void AddBundles(ShipUpgradeItems& entries, const CommonItemData& fragments, const BlessingFragments& needed) {
    // With 10 needed per level, 25 fragments become bundles of 10, 10 and 5, the last one Locked.
    // perLevel must be above 0, or the loop would never end; FindMaterials checks this.
    for (int64_t left = fragments.Amount; left > 0; left -= needed.perLevel) {
        const auto amount = static_cast<int>(std::min<int64_t>(left, needed.perLevel));
        entries.push_back(MakeUpgradeItem(CommonItemData::CreateCommonItemData(fragments.ItemBaseData(), amount)));
        const int id = fragments.CfgId();
        // The kind is tested first, so a short bundle of the wrong fragments is Mismatch, not
        // Locked.
        if (id != needed.commonItemId && id != needed.boundItemId)
            entries.back()->State = ShipUpgradeItemModelState::Mismatch;
        else if (amount < needed.perLevel) entries.back()->State = ShipUpgradeItemModelState::Locked;
    }
}

}  // namespace

int ShipBlessingUpViewProxy::GetSelectedBlessingLvId(int blessingId) const {
    // Blessing 12 at level 1 with 2 items selected gives 1203. Without a blessing or a ship the
    // result is 0.
    return blessingId == 0 || !Ship() ? 0 : blessingId * 100 + Ship()->BlessingLv() + SelectedCount();
}

// --- Materials

ShipUpgradeItems ShipBlessingUpViewProxy::FindMaterials() const {
    ShipUpgradeItems entries;
    if (!ship_blessing_info_raw::IsAvailableRarity(Ship()->Rarity())) return entries;
    // The ship itself is left out, so it can't be spent on its own raise.
    for (const auto& other : Service<ShipBagService>().GetAllShip(ShipSortType()))
        if (other != Ship() && other->ShipCfgId() == Ship()->ShipCfgId()) entries.push_back(MakeUpgradeItem(other));
    const BlessingFragments needed = BlessingFragmentsFor(*Ship());
    if (needed.perLevel > 0)
        for (const auto& fragments : Service<UniversalBagService>().Data().GetItems(protocol::ITEM_TYPE_ShipBlessingup))
            AddBundles(entries, *fragments, needed);
    return entries;
}

bool ShipBlessingUpViewProxy::CheckCanSelectMoreItem() const {
    // At level 2 with a limit of 4, one selected item leaves room for another, and two don't.
    return Ship() && Ship()->BlessingLv() + SelectedCount() < Ship()->MaxAvailableBlessingLv();
}

bool ShipBlessingUpViewProxy::NeedsHigherAscensionLevel() const {
    // True only if ascending could help: the selection is full, and the ship's limit is still
    // below the overall maximum.
    return Ship() && !CheckCanSelectMoreItem() && Ship()->MaxAvailableBlessingLv() < SystemConfig::MaxBlessingLevel &&
           ship_blessing_info_raw::IsAvailableRarity(Ship()->Rarity());
}

bool ShipBlessingUpViewProxy::IsCanBlessingUp() const {
    return Ship() && SelectedCount() > 0 && Ship()->BlessingLv() + SelectedCount() <= SystemConfig::MaxBlessingLevel;
}

// --- Requests

Task<bool> ShipBlessingUpViewProxy::SendShipBlessingUpgradeReq() {
    if (!Ship() || SelectedCount() == 0) co_return false;
    // Saves the old state before anything changes, so that the view can compare levels afterwards.
    KeepBeforeShip();
    // Ship, materials and level id are fixed before the first wait, because the page's selection
    // may change during it.
    const auto ship = Ship();
    const CommonItemList food = SelectedItems();
    const int levelId = GetSelectedBlessingLvId();
    const auto locks = co_await MakeReadyForUse(SelectedShips());
    if (!locks) {
        TellSelection();
        co_return false;
    }
    auto& ships = Service<ShipBagService>();
    // A first blessing sends the level id, which tells the server which blessing was chosen. Later
    // raises send only the materials.
    const bool isRaised = ship->BlessingLvId() < 1
                              ? (co_await AskServer(ships.SendShipBlessingReqMsg(*ship, food, levelId))).has_value()
                              : (co_await AskServer(ships.SendShipBlessingUpgradeReqMsg(*ship, food))).has_value();
    // Runs after a failed request too, so that the ships' locks are restored either way.
    LockAgain(*locks);
    if (isRaised) SetShip(ship);
    co_return isRaised;
}

Task<> ShipBlessingUpViewProxy::SendShipBlessingChangeReq(int blessingId) {
    const auto ship = Ship();
    if (!ship) co_return;
    // With nothing selected, blessing 7 on a ship at level 2 gives 702, so the new blessing starts
    // at the old one's level.
    const int levelId = GetSelectedBlessingLvId(blessingId);
    if (co_await AskServer(Service<ShipBagService>().SendShipBlessingChangeReqMsg(*ship, levelId))) SetShip(ship);
}
