// The player's progress in the campaign.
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

    const campaign_level_raw* CampaignLevelRaw = nullptr;  // null if the table has no such level
    protocol::CampaignStatisticsInfo StatisticsInfo;
};

class CampaignData {
public:
    void Init(const protocol::CampaignRecord& record);
    void SetCampaignStatisticsInfo(const protocol::CampaignStatisticsInfo& info);
    void OnTakeCampaignStarAwardAck(int hard, int star);
    void CampaignFinish(const protocol::ChallengeCampaignFinishAckMsg& answer);

    const CampaignLevel* GetCampaignLevel(int levelId) const;  // null if the level was never played
    bool IsReceivedStarReward(int starRewardCfgId) const;
    int GetCampaignTotalStarByHard(int hard) const;
    int GetCampaignStar(int chapterId, int hard) const;  // average stars of all levels of the chapter, rounded down
    bool IsCampaignLevelUnlock(const campaign_level_raw& level) const;
    bool IsCampaignUnlock(const campaign_info_raw& chapter, int hard) const;

    const campaign_level_raw* CurrentBattleLevel() const;  // the level started last, maybe before this login
    const campaign_level_raw* NextBattleLevel = nullptr;   // the furthest unlocked level
    std::vector<protocol::BattleTeamInfo> CurrentTeam;
    int CampaignBattleCount = 0;

private:
    std::map<int, CampaignLevel> mCampaignLevels;
    std::vector<int> mReceivedStarRewards;
};
