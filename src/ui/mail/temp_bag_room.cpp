/*
 * Decides whether the player has room for items and, if not, what is short. RoomFor judges one
 * item by its kind, asking the service that holds such items; kinds without a limit here have
 * enough room. IsRoomForAll uses it for a quick refusal, then compares the totals of crews,
 * accessories and ships with the free places.
 */
#include "ui/mail/temp_bag_room.h"

#include <optional>

#include "items/crew_item_data.h"
#include "items/item_kinds.h"
#include "protocol/item/item_types.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/crews/crew_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"

namespace {

TempBagRoom RoomForPoints(int itemId, int64_t amount) {
    UniversalBagData& bag = Service<UniversalBagService>().Data();
    if (bag.IsItemFull(itemId)) return TempBagRoom::NoPoints;
    // With room for 30, an amount of 50 gives ForSomePoints and 30 gives Enough.
    return bag.GetItemStockRemainingAmount(itemId) >= amount ? TempBagRoom::Enough : TempBagRoom::ForSomePoints;
}

// Returns std::nullopt if the item is neither a crew nor an accessory.
std::optional<bool> IsAccessory(const CommonItemData& item) {
    if (const auto* crew = dynamic_cast<const CrewItemData*>(&item)) return crew->IsAccessory();
    if (const auto* crew = dynamic_cast<const GenerationCrewItemData*>(&item)) return crew->IsAccessory();
    return std::nullopt;
}

TempBagRoom RoomForShip() {
    const ShipBagService& ships = Service<ShipBagService>();
    if (!ships.IsSlotFull()) return TempBagRoom::Enough;
    return ships.IsShipSlotAvaBuy() ? TempBagRoom::BerthToBuy : TempBagRoom::NoBerth;
}

}  // namespace

TempBagRoom RoomFor(const CommonItemData& item) {
    // Tests whether there is a value, not whether it is true: a crew that is no accessory holds
    // false and still gets here.
    if (const auto isAccessory = IsAccessory(item))
        return Service<CrewService>().FreePlaces(*isAccessory) > 0 ? TempBagRoom::Enough : TempBagRoom::NoQuarters;
    if (item.ItemType() == protocol::ITEM_TYPE_Ship) return RoomForShip();
    if (item.ItemType() == protocol::ITEM_TYPE_Refill && item.ItemSubType() == protocol::ItemSubRaidPoint)
        return RoomForPoints(item.CfgId(), item.Amount);
    if (item.ItemType() == protocol::ITEM_TYPE_ResPkg) {
        const item_raw& package = *item.ItemBaseData();
        // A package is judged by its content: three packages with 20 points each need room for 60.
        // Unknown content counts as enough room.
        const item_raw* content = item_raw::GetData(package.p1);
        if (content && content->subtype == protocol::ItemSubRaidPoint)
            return RoomForPoints(content->id, package.p2 * item.Amount);
    }
    return TempBagRoom::Enough;
}

bool IsRoomForAll(const CommonItemList& items) {
    // RoomFor looks at each item alone: with one free berth, two ships pass it one by one, but
    // their total of 2 is refused below.
    int64_t crews = 0, accessories = 0, ships = 0;
    for (const auto& item : items) {
        if (RoomFor(*item) != TempBagRoom::Enough) return false;
        if (const auto isAccessory = IsAccessory(*item)) (*isAccessory ? accessories : crews) += item->Amount;
        else if (item->ItemType() == protocol::ITEM_TYPE_Ship) ships += item->Amount;
    }
    const CrewService& quarters = Service<CrewService>();
    return crews <= quarters.FreePlaces(false) && accessories <= quarters.FreePlaces(true) &&
           ships <= Service<ShipBagService>().GetRemainingSlotNum();
}
