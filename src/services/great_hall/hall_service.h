// The player's Great Hall: each line of upgrades strengthens all ships of one colour.
#pragma once

#include "protocol/player/great_hall.pb.h"
#include "services/great_hall/hall_attr_modifiers.h"
#include "services/lobby_session_service.h"

class HallService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    const HallUpgradeData* GetUpgradeData(int upgradeId) const;  // null if the player does not have this upgrade

    const ::HallAttrModifiers& HallAttrModifiers() const { return mHallAttrModifiers; }
    float GetPlayerShipAttrFixedModifier(int shipColor, int shipAttr) const {
        return mHallAttrModifiers.GetShipAttrFixedModifier(shipColor, shipAttr);
    }
    float GetPlayerShipAttrPercentModifier(int shipColor, int shipAttr) const {
        return mHallAttrModifiers.GetShipAttrPercentModifier(shipColor, shipAttr);
    }

    // `info` has the level to buy, and `items` are the items to pay with.
    Reply<protocol::HallUpgradeAckMsg> SendHallUpgradeReqMsg(const protocol::HallUpgradeInfo::Info& info,
                                                             const std::vector<protocol::Items>& items);
    Event<const protocol::HallUpgradeAckMsg&> OnHallUpgradeAckMsgRsp;

protected:
    void RegisterResponseMessages() override;

private:
    void OnHallUpgradeAckMsg(const protocol::HallUpgradeAckMsg& answer);

    std::vector<HallUpgradeData> mHallUpgradeDataList;
    ::HallAttrModifiers mHallAttrModifiers;
};
