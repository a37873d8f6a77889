/*
 * Holds the player's campaign progress: the statistics of recorded levels joined with their table
 * rows, the furthest level, and the star rewards taken. Init fills it from the login record
 * through the same methods that later apply finish and award answers. Unlock and star queries are
 * worked out from this state on each call, whereas the level started last is read from the custom
 * data.
 */
#include "services/campaign/campaign_data.h"

#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "config/campaign_star_reward_raw.h"
#include "framework/storage/storage_keys.h"
#include "protocol/battle/battle_settings.pb.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "services/account/custom_data_service.h"
#include "services/service_manager.h"

namespace {

const campaign_level_raw* LevelRow(uint32_t id) { return campaign_level_raw::GetData(static_cast<int>(id)); }

// A null level belongs to no chapter, so callers can pass NextBattleLevel or a missing row without
// a check.
bool BelongsTo(const campaign_level_raw* level, int chapterId, int hard) {
    return level && level->campaign == chapterId && level->hard == hard;
}

}  // namespace

void CampaignData::Init(const protocol::CampaignRecord& record) {
    // An id of 0 means that there is no next level.
    NextBattleLevel = record.last_campaign_id() != 0 ? LevelRow(record.last_campaign_id()) : nullptr;
    for (const auto& info : record.campaign_statistics()) SetCampaignStatisticsInfo(info);
    for (const auto& awards : record.hard_lv_stars_awards())
        for (const uint32_t star : awards.awarded_stars())
            OnTakeCampaignStarAwardAck(awards.hard_lv(), static_cast<int>(star));
}

void CampaignData::SetCampaignStatisticsInfo(const protocol::CampaignStatisticsInfo& info) {
    // Replaces an earlier entry of the same level. The row may be null, so readers must check it.
    mCampaignLevels[static_cast<int>(info.campaign_id())] = {LevelRow(info.campaign_id()), info};
}

// Answers name a reward by difficulty and star count, while queries use the row id, so it is
// translated here. A pair without a row is ignored.
void CampaignData::OnTakeCampaignStarAwardAck(int hard, int star) {
    const auto* reward = campaign_star_reward_raw::GetFirstDataIf(
        [&](const auto& row) { return row.hard == hard && row.need_stars == star; });
    if (reward) mReceivedStarRewards.push_back(reward->id);
}

void CampaignData::CampaignFinish(const protocol::ChallengeCampaignFinishAckMsg& answer) {
    if (answer.ret() != protocol::RcOk) return;
    NextBattleLevel = LevelRow(answer.last_campaign_id());
    if (answer.has_statistics_info()) SetCampaignStatisticsInfo(answer.statistics_info());
}

const CampaignLevel* CampaignData::GetCampaignLevel(int levelId) const {
    const auto found = mCampaignLevels.find(levelId);
    return found == mCampaignLevels.end() ? nullptr : &found->second;
}

bool CampaignData::IsReceivedStarReward(int starRewardCfgId) const {
    return std::ranges::count(mReceivedStarRewards, starRewardCfgId) > 0;
}

int CampaignData::GetCampaignTotalStarByHard(int hard) const {
    int stars = 0;
    // Without a row the difficulty is unknown, so such a level adds no stars.
    for (const auto& [id, level] : mCampaignLevels)
        if (level.CampaignLevelRaw && level.CampaignLevelRaw->hard == hard) stars += level.StatisticsInfo.star();
    return stars;
}

int CampaignData::GetCampaignStar(int chapterId, int hard) const {
    int stars = 0;
    for (const auto& [id, level] : mCampaignLevels)
        if (BelongsTo(level.CampaignLevelRaw, chapterId, hard)) stars += level.StatisticsInfo.star();
    // Divides by all levels of the chapter in the table, not just those played. Stars of 3, 3 and
    // 1 in a chapter of four levels give 7 / 4 = 1. A chapter without levels gives 0 instead of a
    // division by zero.
    const auto levels = static_cast<int>(campaign_level_raw::GetLevels(chapterId, hard).size());
    return levels > 0 ? stars / levels : 0;
}

bool CampaignData::IsCampaignLevelUnlock(const campaign_level_raw& level) const {
    // Any level with statistics counts as unlocked, and so does the next one, which may have none
    // yet.
    return (NextBattleLevel && NextBattleLevel->id == level.id) || mCampaignLevels.contains(level.id);
}

bool CampaignData::IsCampaignUnlock(const campaign_info_raw& chapter, int hard) const {
    return BelongsTo(NextBattleLevel, chapter.id, hard) || std::ranges::any_of(mCampaignLevels, [&](const auto& entry) {
               return BelongsTo(entry.second.CampaignLevelRaw, chapter.id, hard);
           });
}

const campaign_level_raw* CampaignData::CurrentBattleLevel() const {
    const auto record =
        Service<CustomDataService>().Get<protocol::CampaignRecordSerialization>(GlobalDefine::CAMPAIGN_RECORD_CONFIG);
    return record ? LevelRow(record->level_id()) : nullptr;
}
