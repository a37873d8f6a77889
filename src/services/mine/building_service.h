// The mine of the port. It stops producing when its storage is full.
#pragma once

#include "protocol/item/mine.pb.h"
#include "services/lobby_session_service.h"

struct mine_info_raw;

class BuildingService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;

    const protocol::BuildingMineInfo& BuildingMineInfo() const { return mBuildingMineInfo; }
    const mine_info_raw* CurrentMineInfoRaw() const;  // null until the mine is built
    int GetMineProducedNum() const;                   // amount ready to be collected

    Reply<protocol::BuildingMineCollectAckMsg> SendBuildingMineCollectReqMsg();
    Event<const protocol::BuildingMineCollectAckMsg&> OnBuildingMineCollectAckMsgRsp;
    Reply<protocol::BuildingMineLvUpAckMsg> SendBuildingMineLvUpReqMsg();
    Event<const protocol::BuildingMineLvUpAckMsg&> OnBuildingMineLvUpAckMsgRsp;

protected:
    void RegisterResponseMessages() override;

private:
    void OnBuildingMineCollectAckMsg(const protocol::BuildingMineCollectAckMsg& answer);
    void OnBuildingMineLvUpAckMsg(const protocol::BuildingMineLvUpAckMsg& answer);

    protocol::BuildingMineInfo mBuildingMineInfo;
};
