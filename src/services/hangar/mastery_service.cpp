/*
 * Sends the requests to unlock masteries, reset them and buy scrolls, and applies the answers to
 * the player's ships. All three answers pass through TakeMasteryAnswer, which updates the ship in
 * ShipBagService before any event is raised, so listeners find the new state. The hints and the
 * mastery tree are computed from a ship on demand and are not stored here.
 */
#include "services/hangar/mastery_service.h"

#include "items/ship_item_data.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"

namespace {

// Returns the updated ship, or null if the server has refused or the player no longer has the ship.
template <class Answer>
MasteryService::Ship TakeMasteryAnswer(const Answer& answer) {
    // A refused request leaves the ship untouched.
    if (answer.ret() != protocol::RcOk) return nullptr;
    const auto ship = Service<ShipBagService>().GetShip(answer.ship_id());
    if (ship) ship->UpdateShipMasteryInfo(answer);
    return ship;
}

}  // namespace

bool IsShowShipMasteryHint(const std::shared_ptr<ShipItemData>& ship) {
    // The ship must not be null, as it is dereferenced without a test. Its mastery record may be
    // null, which means no hint.
    const ShipMasteryInfoData* record = ship->MasteryInfoData();
    // The tests on the record come first, because IsShowMasteryHint has to build a whole mastery
    // tree to answer.
    return record && !record->IsNoScrolls() && !record->IsAllUnlocked() &&
           Service<MasteryService>().IsShowMasteryHint(ship);
}

std::shared_ptr<ShipMasteryData> MasteryService::GetShipMasteryData(const Ship& ship) const {
    // Each call builds a new tree, so a tree that the caller already holds is not replaced by a
    // later call.
    auto tree = std::make_shared<ShipMasteryData>();
    tree->SetMasteryData(ship, false);
    return tree;
}

bool MasteryService::IsShowMasteryHint(const Ship& ship) const {
    // This tree serves only to compute the hint and is dropped on return.
    ShipMasteryData tree;
    tree.SetMasteryData(ship, true);
    return tree.IsShowHint();
}

void MasteryService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&MasteryService::OnGetBuyAllShipNatureScrollAckMsg);
    RegisterOnMessageReceived(&MasteryService::OnGetShipNatureResetAckMsg);
    RegisterOnMessageReceived(&MasteryService::OnGetShipNatureUnlockAckMsg);
}

Reply<protocol::ShipNatureUnlockAckMsg> MasteryService::SendShipMasteryUnlockReqMsg(uint32_t shipId, int masteryId) {
    protocol::ShipNatureUnlockReqMsg request;
    request.set_ship_id(shipId);
    request.set_nature_id(masteryId);
    return Send<protocol::ShipNatureUnlockAckMsg>(request);
}

void MasteryService::OnGetShipNatureUnlockAckMsg(const protocol::ShipNatureUnlockAckMsg& answer) {
    // Raised only if the unlock succeeded and the ship is still there. The event below is raised
    // for every answer, including refusals, and comes second.
    if (const Ship ship = TakeMasteryAnswer(answer)) OnShipUnlockMasteryListener.Raise(ship);
    OnShipNatureUnlockAckMsg.Raise(answer);
}

Reply<protocol::ShipNatureResetAckMsg> MasteryService::SendShipMasteryResetReqMsg(uint32_t shipId) {
    protocol::ShipNatureResetReqMsg request;
    request.set_ship_id(shipId);
    return Send<protocol::ShipNatureResetAckMsg>(request);
}

void MasteryService::OnGetShipNatureResetAckMsg(const protocol::ShipNatureResetAckMsg& answer) {
    // The returned ship is not needed here. The call matters because it writes the reset masteries
    // into the ship.
    TakeMasteryAnswer(answer);
    OnShipNatureResetAckMsg.Raise(answer);
}

Reply<protocol::BuyAllShipNatureScrollAckMsg> MasteryService::SendBuyAllShipMasteryScrollReqMsg(uint32_t shipId) {
    protocol::BuyAllShipNatureScrollReqMsg request;
    request.set_ship_id(shipId);
    return Send<protocol::BuyAllShipNatureScrollAckMsg>(request);
}

void MasteryService::OnGetBuyAllShipNatureScrollAckMsg(const protocol::BuyAllShipNatureScrollAckMsg& answer) {
    // As with a reset, only the update of the ship is wanted, and no separate event carries the
    // ship.
    TakeMasteryAnswer(answer);
    OnBuyAllShipNatureScrollAckMsg.Raise(answer);
}

SERVICE(MasteryService, 50)
