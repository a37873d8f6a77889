/*
 * Keeps the lists of owned skins and flags, and sends the requests to buy them or put them on a
 * ship. The lists are filled at login and grow through notices and successful purchases; sending a
 * request does not change them. Skins from notices are also marked as new until the mark is
 * removed or the player logs out.
 */
#include "services/hangar/ship_customization_service.h"

#include <algorithm>

#include "protocol/player/login.pb.h"
#include "services/service_manager.h"

void ShipCustomizationService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    const auto& ships = answer.player_assets().ships();
    // Assigning replaces the entries of a previous login instead of adding to them.
    Skins.assign(ships.skins().begin(), ships.skins().end());
    Flags.assign(ships.flags().begin(), ships.flags().end());
}

void ShipCustomizationService::RegisterResponseMessages() {
    // Answers about putting on a skin or flag go straight to their events, because they do not
    // change what the player owns.
    PassOn(OnShipSkinChg);
    RegisterOnMessageReceived(&ShipCustomizationService::OnGetNewShipSkinNtfMsg);
    RegisterOnMessageReceived(&ShipCustomizationService::OnGetNewShipFlagNtfMsg);
    PassOn(OnShipFlagChg);
    RegisterOnMessageReceived(&ShipCustomizationService::OnBuyShipSkinAckMsg);
    RegisterOnMessageReceived(&ShipCustomizationService::OnBuyShipFlagAckMsg);
}

// The count converts to bool, so an id that is listed twice still gives true.
bool ShipCustomizationService::IsOwnSkin(int skinId) const { return std::ranges::count(Skins, skinId); }
bool ShipCustomizationService::IsOwnFlag(int flagId) const { return std::ranges::count(Flags, flagId); }
bool ShipCustomizationService::IsNewSkin(int skinId) const { return std::ranges::count(mNewSkins, skinId); }

void ShipCustomizationService::RemoveNewSkin(int skinId) {
    // A skin without a mark is left alone, so callers need not ask IsNewSkin first.
    if (const auto found = std::ranges::find(mNewSkins, skinId); found != mNewSkins.end()) mNewSkins.erase(found);
}

Reply<protocol::ShipSkinChgAckMsg> ShipCustomizationService::SendShipSkinChgReqMsg(uint32_t shipId, uint32_t skinId) {
    protocol::ShipSkinChgReqMsg request;
    request.set_ship_id(shipId);
    request.set_skin_id(skinId);
    return Send<protocol::ShipSkinChgAckMsg>(request);
}

Reply<protocol::ShipFlagChgAckMsg> ShipCustomizationService::SendShipFlagChgReqMsg(uint32_t shipId,
                                                                                   const std::vector<int>& flags) {
    protocol::ShipFlagChgReqMsg request;
    request.set_ship_id(shipId);
    // Sends the list as given. The zeros for empty slots are kept, and so is the order.
    request.mutable_flags()->Add(flags.begin(), flags.end());
    return Send<protocol::ShipFlagChgAckMsg>(request);
}

Reply<protocol::BuyShipSkinAckMsg> ShipCustomizationService::SendBuyShipSkinReqMsg(uint32_t skinId) {
    protocol::BuyShipSkinReqMsg request;
    request.set_skin_id(skinId);
    return Send<protocol::BuyShipSkinAckMsg>(request);
}

Reply<protocol::BuyShipFlagAckMsg> ShipCustomizationService::SendBuyShipFlagReqMsg(uint32_t flagId) {
    protocol::BuyShipFlagReqMsg request;
    request.set_flag_id(flagId);
    return Send<protocol::BuyShipFlagAckMsg>(request);
}

void ShipCustomizationService::OnGetNewShipSkinNtfMsg(const protocol::GetNewShipSkinNtfMsg& notice) {
    Skins.push_back(static_cast<int>(notice.skin_id()));
    // Reuses the converted id just stored, so this must follow the line above.
    mNewSkins.push_back(Skins.back());
}

void ShipCustomizationService::OnGetNewShipFlagNtfMsg(const protocol::GetNewShipFlagNtfMsg& notice) {
    // Flags have no counterpart to mNewSkins, so a new flag gets no mark.
    Flags.push_back(static_cast<int>(notice.flag_id()));
}

void ShipCustomizationService::OnBuyShipSkinAckMsg(const protocol::BuyShipSkinAckMsg& answer) {
    // Bought skins are not marked as new here. The list grows before the event is raised, so a
    // listener that calls IsOwnSkin already gets true for the purchase.
    if (answer.ret() == protocol::RcOk) Skins.push_back(static_cast<int>(answer.skin_id()));
    OnBuyShipSkin.Raise(answer);
}

void ShipCustomizationService::OnBuyShipFlagAckMsg(const protocol::BuyShipFlagAckMsg& answer) {
    // A refused purchase leaves Flags unchanged; listeners must check ret themselves.
    if (answer.ret() == protocol::RcOk) Flags.push_back(static_cast<int>(answer.flag_id()));
    OnBuyShipFlag.Raise(answer);
}

SERVICE(ShipCustomizationService, 50)
