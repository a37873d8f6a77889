// How far the player has come in the campaign: his stars and best times, the next level, the rewards that he has taken.
#pragma once

#include <map>
#include <vector>

#include "protocol/battle/battle_team.pb.h"
#include "protocol/battle/campaign_progress.pb.h"

struct campaign_info_raw;
struct campaign_level_raw;

namespace protocol {
class ChallengeCampaignFinishAckMsg;
}

struct CampaignLevel {
    static constexpr int MAX_STAR_NUM = 3;

    const campaign_level_raw* CampaignLevelRaw = nullptr;  // null when the server names a level that has no row
    protocol::CampaignStatisticsInfo StatisticsInfo;
};

class CampaignData {
public:
    void Init(const protocol::CampaignRecord& record);
    void SetCampaignStatisticsInfo(const protocol::CampaignStatisticsInfo& info);
    void OnTakeCampaignStarAwardAck(int hard, int star);
    void CampaignFinish(const protocol::ChallengeCampaignFinishAckMsg& answer);

    const CampaignLevel* GetCampaignLevel(int levelId) const;  // null until it was played
    bool IsReceivedStarReward(int starRewardCfgId) const;
    int GetCampaignTotalStarByHard(int hard) const;
    int GetCampaignStar(int chapterId, int hard) const;  // the average over all its levels, rounded down
    bool IsCampaignLevelUnlock(const campaign_level_raw& level) const;
    bool IsCampaignUnlock(const campaign_info_raw& chapter, int hard) const;

    const campaign_level_raw* CurrentBattleLevel() const;  // the last that was started, also before this login
    const campaign_level_raw* NextBattleLevel = nullptr;   // the furthest that is open
    std::vector<protocol::BattleTeamInfo> CurrentTeam;     // of the last start
    int CampaignBattleCount = 0;                           // start answers since the login

private:
    std::map<int, CampaignLevel> mCampaignLevels;
    std::vector<int> mReceivedStarRewards;
};
