/*
 * Builds the requests that equip, exchange, level up, sell and enchant crews, and passes them to
 * Send, whose Reply carries the matching answer. Arguments are not validated here, apart from the
 * empty sale of expertise books. Many callers hold ids as 64-bit numbers while the messages take
 * 32 bits, so the casts keep just the low half. The bag and ships are not changed in these
 * methods; the level-up requests alone touch mData, to clear the last updated crew.
 */
#include "protocol/crew/crew.pb.h"
#include "services/crews/crew_service.h"

// Names only the crew from the bag. When the slot is already occupied,
// SendChangeEquipShipCrewReqMsg can name the crew to be replaced too.
Reply<protocol::EquipShipCrewAckMsg> CrewService::SendEquipShipCrewReqMsg(uint64_t shipId, int slot,
                                                                          uint64_t bagCrewId) {
    protocol::EquipShipCrewReqMsg request;
    request.set_ship_id(static_cast<uint32_t>(shipId));
    request.set_slot(slot);
    request.set_bag_crew_id(static_cast<uint32_t>(bagCrewId));
    return Send<protocol::EquipShipCrewAckMsg>(request);
}

// Carries both ids, the crew now in the slot and the one from the bag, so their order in the call
// matters: both are plain integers, and the compiler would not notice a swap.
Reply<protocol::ChangeEquipShipCrewAckMsg> CrewService::SendChangeEquipShipCrewReqMsg(uint64_t shipId, int slot,
                                                                                      uint64_t shipCrewId,
                                                                                      uint64_t bagCrewId) {
    protocol::ChangeEquipShipCrewReqMsg request;
    request.set_ship_id(static_cast<uint32_t>(shipId));
    request.set_slot(slot);
    request.set_ship_crew_id(static_cast<uint32_t>(shipCrewId));
    request.set_bag_crew_id(static_cast<uint32_t>(bagCrewId));
    return Send<protocol::ChangeEquipShipCrewAckMsg>(request);
}

Reply<protocol::UnequipShipCrewAckMsg> CrewService::SendUnequipShipCrewReqMsg(uint64_t shipId, int slot,
                                                                              uint64_t shipCrewId) {
    protocol::UnequipShipCrewReqMsg request;
    request.set_ship_id(static_cast<uint32_t>(shipId));
    request.set_slot(slot);
    request.set_ship_crew_id(static_cast<uint32_t>(shipCrewId));
    return Send<protocol::UnequipShipCrewAckMsg>(request);
}

// Sends no slot or crew id; the ship alone defines what the request covers.
Reply<protocol::OnekeyUnequipShipCrewAckMsg> CrewService::SendOnekeyUnequipShipCrewReqMsg(uint64_t shipId) {
    protocol::OnekeyUnequipShipCrewReqMsg request;
    request.set_ship_id(static_cast<uint32_t>(shipId));
    return Send<protocol::OnekeyUnequipShipCrewAckMsg>(request);
}

Reply<protocol::ExchangeEquipShipCrewAckMsg> CrewService::SendExchangeEquipShipCrewReqMsg(uint64_t shipId, int slot,
                                                                                          uint64_t shipCrewId,
                                                                                          uint64_t dstShipId,
                                                                                          uint64_t dstShipCrewId) {
    protocol::ExchangeEquipShipCrewReqMsg request;
    request.set_ship_id(static_cast<uint32_t>(shipId));
    request.set_slot(slot);
    request.set_ship_crew_id(static_cast<uint32_t>(shipCrewId));
    request.set_dst_ship_id(static_cast<uint32_t>(dstShipId));
    // Both ends use the same slot number: a crew in slot 3 can only be exchanged with slot 3 of
    // the other ship.
    request.set_dst_slot(slot);
    request.set_dst_ship_crew_id(static_cast<uint32_t>(dstShipCrewId));
    return Send<protocol::ExchangeEquipShipCrewAckMsg>(request);
}

Reply<protocol::CrewLvUpAckMsg> CrewService::SendCrewLvUpReqMsg(uint64_t crewId, uint64_t shipId) {
    // Cleared before sending, so that a crew found here later cannot be left over from an earlier
    // level-up.
    mData.LastUpdateShipCrew = nullptr;
    protocol::CrewLvUpReqMsg request;
    request.set_id(static_cast<uint32_t>(crewId));
    request.set_ship_id(static_cast<uint32_t>(shipId));
    return Send<protocol::CrewLvUpAckMsg>(request);
}

Reply<protocol::CrewQuickLvUpAckMsg> CrewService::SendCrewQuickLvUpReqMsg(uint64_t crewId, uint64_t shipId,
                                                                          int targetLevel) {
    // Cleared for the same reason as in SendCrewLvUpReqMsg; the two requests share this field.
    mData.LastUpdateShipCrew = nullptr;
    protocol::CrewQuickLvUpReqMsg request;
    request.set_id(static_cast<uint32_t>(crewId));
    request.set_ship_id(static_cast<uint32_t>(shipId));
    request.set_lv(targetLevel);
    return Send<protocol::CrewQuickLvUpAckMsg>(request);
}

// Identifies the crew by its config id instead of its own id, and leaves LastUpdateShipCrew as it
// is.
Reply<protocol::CrewLvUpFailAckMsg> CrewService::SendCrewLvUpFailReqMsg(int lv, int failedTimes, int star, bool isCrew,
                                                                        int crewCfgId) {
    protocol::CrewLvUpFailReqMsg request;
    request.set_lv(lv);
    request.set_fail_times(failedTimes);
    request.set_star(star);
    request.set_is_crew(isCrew);
    request.set_crew_cfg_id(crewCfgId);
    return Send<protocol::CrewLvUpFailAckMsg>(request);
}

// The list of infos exists only during this call. That is enough because the overload is no
// coroutine and copies the ids into its request before it returns; as a coroutine, it would have
// to take the list by value.
Reply<protocol::CrewSellAckMsg> CrewService::SendCrewSellReqMsg(const CrewList& crews, bool isCrew, bool isAuto) {
    std::vector<protocol::CrewInfo> infos;
    for (const Crew& crew : crews) infos.push_back(crew->CrewInfo());
    return SendCrewSellReqMsg(infos, isCrew, isAuto);
}

Reply<protocol::CrewSellAckMsg> CrewService::SendCrewSellReqMsg(const std::vector<protocol::CrewInfo>& crews,
                                                                bool isCrew, bool isAuto) {
    protocol::CrewSellReqMsg request;
    for (const protocol::CrewInfo& crew : crews) request.add_ids(crew.id());
    // One flag describes the whole request, so a single call cannot tell crews and accessories
    // apart.
    request.set_is_crew(isCrew);
    request.set_is_auto(isAuto);
    return Send<protocol::CrewSellAckMsg>(request);
}

// The ids are already 32 bits wide here, so any narrowing happens at the caller.
Reply<protocol::CrewEnchantAckMsg> CrewService::SendCrewEnchantReqMsg(uint32_t crewId, uint32_t enchantItemId,
                                                                      uint32_t shipId) {
    protocol::CrewEnchantReqMsg request;
    request.set_crew_id(crewId);
    request.set_enchant_item_id(enchantItemId);
    request.set_ship_id(shipId);
    return Send<protocol::CrewEnchantAckMsg>(request);
}

// Takes the request by value because this is a coroutine: its frame then owns the message until
// the answer arrives, even if the caller's copy is gone.
Reply<protocol::CrewEnchantSellAckMsg> CrewService::SendCrewEnchantSellReqMsg(protocol::CrewEnchantSellReqMsg request) {
    // With nothing to sell, no message is sent and the caller receives an empty reply, which it
    // has to tell apart from an actual answer.
    if (request.sell_items().empty()) co_return std::nullopt;
    co_return co_await Send<protocol::CrewEnchantSellAckMsg>(request);
}
