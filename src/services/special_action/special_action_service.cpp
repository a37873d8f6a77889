/*
 * Keeps the player's progress in special actions and exchanges battle and unlock messages with the
 * server. InitOnLogin fills mData, and accepted finish and unlock answers update it afterwards, so
 * the progress queries read local data without a request. A start or replay stores the level and
 * team in mData first, because SendStart builds its request from there; OnStart then reads the
 * same level and the replay flag. Finish and unlock answers change mData before their events are
 * raised, so listeners see the new state.
 */
#include "services/special_action/special_action_service.h"

#include "base/entries.h"
#include "battle/rules/battle_math.h"
#include "config/special_action_info_raw.h"
#include "config/special_action_level_raw.h"
#include "framework/time_manager.h"
#include "items/orders_item.h"
#include "items/ship_item_data.h"
#include "protocol/battle/battle_statistics.pb.h"
#include "protocol/battle/special_action.pb.h"
#include "protocol/battle/special_action_battle.pb.h"
#include "protocol/player/login.pb.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/battle/battle_info_manager.h"
#include "services/battle/multi_battle_service.h"
#include "services/battle/super_raid_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"

namespace {

// The pointer leads into the map, so it is valid only until the entry is removed or the map is
// replaced, as InitOnLogin does.
template <class Value>
const Value* Find(const std::unordered_map<int, Value>& map, int key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

void TakeScrolls(const protocol::BattleDropsShowInfo::DropNatureScorll& won) {
    if (const auto ship = Service<ShipBagService>().GetShip(won.ship_id())) ship->UpdateShipMasteryInfo(won);
}

}  // namespace

void SpecialActionService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    mPlayerCreateTime = answer.create_time();
    // Drops everything from an earlier session, including the level and team of the last battle,
    // so a replay is refused until a new battle is started.
    mData = {};
    const protocol::SpecialActionInfos& infos = answer.player_assets().special_action_info();
    for (const auto& info : infos.special_actions()) mData.ActionInfos[static_cast<int>(info.action_cfg_id())] = info;
    for (const auto& info : infos.temp_actions())
        mData.TempSpecialActionInfos[static_cast<int>(info.action_cfg_id())] = info;
}

void SpecialActionService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&SpecialActionService::OnStart);
    RegisterOnMessageReceived(&SpecialActionService::OnFinish);
    RegisterOnMessageReceived(&SpecialActionService::OnUnlock);
}

// --- Opening times

SpecialActionOpening SpecialActionService::IsSpecialActionOpen(const special_action_info_raw& action) const {
    const SpecialActionCustomer player{static_cast<int64_t>(mPlayerCreateTime), GetTempSpecialActionInfo(action.id)};
    return OpeningOf(action, player, ServerNow(), TimeManager::Instance().TimeZone());
}

int64_t SpecialActionService::CalActionEndLeftTime(const special_action_info_raw& action) {
    const SpecialActionOpening opening = Service<SpecialActionService>().IsSpecialActionOpen(action);
    if (!opening) return 0;
    // An end time of 0 means that the action has no end. Otherwise, with an end at 1000 and a
    // server time of 940, the result is 60.
    return opening.endTime == 0 ? INT32_MAX : opening.endTime - ServerNow();
}

const protocol::TempSpecialActionInfo* SpecialActionService::GetTempSpecialActionInfo(int specialActionCfgId) const {
    const auto* bought = Find(mData.TempSpecialActionInfos, specialActionCfgId);
    // An expired entry stays in the map and is filtered out here; the second of the end time
    // itself still counts.
    return bought && bought->end_time() >= ServerNow() ? bought : nullptr;
}

// --- Progress

const protocol::SpecialActionInfo* SpecialActionService::GetActionInfo(int cfgId) const {
    return Find(mData.ActionInfos, cfgId);
}

// The campaign of the level row is the key of its action. Don't keep the result across a finish
// answer, because TakeStatistics removes the entry and adds a new one.
auto SpecialActionService::GetStatisticsInfo(const special_action_level_raw& level) const -> const LevelStatistics* {
    const protocol::SpecialActionInfo* action = GetActionInfo(level.campaign);
    if (!action) return nullptr;
    const auto& levels = action->lv_record().lv_statistics();
    return FindEntry(levels, static_cast<uint32_t>(level.id), &LevelStatistics::action_lv_cfg_id);
}

bool SpecialActionService::IsLevelWon(const special_action_level_raw& level) const {
    const LevelStatistics* statistics = GetStatisticsInfo(level);
    // An entry alone is not a victory: a best time of 0 means that the level is not won.
    return statistics && statistics->best_time_sec() != 0;
}

// Level 1 needs no progress. Other levels open if they are the last recorded level, or through
// statistics of the level itself or the one before it. With level 4 as the only entry and last
// level, 4 and 5 are open, but 6 is not.
bool SpecialActionService::IsLevelUnlock(const special_action_level_raw& level) const {
    if (level.level == 1) return true;
    const protocol::SpecialActionInfo* action = GetActionInfo(level.campaign);
    if (!action) return false;
    if (static_cast<int>(action->lv_record().last_action_lv_cfg_id()) == level.id) return true;
    return std::ranges::any_of(action->lv_record().lv_statistics(), [&](const LevelStatistics& won) {
        // Statistics may name a level without a config row; such an entry opens nothing.
        const auto* row = special_action_level_raw::GetData(static_cast<int>(won.action_lv_cfg_id()));
        return row && (row->id == level.id || row->level + 1 == level.level);
    });
}

// --- Activities

auto SpecialActionService::GetActivityCrewConfig(int specialActionInfoId) const -> DropFever {
    const auto* action = special_action_info_raw::GetData(specialActionInfoId);
    if (!action || !IsSpecialActionOpen(*action)) return {};
    const auto all = ActivityService::GetOneActivityConfig<protocol::ActivityCrewConfigs>(protocol::AtCrewGeneration);
    if (!all) return {};
    // An activity belongs to this action if a config row has both the activity's id and the
    // action's id as its tag. The first match in the order of the activities wins.
    for (ActivityInfo* activity : Service<ActivityService>().GetValidActivityInfos(protocol::AtCrewGeneration))
        for (const protocol::ActivityCrewConfig& config : all->list())
            if (static_cast<int>(config.activity_id()) == activity->Id() &&
                static_cast<int>(config.tag_id()) == specialActionInfoId)
                return {activity, {all, &config}};
    return {};
}

ActivityService::Activities SpecialActionService::GetValidLimitTimeSpecialActionActivities() {
    return Service<ActivityService>().GetValidActivityInfos(protocol::AtLimitTimeSpecialAction);
}

auto SpecialActionService::GetLimitTimeSpecialActionConfig(uint32_t activityId)
    -> ActivityService::Config<protocol::ActivityLimitTimeSpecialActionConfig> {
    return ActivityService::FindConfig<protocol::ActivityLimitTimeSpecialActionConfigs>(
        protocol::AtLimitTimeSpecialAction, activityId);
}

// Does not ask for the valid activities as the other queries do, since the one sought has not
// begun; a positive StartLeftTime selects it.
ActivityInfo* SpecialActionService::NextLimitTimeActivity(int specialActionId) {
    for (ActivityInfo* activity : Service<ActivityService>().GetActivityInfos(protocol::AtLimitTimeSpecialAction))
        if (const auto config = GetLimitTimeSpecialActionConfig(activity->Id());
            config && static_cast<int>(config->special_action_id()) == specialActionId && activity->StartLeftTime() > 0)
            return activity;
    return nullptr;
}

bool SpecialActionService::SetCurrentLimitTimeSpecialActionActivity(int specialActionId) {
    for (ActivityInfo* activity : GetValidLimitTimeSpecialActionActivities()) {
        const auto config = GetLimitTimeSpecialActionConfig(activity->Id());
        if (!config || static_cast<int>(config->special_action_id()) != specialActionId) continue;
        mCurrentLimitTimeActivityInfo = activity;
        return true;
    }
    return false;
}

// For the other sub types the answer is false. For LimitTime, a missing activity counts as ended,
// just like one that is no longer valid.
bool SpecialActionService::HasLimitTimeEnded() const {
    return mSubType == SpecialActionSubType::LimitTime &&
           !(mCurrentLimitTimeActivityInfo && mCurrentLimitTimeActivityInfo->IsValid());
}

// --- Starting

Reply<protocol::ChallengeSpecaiActionStartAckMsg> SpecialActionService::SendChallengeSpecialActionStartReqMsg(
    const special_action_level_raw& level, const BattleTeam& ships, bool isMultiBattle) {
    mIsReplay = false;
    // The level and team must be stored before SendStart reads them. Only the address of the row
    // is kept, so the row must outlive the battle and its replays.
    mData.CurrentBattleLevel = &level;
    mData.CurrentTeam = ships;
    return SendStart(isMultiBattle);
}

Reply<protocol::ChallengeSpecaiActionStartAckMsg> SpecialActionService::SendSpecialActionBattleReplay(
    const BattleTeam* ships, bool isMultiBattle) {
    // Without an earlier start there is nothing to repeat, and SendStart would dereference null.
    // The refusal is made here, so no request is sent and no start event is raised.
    if (!mData.CurrentBattleLevel) {
        protocol::ChallengeSpecaiActionStartAckMsg refusal;
        refusal.set_ret(protocol::RcNotFound);
        co_return refusal;
    }
    if (ships) mData.CurrentTeam = *ships;
    // OnStart reads this flag to decide whether the service itself starts the battle.
    mIsReplay = true;
    co_return co_await SendStart(isMultiBattle);
}

Reply<protocol::ChallengeSpecaiActionStartAckMsg> SpecialActionService::SendStart(bool isMultiBattle) {
    protocol::ChallengeSpecaiActionStartReqMsg request;
    request.set_action_lv_id(mData.CurrentBattleLevel->id);
    PutTeam(request, mData.CurrentTeam);
    request.set_multi_battle(isMultiBattle);
    request.set_activity_super_raid_id(CheckAvailableSuperRaidActivityId());
    // The count is recorded before the request, and OnStart tracks the cost when the answer
    // arrives; the finish request pairs with OnFinish in the same way.
    TrackAnalysisManager::Instance().RecordRefillItemCount(kOrdersItem);
    return Send<protocol::ChallengeSpecaiActionStartAckMsg>(request);
}

// Returns 0 if no super raid applies to this battle.
uint32_t SpecialActionService::CheckAvailableSuperRaidActivityId() const {
    auto& raids = Service<SuperRaidService>();
    // The raid activity for this campaign has to be set up first, because the check, the rate and
    // the id below refer to it.
    raids.InitCurrentSuperRaidActivity(protocol::AsrstSpecialAction, mData.CurrentBattleLevel->campaign);
    const bool isUsed = raids.CheckIfActualUseSuperRaid(GetStatisticsInfo(*mData.CurrentBattleLevel));
    // Sets the rate in both cases, so that none remains from an earlier battle of the series: the
    // raid's rate if it is used, else 1.
    if (auto& series = Service<MultiBattleService>(); series.IsPlayingMultiBattle())
        series.SetEnergyCostRate(isUsed ? static_cast<int>(raids.Rate()) : 1);
    return isUsed ? raids.ActivityId() : 0;
}

void SpecialActionService::OnStart(const protocol::ChallengeSpecaiActionStartAckMsg& answer) {
    // Both members are copied before the event, because a listener may start another battle and
    // thereby change them.
    const bool isReplay = mIsReplay;
    const special_action_level_raw* level = mData.CurrentBattleLevel;
    OnSpecialActionBattleStartRsp.Raise(answer, level);
    if (isReplay && level) BattleInfoManager::Instance().StartReplaySpecialActionBattle(answer, *level);
    TrackAnalysisManager::Instance().TrackRefillItemCost(kOrdersItem);
}

// --- Finishing

void SpecialActionService::SendStatics(const protocol::BattleStatisticsNtfMsg& statistics) { Send(statistics); }

Reply<protocol::ChallengeSpecaiActionFinishAckMsg> SpecialActionService::SendChallengeSpecialActionFinishReqMsg(
    int actionLvId, bool win, float battleTime, int battleTurnCount, int star, int npcCount, int killNpcCount) {
    TrackAnalysisManager::Instance().RecordRefillItemCount(kOrdersItem);
    protocol::ChallengeSpecaiActionFinishReqMsg request;
    request.set_action_lv_id(actionLvId);
    request.set_win(win);
    request.set_sec_time(Truncate<uint32_t>(battleTime));
    request.set_stars(star);
    request.set_round(battleTurnCount);
    request.set_total_npc_count(npcCount);
    request.set_kill_npc_count(killNpcCount);
    if (auto& series = Service<MultiBattleService>(); series.IsPlayingMultiBattle())
        for (const uint32_t rank : series.Setting().AutoSellRankList) request.add_auto_sell_crew_stars(rank);
    return Send<protocol::ChallengeSpecaiActionFinishAckMsg>(request);
}

void SpecialActionService::OnFinish(const protocol::ChallengeSpecaiActionFinishAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        if (answer.has_statistics_info()) TakeStatistics(answer);
        const auto& drops = answer.battle_drops_show_info();
        if (drops.has_drop_nature_scroll()) TakeScrolls(drops.drop_nature_scroll());
        if (drops.has_first_drop_nature_scroll()) TakeScrolls(drops.first_drop_nature_scroll());
    }
    OnChallengeSpecialActionFinishAckMsgRsp.Raise(answer);
    TrackAnalysisManager::Instance().TrackRefillItemCost(kOrdersItem);
}

void SpecialActionService::TakeStatistics(const protocol::ChallengeSpecaiActionFinishAckMsg& answer) {
    const LevelStatistics& now = answer.statistics_info();
    const auto* level = special_action_level_raw::GetData(static_cast<int>(now.action_lv_cfg_id()));
    // The row supplies the campaign, which is the key for ActionInfos. Without it the result can't
    // be filed, and the progress stays as it was.
    if (!level)
        return LogError("The server names level {} of a special action, which has no row", now.action_lv_cfg_id());
    // Creates the action on its first result, which is why its id is set right after.
    protocol::SpecialActionInfo& action = mData.ActionInfos[level->campaign];
    action.set_action_cfg_id(level->campaign);
    protocol::SpecialActionLvRecord& record = *action.mutable_lv_record();
    auto& levels = *record.mutable_lv_statistics();
    // Keeps one entry for each level: the old one is removed before the new one is added, so a
    // second result for a level replaces the first.
    const auto last = std::ranges::find(levels, now.action_lv_cfg_id(), &LevelStatistics::action_lv_cfg_id);
    if (last != levels.end()) levels.erase(last);
    *levels.Add() = now;
    record.set_last_action_lv_cfg_id(answer.last_action_lv_cfg_id());
}

// --- Temporary access to a closed action

Reply<protocol::UnlockTempSpecialActionAckMsg> SpecialActionService::SendUnlockTempSpecialActionReqMsg(int cfgId) {
    protocol::UnlockTempSpecialActionReqMsg request;
    request.set_action_cfg_id(cfgId);
    return Send<protocol::UnlockTempSpecialActionAckMsg>(request);
}

void SpecialActionService::OnUnlock(const protocol::UnlockTempSpecialActionAckMsg& answer) {
    // A later unlock of the same action replaces the entry and with it the end time.
    if (answer.ret() == protocol::RcOk)
        mData.TempSpecialActionInfos[static_cast<int>(answer.temp_action().action_cfg_id())] = answer.temp_action();
    OnUnlockTempSpecialActionAckMsgRsp.Raise(answer);
}

SERVICE(SpecialActionService, 50)
