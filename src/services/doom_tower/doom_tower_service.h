// The doom tower: its state, battles and rankings.
#pragma once

#include <map>

#include "protocol/battle/doom_tower.pb.h"
#include "services/doom_tower/doom_tower_data.h"
#include "services/lobby_session_service.h"

namespace protocol {
class BattleStatisticsNtfMsg;
}  // namespace protocol

class DoomTowerService : public LobbySessionService {
public:
    static constexpr int RankRequestInterval = 5;  // seconds

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    ::DoomTowerData& DoomTowerData() { return mDoomTowerData; }

    // --- Battles. Pass the answer to BattleInfoManager to start one; for replays, the service does that.
    Reply<protocol::ChallengeDoomTowerStartAckMsg> SendDoomTowerBattleStart(const doomtower_level_raw& level,
                                                                            const BattleTeam& team, bool isMultBattle,
                                                                            uint32_t activitySuperRaidId);
    Reply<protocol::ChallengeDoomTowerStartAckMsg> SendBattleStartReq();
    // ships: null keeps the last team.
    Reply<protocol::ChallengeDoomTowerStartAckMsg> SendDoomTowerBattleReplay(const BattleTeam* ships,
                                                                             bool isMultiBattle);
    void SendDoomTowerStatics(const protocol::BattleStatisticsNtfMsg& statistics);
    Reply<protocol::ChallengeDoomTowerFinishAckMsg> SendDoomTowerBattleEndReq(int doomTowerLevelId,
                                                                              bool isPlayerVictory, float battleTime,
                                                                              int battleTurnCount, int campaignStars,
                                                                              int npcCount, int killNpcCount);

    // Requests the next period of the doom tower. Call it when the current one is over.
    Reply<protocol::RefreshDoomTowerTimeInfoAckMsg> SendRefreshDoomTowerTimeInfoReq();

    // --- Rankings. Unless forced, sends nothing during a request or shortly after an answer.
    void TrySendDoomTowerMainRankReqMsg(EDoomTowerDifficulty difficulty, bool force);
    void TrySendDoomTowerFleetRankReqMsg(EDoomTowerDifficulty difficulty, bool force);
    void TrySendDoomTowerMainBestTeamReqMsg(int levelId, bool force);
    void TrySendDoomTowerFleetBestTeamReqMsg(int levelId, bool force);
    static bool IsInRankReqInterval(int64_t lastUpdateTime);
    void ClearMainRanks();
    void ClearMainLvRanks();
    void ClearFleetRanks();
    void ClearFleetLvRanks();

    // --- Raised after the state was updated, also for refusals
    Event<const protocol::ChallengeDoomTowerStartAckMsg&, const doomtower_level_raw*> OnChallengeDoomTowerStartAckMsg;
    Event<const protocol::ChallengeDoomTowerFinishAckMsg&> OnDoomTowerBattleFinishAckMsg;
    // The player has found fragments of ships on a special floor.
    Event<const std::vector<protocol::Items>&> OnFragmentsFound;
    Event<const protocol::RefreshDoomTowerTimeInfoAckMsg&> OnRefreshDoomTowerTimeInfoAckMsg;
    Event<const protocol::DoomTowerRanksAckMsg&> OnDoomTowerRanksAckMsg;
    Event<const protocol::DoomTowerFleetRanksAckMsg&> OnDoomTowerFleetRanksAckMsg;
    Event<const protocol::DoomTowerLvRanksAckMsg&> OnDoomTowerLvRanksAckMsg;
    Event<const protocol::DoomTowerFleetLvRanksAckMsg&> OnDoomTowerFleetLvRanksAckMsg;

private:
    struct Asked {
        bool isInRequest = false;
        int64_t lastUpdate = 0;  // UTC seconds of the last successful answer
    };
    using AskedByKey = std::map<int, Asked>;

    void RegisterResponseMessages() override;
    void OnStart(const protocol::ChallengeDoomTowerStartAckMsg& answer);
    void OnFinish(const protocol::ChallengeDoomTowerFinishAckMsg& answer);
    void OnRefresh(const protocol::RefreshDoomTowerTimeInfoAckMsg& answer);
    void OnMainRanks(const protocol::DoomTowerRanksAckMsg& answer);
    void OnFleetRanks(const protocol::DoomTowerFleetRanksAckMsg& answer);
    void OnMainLvRanks(const protocol::DoomTowerLvRanksAckMsg& answer);
    void OnFleetLvRanks(const protocol::DoomTowerFleetLvRanksAckMsg& answer);

    template <class Answer, class Request>
    void TryAsk(AskedByKey DoomTowerService::*asked, int key, bool force, void (Request::*setKey)(int32_t));

    ::DoomTowerData mDoomTowerData;
    protocol::ChallengeDoomTowerStartReqMsg mDoomTowerStartReqCache;
    AskedByKey mMainRankListReqs, mFleetRankListReqs, mMainLvRankListReqs, mFleetLvRankListReqs;
    bool mIsReplay = false;
};
