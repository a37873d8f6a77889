// Requests about a ship's masteries, which the servers call natures.
#pragma once

#include "items/ship_mastery_data.h"
#include "services/lobby_session_service.h"

class MasteryService : public LobbySessionService {
public:
    using Ship = std::shared_ptr<ShipItemData>;

    std::shared_ptr<ShipMasteryData> GetShipMasteryData(const Ship& ship) const;
    bool IsShowMasteryHint(const Ship& ship) const;  // whether a node of the ship's mastery tree can be unlocked now

    Reply<protocol::ShipNatureUnlockAckMsg> SendShipMasteryUnlockReqMsg(uint32_t shipId, int masteryId);
    Reply<protocol::ShipNatureResetAckMsg> SendShipMasteryResetReqMsg(uint32_t shipId);
    Reply<protocol::BuyAllShipNatureScrollAckMsg> SendBuyAllShipMasteryScrollReqMsg(uint32_t shipId);

    // Also raised for refusals.
    Event<const protocol::ShipNatureUnlockAckMsg&> OnShipNatureUnlockAckMsg;
    Event<const protocol::ShipNatureResetAckMsg&> OnShipNatureResetAckMsg;
    Event<const protocol::BuyAllShipNatureScrollAckMsg&> OnBuyAllShipNatureScrollAckMsg;
    Event<const Ship&> OnShipUnlockMasteryListener;

    bool IsShowShipMasteryPanel = false;  // whether the hangar shows its mastery tab when it is opened next

protected:
    void RegisterResponseMessages() override;

private:
    void OnGetShipNatureUnlockAckMsg(const protocol::ShipNatureUnlockAckMsg& answer);
    void OnGetShipNatureResetAckMsg(const protocol::ShipNatureResetAckMsg& answer);
    void OnGetBuyAllShipNatureScrollAckMsg(const protocol::BuyAllShipNatureScrollAckMsg& answer);
};

// Whether to show a red dot, because the ship has unused scrolls and can unlock a mastery.
bool IsShowShipMasteryHint(const std::shared_ptr<ShipItemData>& ship);
