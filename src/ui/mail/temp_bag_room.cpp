#include "ui/mail/temp_bag_room.h"

#include "items/crew_item_data.h"
#include "items/item_kinds.h"
#include "protocol/item/item_types.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/crews/crew_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"

namespace {

// Of all orders, only those for raids are lost beyond their limit.
TempBagRoom RoomForPoints(int itemId, int64_t amount) {
    UniversalBagData& bag = Service<UniversalBagService>().Data();
    if (bag.IsItemFull(itemId)) return TempBagRoom::NoPoints;
    return bag.GetItemStockRemainingAmount(itemId) >= amount ? TempBagRoom::Enough : TempBagRoom::ForSomePoints;
}

TempBagRoom RoomForCrew(bool isAccessory) {
    const CrewService& crews = Service<CrewService>();
    const bool isFull = isAccessory ? crews.IsAccessoryBagFull() : crews.IsCrewBagFull();
    return isFull ? TempBagRoom::NoQuarters : TempBagRoom::Enough;
}

TempBagRoom RoomForShip() {
    const ShipBagService& ships = Service<ShipBagService>();
    if (!ships.IsSlotFull()) return TempBagRoom::Enough;
    return ships.IsShipSlotAvaBuy() ? TempBagRoom::BerthToBuy : TempBagRoom::NoBerth;
}

}  // namespace

TempBagRoom RoomFor(const CommonItemData& item) {
    if (const auto* crew = dynamic_cast<const CrewItemData*>(&item)) return RoomForCrew(crew->IsAccessory());
    if (const auto* crew = dynamic_cast<const GenerationCrewItemData*>(&item)) return RoomForCrew(crew->IsAccessory());
    if (item.ItemType() == protocol::ITEM_TYPE_Ship) return RoomForShip();
    if (item.ItemType() == protocol::ITEM_TYPE_Refill && item.ItemSubType() == protocol::ItemSubRaidPoint)
        return RoomForPoints(item.CfgId(), item.Amount);
    if (item.ItemType() == protocol::ITEM_TYPE_ResPkg) {
        const item_raw& package = *item.ItemBaseData();
        const item_raw* content = item_raw::GetData(package.p1);
        if (content && content->subtype == protocol::ItemSubRaidPoint)
            return RoomForPoints(content->id, package.p2 * item.Amount);
    }
    return TempBagRoom::Enough;
}
