/*
 * Holds the player's hall upgrades and the bonuses derived from them. Login builds both from the
 * server's data. Each successful upgrade then changes one entry of the list, rebuilds the sums for
 * its colour from that list, and has the ships of that colour update their power.
 */
#include "services/great_hall/hall_service.h"

#include <algorithm>

#include "base/entries.h"
#include "protocol/player/login.pb.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"

void HallService::RegisterResponseMessages() { RegisterOnMessageReceived(&HallService::OnHallUpgradeAckMsg); }

void HallService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    mHallUpgradeDataList = HallUpgradesOf(answer.player_assets().hall_upgrade_info());
    ::HallAttrModifiers::sInitOnLogin();
    // Init sets all sums to zero, and must run before UpdateAllColor, which only adds.
    mHallAttrModifiers.Init();
    mHallAttrModifiers.UpdateAllColor(mHallUpgradeDataList);
}

void HallService::ClearOnLogout() { mHallUpgradeDataList.clear(); }

const HallUpgradeData* HallService::GetUpgradeData(int upgradeId) const {
    return FindEntry(mHallUpgradeDataList, upgradeId, &HallUpgradeData::UpgradeId);
}

Reply<protocol::HallUpgradeAckMsg> HallService::SendHallUpgradeReqMsg(const protocol::HallUpgradeInfo::Info& info,
                                                                      const std::vector<protocol::Items>& items) {
    protocol::HallUpgradeReqMsg request;
    *request.mutable_upgrade_info() = info;
    request.mutable_consume()->Add(items.begin(), items.end());
    return Send<protocol::HallUpgradeAckMsg>(request);
}

void HallService::OnHallUpgradeAckMsg(const protocol::HallUpgradeAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        const int upgradeId = answer.upgrade_info().hall_upgrade_id();
        const HallUpgradeData reached(upgradeId, answer.upgrade_info().hall_upgrade_lv());
        const auto found = std::ranges::find(mHallUpgradeDataList, upgradeId, &HallUpgradeData::UpgradeId);
        // The list has to be current before UpdateByColor runs, because the sums are rebuilt from
        // it. An upgrade seen for the first time is appended, and a known one is replaced.
        if (found == mHallUpgradeDataList.end()) mHallUpgradeDataList.push_back(reached);
        else *found = reached;
        // Without a table row the colour is 0, and there are no sums to rebuild.
        if (reached.UpgradeRawData()) {
            mHallAttrModifiers.UpdateByColor(mHallUpgradeDataList, reached.Color());
            Service<ShipBagService>().UpdateAllShipPower(reached.Color());
        }
    }
    // Raised last, so listeners already see the new level and bonuses, and raised for refusals
    // too.
    OnHallUpgradeAckMsgRsp.Raise(answer);
}

SERVICE(HallService, 50)
