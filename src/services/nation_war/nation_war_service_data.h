// The player's nation war: the nations, stars with their rewards, and the last battle.
#pragma once

#include <map>

#include "items/battle_team.h"
#include "protocol/battle/nation_war.pb.h"
#include "services/nation_war/nation_war_data.h"

struct nation_war_star_reward_raw;

class NationWarServiceData {
public:
    void InitOnLogin(const protocol::PlayerNationAssetsInfo& info);
    void Clear();

    std::map<int, NationWarData> NationWarDataList;
    const nation_war_level_raw* CurrentBattleLevel = nullptr;
    const nation_war_level_raw* NextBattleLevel = nullptr;  // the level unlocked by the last victory
    BattleTeam CurrentTeam;

    NationWarData* GetNationWarData(int nationId);  // null if there is none
    NationWarData* GetNationWarDataByLevelId(int levelId);

    // nextOpenOrCloseTime: seconds until the war opens or closes; 0 for never.
    bool CheckIsOpened(int nationId, int64_t& nextOpenOrCloseTime) const;
    void OnSelectBeginnerShip(uint32_t nationId);  // gives a new player temporary access to this nation's war

    // --- Stars
    const std::vector<nation_war_star_reward_raw*>& StarRewardsData() const;
    int CurrentTotalStar() const { return mCurrentTotalStar; }
    void UpdateTotalStar(int total);

    // --- Messages from the server
    void OnNationWarFinished(const protocol::ChallengeNationFinishAckMsg& answer);
    void OnTakenStarAward(const protocol::TakeNationStarAwardAckMsg& answer);
    void OnEnergyChanged(const protocol::NationKeyChangeNtfMsg& notice);
    void TryResetNationWarEnergies();  // refills the energies on a new day, before the server's notification

private:
    int TakeStatistics(const protocol::ChallengeNationFinishAckMsg& answer);

    std::optional<protocol::PlayerNationAssetsInfo::RookieFreeNation> mRookieFreeNation;
    int mCurrentTotalStar = 0;
    int64_t mCurrentServerDays = 0;  // day of the last update of the energies
};
