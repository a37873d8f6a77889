// Crews and accessories board ships for free, leave them for a price, and can be sold from the bag.
#include "config/crews_info_raw.h"
#include "config/ship_info_raw.h"
#include "items/ship_item_data.h"
#include "protocol/crew/crew.pb.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/books.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/ships.h"
#include "sandbox/features/crews/deeds.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

constexpr int kEveryNation = 99;

// Only adds the crew to the ship. The caller must already have taken it out of the bag or off its
// former ship, or it would exist twice.
void PostCrew(Player& player, uint32_t shipId, const protocol::CrewInfo& crew) {
    const auto ship = ShipAsItem(player, shipId);
    const crews_info_raw& kind = KindOf(crew);
    // Crews and accessories go through the same test: a ship holds one of them for each slot
    // number.
    for (const auto& other : CrewsAboard(player, shipId))
        if (KindOf(other).slot == kind.slot) Refuse(protocol::RcShipSlotEquiped, "post {} is taken", kind.slot);
    if (kind.IsAccessory() && !ship->IsAccessorySlotUnlock(kind.slot))
        Refuse(protocol::RcShipSlot, "post {} is locked", kind.slot);
    // Only accessories are bound to a nation; an ordinary crew may board any ship. Nation 99 fits
    // all ships.
    if (kind.IsAccessory() && kind.nation != kEveryNation && kind.nation != ship->ShipInfoRaw()->nation)
        Refuse(protocol::RcCrewNation, "the accessory is for another nation");
    PutAboard(player, shipId, crew);
    // The deed refers to the caller's crew and does not own it, so a listener that needs it later
    // must copy it.
    Did(player, PostedCrew{crew, shipId});
}

// Takes the crew off the ship and charges the price of its kind, unless an activity that waives it
// is running. The caller must put the returned crew somewhere, because it is now neither aboard
// nor in the bag.
protocol::CrewInfo Relieve(Player& player, uint32_t shipId, uint32_t crewId, protocol::ItemChgSource source) {
    const protocol::CrewInfo crew = TakeFromShip(player, shipId, crewId);
    if (RunningActivities(player, protocol::AtUnequipCrewNeedZeroMoney).empty())
        Pay(player, {{KindOf(crew).change_price_type, KindOf(crew).change_price}}, source);
    return crew;
}

void EquipCrew(Player& player, const protocol::EquipShipCrewReqMsg& request, protocol::EquipShipCrewAckMsg&) {
    PostCrew(player, request.ship_id(), TakeFromCrewBag(player, request.bag_crew_id()));
}

void ChangeCrew(Player& player, const protocol::ChangeEquipShipCrewReqMsg& request,
                protocol::ChangeEquipShipCrewAckMsg&) {
    // The old crew has to leave before PostCrew runs, which refuses a post that is taken. Only the
    // leaving crew costs something; boarding is free.
    const protocol::CrewInfo relief = TakeFromCrewBag(player, request.bag_crew_id());
    PutInCrewBag(player, Relieve(player, request.ship_id(), request.ship_crew_id(), protocol::IcsChangeEquipShipCrew));
    PostCrew(player, request.ship_id(), relief);
}

void UnequipCrew(Player& player, const protocol::UnequipShipCrewReqMsg& request, protocol::UnequipShipCrewAckMsg&) {
    PutInCrewBag(player, Relieve(player, request.ship_id(), request.ship_crew_id(), protocol::IcsUnequipShipCrew));
}

void UnequipAllCrews(Player& player, const protocol::OnekeyUnequipShipCrewReqMsg& request,
                     protocol::OnekeyUnequipShipCrewAckMsg&) {
    // Every crew is charged separately at the price of its own kind. The ship is looked up first,
    // so an unknown ship is refused before anything is taken off.
    for (const auto& crew : CrewsAboard(player, ShipOrRefuse(player, request.ship_id()).id()))
        PutInCrewBag(player, Relieve(player, request.ship_id(), crew.id(), protocol::IcsOnekeyUnequipShipCrew));
}

void MoveCrew(Player& player, const protocol::ExchangeEquipShipCrewReqMsg& request,
              protocol::ExchangeEquipShipCrewAckMsg&) {
    constexpr auto kSource = protocol::IcsExchangeEquipShipCrew;
    const protocol::CrewInfo crew = Relieve(player, request.ship_id(), request.ship_crew_id(), kSource);
    // A crew that stands in the way goes to the bag and not to the first ship, and its removal is
    // paid for as well. With the id 0 nobody is relieved, and PostCrew refuses if the post is
    // taken.
    if (request.dst_ship_crew_id() != 0)
        PutInCrewBag(player, Relieve(player, request.dst_ship_id(), request.dst_ship_crew_id(), kSource));
    PostCrew(player, request.dst_ship_id(), crew);
}

// Sends no notification about the crews, because the client removes them itself when it receives the answer.
void SellCrews(Player& player, const protocol::CrewSellReqMsg& request, protocol::CrewSellAckMsg& answer) {
    Items proceeds;
    auto& bag = *player.Assets().mutable_crews()->mutable_crews();
    for (const uint32_t id : request.ids()) {
        // Ship 0 stands for the bag, so crews aboard ships cannot be sold. The price is read
        // before the crew is erased. An id listed twice is no longer found the second time and is
        // refused.
        proceeds.push_back(SellPriceOf(CrewOrRefuse(player, 0, id)));
        bag.erase(std::ranges::find(bag, id, &protocol::CrewInfo::id));
    }
    // The proceeds are granted together after the loop. An automatic sale differs only in the
    // source that is recorded.
    Grant(player, proceeds, request.is_auto() ? protocol::IcsCrewAutoSell : protocol::IcsCrewSell);
    *answer.mutable_del_ids() = request.ids();
    Did(player, SoldCrews{request.ids_size()});
}

GATHERED(Handlers& handlers) {
    handlers.Add(EquipCrew);
    handlers.Add(ChangeCrew);
    handlers.Add(UnequipCrew);
    handlers.Add(UnequipAllCrews);
    handlers.Add(MoveCrew);
    handlers.Add(SellCrews);
}

}  // namespace
}  // namespace sandbox
