// What all players think of a kind of ship, mode by mode, and what this player has said. A summary is kept for a while.
#pragma once

#include <map>
#include <vector>

#include "services/lobby_session_service.h"

namespace protocol {
class RateShipAckMsg;
class ShipRateInfoAckMsg;
}  // namespace protocol

struct RateInfo {  // of one row of review_stagelist
    int SysIndex = 0, StageId = 0;
    int AllRate = 0, RateTimes = 0;  // the sum of all scores, and how many there are
    float AverageRate = 0;
    int SelfRate = 0;  // 0: not rated
    std::string SysIcon = "", SysName = "";

    std::string AverageRateStr() const;  // "3.5", "4"
};

struct ShipRateInfo {
    int ShipCfgId = 0;
    int LastRateTime = 0;  // seconds of the server's UTC clock; 0: never
    int TotalRateNum = 0;  // of the mode that has the most
    int64_t LastRefreshTime = 0;
    std::vector<RateInfo> RateInfos;  // the most rated first

    void SetData(const protocol::ShipRateInfoAckMsg& answer);
    void SetRateTime(int lastRateTime) { LastRateTime = lastRateTime; }
    void SetRefreshTime(int64_t lastRefreshTime) { LastRefreshTime = lastRefreshTime; }
    void SetSelfSysRate(int sysIndex, int rate);
    bool IsAlreadyRateToday() const;
    static bool SortRate(const RateInfo& rate1, const RateInfo& rate2);  // whether the first goes before
};

class ShipRateService : public LobbySessionService {
public:
    static constexpr int RateInfoRefreshTime = 30;  // seconds

    void InitOnLogin(const protocol::PlayerLoginAckMsg&) override { mShipRateInfoList.clear(); }

    const ShipRateInfo* GetShipRateInfo(int shipCfgId) const;  // null when none has come
    void SendShipRateInfoReqMsg(int shipCfgId, bool forceUpdate);
    Event<const ShipRateInfo*> OnShipRateInfoAck;  // at once for one that is fresh enough; null for a refusal

    Reply<protocol::RateShipAckMsg> SendRateShipReqMsg(int shipCfgId, const std::vector<RateInfo>& rateInfos);
    Event<const protocol::RateShipAckMsg&> OnRateShipAckMsg;  // after a refusal's box too

private:
    void RegisterResponseMessages() override;
    bool IsAvailableReq(int shipCfgId);
    void OnGetShipRateInfoAckMsg(const protocol::ShipRateInfoAckMsg& answer);
    void OnGetRateShipAckMsg(const protocol::RateShipAckMsg& answer);

    std::map<int, ShipRateInfo> mShipRateInfoList;  // by kind
};
