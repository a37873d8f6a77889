// The player's raids against the stored teams of others.
#pragma once

#include <optional>
#include <vector>

#include "protocol/battle/battle_team.pb.h"
#include "protocol/raid/raid.pb.h"
#include "services/lobby_session_service.h"

struct PlayerCardInfoData;

class PvpService : public LobbySessionService {
public:
    void ClearOnLogout() override;

    Task<> SendLoadPvpInfoReqMsg(uint64_t playerId);  // once at a time
    void SendLoadPvpInfoReqMsgWithCallback(uint64_t playerId, Callback<void()> callback);
    Event<const protocol::LoadPvpInfoAckMsg&> OnLoadPvpInfoAckMsgRsp;

    const std::optional<protocol::PvpSaveDataInfo>& PlayerSaveDataInfo() const { return mPlayerSaveDataInfo; }
    int Season() const { return mSeason; }

    std::vector<protocol::BattleTeamInfo> GetPvpFormation() const;  // the saved team for attacks
    // Null when the server does not know that player, or has not answered within a minute. Stops at logout.
    Task<std::shared_ptr<PlayerCardInfoData>> LoadOpponentCard(uint64_t playerId);

protected:
    void RegisterResponseMessages() override;

private:
    void EndWaiting();
    void OnLoadPvpInfoAckMsg(const protocol::LoadPvpInfoAckMsg& answer);

    std::optional<protocol::PvpSaveDataInfo> mPlayerSaveDataInfo;
    std::vector<Callback<void()>> mOnLoaded;
    int mSeason = 0;
    bool mIsWaitingPvpInfo = false;
};
