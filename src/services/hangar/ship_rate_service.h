// Ratings of ship types for each mode, by all players and by this player.
#pragma once

#include <map>
#include <vector>

#include "services/lobby_session_service.h"

namespace protocol {
class RateShipAckMsg;
class ShipRateInfoAckMsg;
}  // namespace protocol

struct RateInfo {  // ratings for one mode, which is a row of review_stagelist
    int SysIndex = 0, StageId = 0;
    int AllRate = 0, RateTimes = 0;  // sum and number of all scores
    float AverageRate = 0;
    int SelfRate = 0;  // the player's own score; 0 if not rated
    std::string SysIcon = "", SysName = "";

    std::string AverageRateStr() const;  // for example "3.5" or "4"
};

struct ShipRateInfo {
    int ShipCfgId = 0;
    int LastRateTime = 0;  // UTC seconds; 0 for never
    int TotalRateNum = 0;  // despite the name, only counts the ratings for the most rated mode
    int64_t LastRefreshTime = 0;
    std::vector<RateInfo> RateInfos;  // sorted by number of ratings, descending

    void SetData(const protocol::ShipRateInfoAckMsg& answer);
    void SetRateTime(int lastRateTime) { LastRateTime = lastRateTime; }
    void SetRefreshTime(int64_t lastRefreshTime) { LastRefreshTime = lastRefreshTime; }
    void SetSelfSysRate(int sysIndex, int rate);
    bool IsAlreadyRateToday() const;
    static bool SortRate(const RateInfo& rate1, const RateInfo& rate2);  // whether rate1 comes first
};

class ShipRateService : public LobbySessionService {
public:
    static constexpr int RateInfoRefreshTime = 30;  // seconds

    void InitOnLogin(const protocol::PlayerLoginAckMsg&) override { mShipRateInfoList.clear(); }

    const ShipRateInfo* GetShipRateInfo(int shipCfgId) const;  // null if none was loaded
    void SendShipRateInfoReqMsg(int shipCfgId, bool forceUpdate);
    // SendShipRateInfoReqMsg raises this immediately if recent data is cached. Passes null if the server has refused.
    Event<const ShipRateInfo*> OnShipRateInfoAck;

    Reply<protocol::RateShipAckMsg> SendRateShipReqMsg(int shipCfgId, const std::vector<RateInfo>& rateInfos);
    Event<const protocol::RateShipAckMsg&> OnRateShipAckMsg;  // also raised for refusals

private:
    void RegisterResponseMessages() override;
    bool IsAvailableReq(int shipCfgId);
    void OnGetShipRateInfoAckMsg(const protocol::ShipRateInfoAckMsg& answer);
    void OnGetRateShipAckMsg(const protocol::RateShipAckMsg& answer);

    std::map<int, ShipRateInfo> mShipRateInfoList;  // by type of ship
};
