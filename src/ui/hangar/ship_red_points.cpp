/*
 * Decides when the red points for ships are visible. The one for new ships keeps a cached answer
 * and renews it on events of the ship bag; the others ask the services at each call of GetVisible.
 */
#include "ui/hangar/ship_red_points.h"

#include <algorithm>
#include <set>

#include "config/fragment_info_raw.h"
#include "config/item_raw.h"
#include "config/ship_info_raw.h"
#include "services/bag/universal_bag_service.h"
#include "services/hangar/mastery_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"

bool ShipIndexRedPointController::HasNewShip() {
    std::set<int> nations;
    // Asks the service once per nation, since insert reports true only for a nation's first ship.
    // Ships of nations 1, 1 and 2 need at most two queries.
    for (const ship_info_raw* ship : ship_info_raw::GetDataList())
        if (nations.insert(ship->nation).second && Service<ShipBagService>().IsNewShipByNation(ship->nation))
            return true;
    return false;
}

void ShipIndexRedPointController::SetHasNewShip(bool has) {
    mHasNewShip = has;
    Refresh();
}

void ShipIndexRedPointController::OnRegister() {
    mHasNewShip = HasNewShip();
    Service<ShipBagService>().OnNewShipUnlock.Add(this, [this](int) { SetHasNewShip(true); });
    // Viewing one ship may leave others new, so this asks again, whereas an unlock can simply set
    // true.
    Service<ShipBagService>().OnReadNewShip.Add(this, [this](int) { SetHasNewShip(HasNewShip()); });
}

void ShipIndexRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    Service<ShipBagService>().OnNewShipUnlock.Remove(this);
    Service<ShipBagService>().OnReadNewShip.Remove(this);
}

bool ShipMasteryRedPointController::GetVisible() {
    return std::ranges::any_of(Service<ShipBagService>().GetAllShip(), IsShowShipMasteryHint);
}

bool FragmentPointController::GetVisible() { return Service<ShipBagService>().IsFragmentRedDotShow(); }

bool FragmentTabPointController::GetVisible() {
    const item_raw* item = item_raw::GetData(mFragmentItemId);
    // A ship that is already built hides the dot, even if new fragments arrived.
    if (!item || Service<ShipBagService>().IsFragmentShipBuilt(item->p1)) return false;
    UniversalBagData& bag = Service<UniversalBagService>().Data();
    const fragment_info_raw* fragment = fragment_info_raw::GetData(item->p2);
    // With a need_num of 50, 50 fragments suffice; with 49, the dot depends on the list of latest
    // fragments.
    return (fragment && bag.GetItemAmount(item->id) >= fragment->need_num) ||
           std::ranges::count(bag.LatestReceivedFragmentList, item->id) > 0;
}
