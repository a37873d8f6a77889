// The player's nation war: the nations, his stars with the rewards for them, and the battle that he began last.
#pragma once

#include <map>

#include "items/battle_team.h"
#include "protocol/battle/nation_war.pb.h"
#include "services/nation_war/nation_war_data.h"

struct nation_war_star_reward_raw;

class NationWarServiceData {
public:
    void InitOnLogin(const protocol::PlayerNationAssetsInfo& info);
    void Clear();  // there is no player any more

    std::map<int, NationWarData> NationWarDataList;  // by nation
    const nation_war_level_raw* CurrentBattleLevel = nullptr;
    const nation_war_level_raw* NextBattleLevel = nullptr;  // as the last victory has opened it
    BattleTeam CurrentTeam;

    NationWarData* GetNationWarData(int nationId);  // null when there is none
    NationWarData* GetNationWarDataByLevelId(int levelId);

    // nextOpenOrCloseTime: the seconds until the answer changes, or 0 when it never does.
    bool CheckIsOpened(int nationId, int64_t& nextOpenOrCloseTime) const;
    void OnSelectBeginnerShip(uint32_t nationId);  // whose war is open to the new player for some time

    // --- Stars
    const std::vector<nation_war_star_reward_raw*>& StarRewardsData() const;  // the last is the final one
    int CurrentTotalStar() const { return mCurrentTotalStar; }
    void UpdateTotalStar(int total);

    // --- What the server says
    void OnNationWarFinished(const protocol::ChallengeNationFinishAckMsg& answer);
    void OnTakenStarAward(const protocol::TakeNationStarAwardAckMsg& answer);
    void OnEnergyChanged(const protocol::NationKeyChangeNtfMsg& notice);
    void TryResetNationWarEnergies();  // on a new day, before the server tells of it

private:
    int TakeStatistics(const protocol::ChallengeNationFinishAckMsg& answer);

    std::optional<protocol::PlayerNationAssetsInfo::RookieFreeNation> mRookieFreeNation;
    int mCurrentTotalStar = 0;
    int64_t mCurrentServerDays = 0;  // of the day on which the energies were right
};
