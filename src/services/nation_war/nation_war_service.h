// The nation war: each nation has its opening days, levels and energy.
#pragma once

#include "services/lobby_session_service.h"
#include "services/nation_war/nation_war_service_data.h"

namespace protocol {
class BattleStatisticsNtfMsg;
}  // namespace protocol

class NationWarService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override { mData.Clear(); }

    ::NationWarServiceData& NationWarServiceData() { return mData; }

    // --- Null if there is none
    NationWarData* GetNationWarData(int nationId) { return mData.GetNationWarData(nationId); }
    NationWarData* GetNationWarDataByLevelId(int levelId) { return mData.GetNationWarDataByLevelId(levelId); }
    NationWarLevelData* GetNationWarLevelData(int levelId);
    const protocol::NationStatisticsInfo* GetLevelStatisticsInfo(const nation_war_level_raw& level);

    // --- nextOpenOrCloseTime: the seconds until the answer changes, or 0 when it never does.
    bool CheckIsOpened(int nationId, int64_t& nextOpenOrCloseTime) const {
        return mData.CheckIsOpened(nationId, nextOpenOrCloseTime);
    }
    bool CheckIsOpenedByLevel(const NationWarLevelData& level, int64_t& nextOpenOrCloseTime);
    // The first level is always unlocked.
    bool IsLevelUnlock(const nation_war_level_raw& level);
    // Refills the energies on a new day; call it before showing them.
    void TryResetNationWarKeys() { mData.TryResetNationWarEnergies(); }

    // --- Battles. Pass the answer to BattleInfoManager to start one; for replays, the service does that.
    Reply<protocol::ChallengeNationStartAckMsg> SendNationWarBattleStart(const nation_war_level_raw& level,
                                                                         const BattleTeam& ships, bool isMultiBattle);
    // ships: null keeps the last team.
    Reply<protocol::ChallengeNationStartAckMsg> SendNationWarBattleReplay(const BattleTeam* ships, bool isMultiBattle);
    void SendNationWarStatics(const protocol::BattleStatisticsNtfMsg& statistics);
    Reply<protocol::ChallengeNationFinishAckMsg> SendNationWarBattleEndReq(int nationWarLevelId, bool isPlayerVictory,
                                                                           float battleTime, int battleTurnCount,
                                                                           int nationWarStars, int npcCount,
                                                                           int killNpcCount);

    Reply<protocol::TakeNationStarAwardAckMsg> SendTakeNationStarAwardReq(const nation_war_star_reward_raw& reward);
    // star: the number of stars that the reward requires.
    Reply<protocol::TakeNationStarAwardAckMsg> SendTakeNationWarStarAwardReqMsg(int star);

    // --- Raised after the state was updated, also for refusals
    Event<const protocol::ChallengeNationStartAckMsg&, const nation_war_level_raw*> OnNationWarBattleStartRsp;
    Event<const protocol::ChallengeNationFinishAckMsg&> OnNationWarBattleFinishRsp;
    Event<const protocol::TakeNationStarAwardAckMsg&> OnTakeNationWarStarAwardAckMsgRsp;
    Event<int> OnNationWarEnergyChangedRsp;  // passes the id of the nation

private:
    void RegisterResponseMessages() override;
    void OnNationWarStartRsp(const protocol::ChallengeNationStartAckMsg& answer);
    void OnNationWarFinishRsp(const protocol::ChallengeNationFinishAckMsg& answer);
    void OnTakeNationWarStarAwardAckMsg(const protocol::TakeNationStarAwardAckMsg& answer);
    void OnNationWarEnergyChangeNtf(const protocol::NationKeyChangeNtfMsg& notice);

    Reply<protocol::ChallengeNationStartAckMsg> SendStart();

    ::NationWarServiceData mData;
    bool mIsReplay = false;
};
