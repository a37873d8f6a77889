// The requests about a ship's masteries, which the servers call natures. What the answers tell is kept on the ship.
#pragma once

#include "items/ship_mastery_data.h"
#include "services/lobby_session_service.h"

class MasteryService : public LobbySessionService {
public:
    using Ship = std::shared_ptr<ShipItemData>;

    std::shared_ptr<ShipMasteryData> GetShipMasteryData(const Ship& ship) const;
    bool IsShowMasteryHint(const Ship& ship) const;  // some node can be unlocked now

    Reply<protocol::ShipNatureUnlockAckMsg> SendShipMasteryUnlockReqMsg(uint32_t shipId, int masteryId);
    Reply<protocol::ShipNatureResetAckMsg> SendShipMasteryResetReqMsg(uint32_t shipId);
    Reply<protocol::BuyAllShipNatureScrollAckMsg> SendBuyAllShipMasteryScrollReqMsg(uint32_t shipId);

    // Of refusals too.
    Event<const protocol::ShipNatureUnlockAckMsg&> OnShipNatureUnlockAckMsg;
    Event<const protocol::ShipNatureResetAckMsg&> OnShipNatureResetAckMsg;
    Event<const protocol::BuyAllShipNatureScrollAckMsg&> OnBuyAllShipNatureScrollAckMsg;
    Event<const Ship&> OnShipUnlockMasteryListener;

    bool IsShowShipMasteryPanel = false;  // the player comes back from a tree: the hangar opens on that tab

protected:
    void RegisterResponseMessages() override;

private:
    void OnGetShipNatureUnlockAckMsg(const protocol::ShipNatureUnlockAckMsg& answer);
    void OnGetShipNatureResetAckMsg(const protocol::ShipNatureResetAckMsg& answer);
    void OnGetBuyAllShipNatureScrollAckMsg(const protocol::BuyAllShipNatureScrollAckMsg& answer);
};

// Whether the ship is marked for having scrolls to spend. Quick for a ship that has none.
bool IsShowShipMasteryHint(const std::shared_ptr<ShipItemData>& ship);
