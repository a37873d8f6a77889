// The player's skins and flags for ships. After a change, the caller must update the ship's CustomizationData.
#pragma once

#include <vector>

#include "protocol/ship/ship_skins.pb.h"
#include "services/lobby_session_service.h"

class ShipCustomizationService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override { ClearNewSkins(); }

    // --- State
    std::vector<int> Skins, Flags;
    bool IsOwnSkin(int skinId) const;
    bool IsOwnFlag(int flagId) const;

    bool IsHasNewSkin() const { return !mNewSkins.empty(); }
    bool IsNewSkin(int skinId) const;
    void RemoveNewSkin(int skinId);
    void ClearNewSkins() { mNewSkins.clear(); }

    // --- Requests. 0 means no skin, or an empty slot.
    Reply<protocol::ShipSkinChgAckMsg> SendShipSkinChgReqMsg(uint32_t shipId, uint32_t skinId);
    Reply<protocol::ShipFlagChgAckMsg> SendShipFlagChgReqMsg(uint32_t shipId, const std::vector<int>& flags);
    Reply<protocol::BuyShipSkinAckMsg> SendBuyShipSkinReqMsg(uint32_t skinId);
    Reply<protocol::BuyShipFlagAckMsg> SendBuyShipFlagReqMsg(uint32_t flagId);

    // --- Raised after the state was updated, also for refusals
    Event<const protocol::ShipSkinChgAckMsg&> OnShipSkinChg;
    Event<const protocol::ShipFlagChgAckMsg&> OnShipFlagChg;
    Event<const protocol::BuyShipSkinAckMsg&> OnBuyShipSkin;
    Event<const protocol::BuyShipFlagAckMsg&> OnBuyShipFlag;

private:
    void RegisterResponseMessages() override;
    void OnGetNewShipSkinNtfMsg(const protocol::GetNewShipSkinNtfMsg& notice);
    void OnGetNewShipFlagNtfMsg(const protocol::GetNewShipFlagNtfMsg& notice);
    void OnBuyShipSkinAckMsg(const protocol::BuyShipSkinAckMsg& answer);
    void OnBuyShipFlagAckMsg(const protocol::BuyShipFlagAckMsg& answer);

    std::vector<int> mNewSkins;
};
