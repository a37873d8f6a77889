/*
 * Tracks how far the player has come in the expedition, first from the login record and then from
 * the answers to finished battles. Levels below NextExpeditionLevel count as won; that level and
 * those with statistics count as unlocked. The end of the chain needs a flag of its own, because
 * the next level can't move past the last one.
 */
#include "services/expedition/expedition_data.h"

#include "config/novice_expedition_raw.h"
#include "protocol/battle/campaign_battle.pb.h"

namespace {

bool HasAll(size_t wonLevels) { return wonLevels >= novice_expedition_raw::GetDataList().size(); }

const novice_expedition_raw* LevelRow(uint32_t id) { return novice_expedition_raw::GetData(static_cast<int>(id)); }

}  // namespace

// Adds to the stored levels without clearing them, so it expects a fresh object.
void ExpeditionData::Init(const protocol::CampaignRecord& record) {
    IsAllMissionsComplete = HasAll(record.campaign_statistics_size());
    NextExpeditionLevel = record.last_campaign_id() != 0 ? LevelRow(record.last_campaign_id()) : nullptr;
    for (const auto& info : record.campaign_statistics()) SetExpeditionStatisticsInfo(info);
}

void ExpeditionData::SetExpeditionStatisticsInfo(const protocol::CampaignStatisticsInfo& info) {
    mExpeditionLevels[static_cast<int>(info.campaign_id())] = {LevelRow(info.campaign_id()), info};
}

void ExpeditionData::ExpeditionFinish(const protocol::ChallengeRookieCampaignFinishAckMsg& answer) {
    if (answer.ret() != protocol::RcOk) return;
    NextExpeditionLevel = LevelRow(answer.last_campaign_id());
    if (!answer.has_statistics_info()) return;
    // Stored first, so that the count below includes this level. With levels 1 to 10, winning 9
    // gives a last id of 10 against 9, while winning 10 gives 10 against 10 and completes the
    // chain.
    SetExpeditionStatisticsInfo(answer.statistics_info());
    // After a victory in the final level, last_campaign_id stays at this level.
    IsAllMissionsComplete =
        answer.last_campaign_id() == answer.statistics_info().campaign_id() || HasAll(mExpeditionLevels.size());
}

const ExpeditionLevel* ExpeditionData::GetExpeditionLevel(int levelId) const {
    const auto found = mExpeditionLevels.find(levelId);
    return found == mExpeditionLevels.end() ? nullptr : &found->second;
}

int ExpeditionData::GetBestTurnCount() const {
    // The result is 0 without a current level or without statistics for it.
    const ExpeditionLevel* played = CurrentExpeditionLevel ? GetExpeditionLevel(CurrentExpeditionLevel->id) : nullptr;
    return played ? static_cast<int>(played->StatisticsInfo.best_round()) : 0;
}

bool ExpeditionData::IsWon(const novice_expedition_raw& level) const {
    // With level 5 next, 4 is won and 5 isn't. The flag covers the final level.
    return IsAllMissionsComplete || (NextExpeditionLevel && level.id < NextExpeditionLevel->id);
}

bool ExpeditionData::IsExpeditionLevelUnlock(const novice_expedition_raw& level) const {
    return (NextExpeditionLevel && NextExpeditionLevel->id == level.id) || mExpeditionLevels.contains(level.id);
}
