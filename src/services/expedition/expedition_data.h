// The player's progress in the novices' expedition, a chain of levels with consecutive ids.
#pragma once

#include <map>
#include <vector>

#include "protocol/battle/battle_team.pb.h"
#include "protocol/battle/campaign_progress.pb.h"

struct novice_expedition_raw;

namespace protocol {
class ChallengeRookieCampaignFinishAckMsg;
}

struct ExpeditionLevel {
    const novice_expedition_raw* ExpeditionRaw = nullptr;  // null if the table has no such level
    protocol::CampaignStatisticsInfo StatisticsInfo;
};

class ExpeditionData {
public:
    void Init(const protocol::CampaignRecord& record);
    void SetExpeditionStatisticsInfo(const protocol::CampaignStatisticsInfo& info);
    void ExpeditionFinish(const protocol::ChallengeRookieCampaignFinishAckMsg& answer);

    const ExpeditionLevel* GetExpeditionLevel(int levelId) const;  // null if the level was never played
    int GetBestTurnCount() const;                                  // fewest turns in a won battle of the current level
    bool IsExpeditionLevelUnlock(const novice_expedition_raw& level) const;
    bool IsWon(const novice_expedition_raw& level) const;

    const novice_expedition_raw* NextExpeditionLevel = nullptr;  // the furthest unlocked level
    const novice_expedition_raw* CurrentExpeditionLevel = nullptr;
    bool IsAllMissionsComplete = false;
    std::vector<protocol::BattleTeamInfo> CurrentTeam;
    int ExpeditionBattleCount = 0;

private:
    std::map<int, ExpeditionLevel> mExpeditionLevels;
};
