#include "services/nation_war/nation_war_service_data.h"

#include <algorithm>

#include "config/nation_war_info_raw.h"
#include "config/nation_war_level_raw.h"
#include "config/nation_war_opentime_raw.h"
#include "config/nation_war_star_reward_raw.h"
#include "config/system_config.h"
#include "framework/time_manager.h"
#include "rules/nation_war_event.h"
#include "services/activities/activity_service.h"
#include "services/service_manager.h"

void NationWarServiceData::InitOnLogin(const protocol::PlayerNationAssetsInfo& info) {
    Clear();
    for (const nation_war_info_raw* nation : nation_war_info_raw::GetDataList())
        NationWarDataList.try_emplace(nation->id, *nation);
    for (const protocol::NationRecordInfo& record : info.nation_record_infos())
        if (NationWarData* nation = GetNationWarData(static_cast<int>(record.nation_id()))) nation->RecordInfo = record;
    for (const protocol::NationStatisticsInfo& statistics : info.nation_statistics_infos())
        if (NationWarData* nation = GetNationWarDataByLevelId(static_cast<int>(statistics.nation_lv_id())))
            nation->GetLevelDataById(static_cast<int>(statistics.nation_lv_id()))->StatisticsInfo = statistics;
    for (auto& [id, nation] : NationWarDataList) nation.UpdateLastNationWarLevelUnlockState();

    for (const int id : info.taken_star_award())
        if (auto* reward = nation_war_star_reward_raw::GetData(id)) reward->UpdateClaimed(true);
    UpdateTotalStar(info.total_star());
    if (info.has_rookie_free_nation()) mRookieFreeNation = info.rookie_free_nation();
    mCurrentServerDays = nation_war_opentime_raw::GetCurrentServerDays();
}

void NationWarServiceData::Clear() {
    *this = {};
    for (nation_war_star_reward_raw* reward : StarRewardsData()) reward->IsClaimed = reward->CanClaim = false;
}

NationWarData* NationWarServiceData::GetNationWarData(int nationId) {
    const auto found = NationWarDataList.find(nationId);
    return found == NationWarDataList.end() ? nullptr : &found->second;
}

NationWarData* NationWarServiceData::GetNationWarDataByLevelId(int levelId) {
    const auto* level = nation_war_level_raw::GetData(levelId);
    return level ? GetNationWarData(level->nation_war) : nullptr;
}

// --- When a nation is open

bool NationWarServiceData::CheckIsOpened(int nationId, int64_t& nextOpenOrCloseTime) const {
    const auto* free = mRookieFreeNation ? &*mRookieFreeNation : nullptr;
    bool isOpen = nation_war_opentime_raw::CheckIsOpened(nationId, free, nextOpenOrCloseTime);
    for (const ActivityInfo* activity : Service<ActivityService>().GetValidActivityInfos(protocol::AtNationWar)) {
        const auto event =
            ActivityService::FindConfig<protocol::NationWarEventList>(protocol::AtNationWar, activity->Id());
        if (!event || !std::ranges::count(NationIdList(*event), nationId)) continue;
        const int64_t left = activity->EndLeftTime();
        nextOpenOrCloseTime = isOpen ? std::max(nextOpenOrCloseTime, left) : left;
        isOpen = true;
    }
    return isOpen;
}

void NationWarServiceData::OnSelectBeginnerShip(uint32_t nationId) {
    mRookieFreeNation.emplace().set_nation_id(nationId);
    mRookieFreeNation->set_begin_ts(static_cast<uint32_t>(ServerNow()));
}

// --- Stars

const std::vector<nation_war_star_reward_raw*>& NationWarServiceData::StarRewardsData() const {
    return nation_war_star_reward_raw::GetDataList();
}

void NationWarServiceData::UpdateTotalStar(int total) {
    mCurrentTotalStar = total;
    for (nation_war_star_reward_raw* reward : StarRewardsData()) reward->UpdateCanClaim(total);
}

void NationWarServiceData::OnTakenStarAward(const protocol::TakeNationStarAwardAckMsg& answer) {
    auto* reward = nation_war_star_reward_raw::GetData(static_cast<int>(answer.nation_war_star_reward_id()));
    if (answer.ret() == protocol::RcOk && reward) reward->UpdateClaimed(true);
}

// --- After a battle

void NationWarServiceData::OnNationWarFinished(const protocol::ChallengeNationFinishAckMsg& answer) {
    if (answer.ret() != protocol::RcOk) return;
    const auto reached = static_cast<int>(answer.last_nation_lv());
    NextBattleLevel = nation_war_level_raw::GetData(reached);
    if (NationWarData* nation = GetNationWarDataByLevelId(reached))
        nation->UpdateLastNationWarLevelUnlockState(reached);
    if (answer.has_statistics_info()) UpdateTotalStar(mCurrentTotalStar + TakeStatistics(answer));
}

// Returns the number of new stars.
int NationWarServiceData::TakeStatistics(const protocol::ChallengeNationFinishAckMsg& answer) {
    const protocol::NationStatisticsInfo& now = answer.statistics_info();
    const auto levelId = static_cast<int>(now.nation_lv_id());
    NationWarData* nation = GetNationWarDataByLevelId(levelId);
    if (!nation) return 0;
    NationWarLevelData& level = *nation->GetLevelDataById(levelId);
    if (answer.battle_drops_show_info().reward_size() > 0) nation->PayEnergy(level.LevelRaw->energy_cost);
    const auto before = static_cast<int>(level.Star());
    level.StatisticsInfo = now;
    return std::max(static_cast<int>(now.star()) - before, 0);
}

// --- Energy

void NationWarServiceData::OnEnergyChanged(const protocol::NationKeyChangeNtfMsg& notice) {
    TryResetNationWarEnergies();
    NationWarData* nation = GetNationWarData(static_cast<int>(notice.nation_id()));
    if (nation && nation->RecordInfo) nation->RecordInfo->set_times(notice.times());
}

void NationWarServiceData::TryResetNationWarEnergies() {
    const int64_t today = nation_war_opentime_raw::GetCurrentServerDays();
    if (today == mCurrentServerDays || today < 1 || mCurrentServerDays < 1) return;
    mCurrentServerDays = today;
    for (auto& [id, nation] : NationWarDataList)
        if (nation.RecordInfo) nation.RecordInfo->set_times(SystemConfig::NationWarEnergyRecoverNumber);
}
