// How far the player has come in the novices' expedition, a single chain of levels with consecutive ids.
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
    const novice_expedition_raw* ExpeditionRaw = nullptr;  // null when the server names a level that has no row
    protocol::CampaignStatisticsInfo StatisticsInfo;
};

class ExpeditionData {
public:
    void Init(const protocol::CampaignRecord& record);
    void SetExpeditionStatisticsInfo(const protocol::CampaignStatisticsInfo& info);
    void ExpeditionFinish(const protocol::ChallengeRookieCampaignFinishAckMsg& answer);

    const ExpeditionLevel* GetExpeditionLevel(int levelId) const;  // null until it was played
    int GetBestTurnCount() const;                                  // of the current level
    bool IsExpeditionLevelUnlock(const novice_expedition_raw& level) const;
    bool IsWon(const novice_expedition_raw& level) const;  // it gives its rewards once

    const novice_expedition_raw* NextExpeditionLevel = nullptr;     // the furthest that is open
    const novice_expedition_raw* CurrentExpeditionLevel = nullptr;  // the one being played
    bool IsAllMissionsComplete = false;
    std::vector<protocol::BattleTeamInfo> CurrentTeam;
    int ExpeditionBattleCount = 0;  // start answers since the login

private:
    std::map<int, ExpeditionLevel> mExpeditionLevels;
};
