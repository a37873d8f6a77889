/*
 * Tracks the mine in a copy of the server's record: login fills it, a collection moves its start
 * time, and a level-up replaces it whole. The amount produced is not stored; GetMineProducedNum
 * derives it on each call from the time since that start and the config row of the current level.
 * Both answers raise their event after the record was updated, and also when refused, so listeners
 * must check the result themselves.
 */
#include "services/mine/building_service.h"

#include <algorithm>

#include "config/mine_info_raw.h"
#include "framework/time_manager.h"
#include "protocol/player/login.pb.h"
#include "services/service_manager.h"

void BuildingService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&BuildingService::OnBuildingMineCollectAckMsg);
    RegisterOnMessageReceived(&BuildingService::OnBuildingMineLvUpAckMsg);
}

void BuildingService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    mBuildingMineInfo = answer.player_assets().building_mine_info();
}

const mine_info_raw* BuildingService::CurrentMineInfoRaw() const {
    return mBuildingMineInfo.lv() == 0 ? nullptr : mine_info_raw::GetData(static_cast<int>(mBuildingMineInfo.lv()));
}

int BuildingService::GetMineProducedNum() const {
    const mine_info_raw* mine = CurrentMineInfoRaw();
    const int64_t seconds = ServerNow() - mBuildingMineInfo.calc_begin_time();
    // A production of 0 would divide by zero, and a start time ahead of the server's clock would
    // give a negative amount.
    if (!mine || mine->production <= 0 || seconds <= 0) return 0;
    // The production value is the number of seconds per unit. With 60 and a capacity of 100, 150
    // seconds give 2.5, returned as 2, while 9000 seconds give 150, which is cut to 100.
    const float produced = static_cast<float>(seconds) / static_cast<float>(mine->production);
    return static_cast<int>(std::min(produced, static_cast<float>(mine->capacity)));
}

Reply<protocol::BuildingMineCollectAckMsg> BuildingService::SendBuildingMineCollectReqMsg() {
    return Send<protocol::BuildingMineCollectAckMsg>(protocol::BuildingMineCollectReqMsg());
}

void BuildingService::OnBuildingMineCollectAckMsg(const protocol::BuildingMineCollectAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) mBuildingMineInfo.set_calc_begin_time(answer.calc_begin_time());
    OnBuildingMineCollectAckMsgRsp.Raise(answer);
}

Reply<protocol::BuildingMineLvUpAckMsg> BuildingService::SendBuildingMineLvUpReqMsg() {
    return Send<protocol::BuildingMineLvUpAckMsg>(protocol::BuildingMineLvUpReqMsg());
}

void BuildingService::OnBuildingMineLvUpAckMsg(const protocol::BuildingMineLvUpAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) mBuildingMineInfo = answer.mine_info();
    OnBuildingMineLvUpAckMsgRsp.Raise(answer);
}

SERVICE(BuildingService, 50)
