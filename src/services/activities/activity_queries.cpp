// Part of ActivityService: finds the activities that each screen shows.
#include <algorithm>

#include "framework/time_manager.h"
#include "items/activity_goods.h"
#include "items/common_item_data.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "protocol/operator_data/event_config.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "protocol/operator_data/tournament_config.pb.h"
#include "services/activities/activity_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/recharge_backstage_data.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "services/tournaments/tournament_service.h"

namespace {

constexpr uint32_t kRookieTournament = 999;                    // value of a tournament's sub_type
constexpr uint32_t kOpenedWithKeys = 1;                        // position_type of rewards that cost keys, not points
constexpr uint32_t kFirstPurchasePack = 1, kShipRoadPack = 2;  // values of a bundle's if_specialpack
// For this requireType, TryFindMostSuitableActivity answers with RstGold, whatever bundle it has
// found.
constexpr int kSubTypeOnGoldPage = 321;

bool Holds(const google::protobuf::RepeatedField<uint32_t>& numbers, uint32_t number) {
    return std::ranges::find(numbers, number) != numbers.end();
}

template <class Config>
bool IsShown(const ActivityInfo& activity, const Config& config) {
    // The configuration is tested first because it may be null. An activity also appears before
    // its start once notice_time has passed: with a notice at 900 and a start at 1000, it is shown
    // at 950. Callers may use the configuration without a null check after this returns true.
    return config && !activity.isExpired && (activity.IsValid() || config->notice_time() < ServerNow());
}

// Each kind of event keeps its points in another part of the body. If that part is absent,
// protobuf returns its default and the result is 0.
uint32_t PointsIn(const ActivityInfo& event, protocol::ActivityType type) {
    if (type == protocol::AtShipRoad) return event.Body().ship_road_detail().total_points();
    if (type == protocol::AtNationMonth) return event.Body().activity_nation_month().total_get_points();
    return event.Body().activity_points_detail().total_get_points();
}

// Returns one event of each type: the first in which the player has points, or else the last.
ActivityService::Activities OneEventOfEach(ActivityService& service,
                                           std::initializer_list<protocol::ActivityType> types) {
    ActivityService::Activities events;
    for (const protocol::ActivityType type : types) {
        ActivityInfo* chosen = nullptr;
        for (ActivityInfo* event : service.GetActivityInfos(type)) {
            // Ship roads have their own configuration message. GetEventActivityInfoConfig would
            // return null for them, and they would never be shown.
            const bool isShown = type == protocol::AtShipRoad
                                     ? IsShown(*event, service.GetShipRoadActivityInfoConfig(event->Id()))
                                     : IsShown(*event, service.GetEventActivityInfoConfig(type, event->Id()));
            // The choice is replaced as long as it has no points. Shown events with 0, 40 and 70
            // points yield the second; with 0, 0 and 0 they yield the last.
            if (isShown && (!chosen || PointsIn(*chosen, type) == 0)) chosen = event;
        }
        if (chosen) events.push_back(chosen);
    }
    return events;
}

template <class List>
void AppendBundleConfigs(std::vector<ActivityService::BundleConfig>& configs, protocol::ActivityType type) {
    // Each entry is stored with the list that contains it, because the pointer leads into that
    // list and is valid only while the list exists. If nothing is published for the type, nothing
    // is added.
    if (const auto all = ActivityService::GetOneActivityConfig<List>(type))
        for (const auto& config : all->list()) configs.emplace_back(all, &config);
}

// Pairs activities with their configurations by id and drops those without a partner. The order is
// that of GetRechargeShopActivityInfos: plain bundles, then triggered ones, then combo bundles.
// The configurations are fetched once, before the loops, since each fetch builds the whole list
// anew.
std::vector<ActivityService::BundleConfig> BundlesOnSale(ActivityService& service) {
    const auto configs = service.GetRechargeShopActivityConfigList();
    std::vector<ActivityService::BundleConfig> onSale;
    for (const ActivityInfo* activity : service.GetRechargeShopActivityInfos())
        for (const auto& config : configs)
            if (static_cast<int>(config->activity_id()) == activity->Id()) onSale.push_back(config);
    return onSale;
}

ActivityService::CheckIn CheckInOf(ActivityInfo& activity) {
    // Without login details only the activity is filled in, and the other members keep their
    // defaults.
    if (!activity.Body().has_login_detail()) return {&activity};
    const auto& detail = activity.Body().login_detail();
    // The factor is 64 bits wide because the product does not fit in 32: 1700000000 seconds become
    // 1700000000000.
    return {&activity, static_cast<int>(detail.last_taked_day()),
            TimeManager::Instance().ElapsedDays(detail.last_taked_award_time() * int64_t{1000}, 0)};
}

}  // namespace

// --- Published configurations

auto ActivityService::GetEventActivityInfoConfig(protocol::ActivityType activityType, int activityId)
    -> Config<protocol::PointsActivityConfig> {
    // Only these types have a PointsActivityListConfig. Data of other types must not be parsed as one.
    constexpr protocol::ActivityType kPointsKinds[] = {protocol::AtPointsSecialActionDivers, protocol::AtPointsGacha,
                                                       protocol::AtPointsShipTrain, protocol::AtPointsCrewUpgrade,
                                                       protocol::AtNationMonth};
    // AtShipRoad is not in the list either. IsEventActivityExistReward relies on the null returned
    // here to go on to the ship road's configuration.
    if (std::ranges::count(kPointsKinds, activityType) == 0) return nullptr;
    return FindConfig<protocol::PointsActivityListConfig>(activityType, activityId);
}

auto ActivityService::GetShipRoadActivityInfoConfig(int activityId) -> Config<protocol::ShipRoadActivityInfoConfig> {
    return FindConfig<protocol::ShipRoadActivityInfoConfigs>(protocol::AtShipRoad, activityId);
}

auto ActivityService::GetTournamentActivityInfoConfig(int activityId)
    -> Config<protocol::TournamentActivityInfoConfig> {
    // The two types are published in separate lists, and callers need not know which one holds the
    // id. The rookie list is searched first and wins if both contain it.
    const auto rookie =
        FindConfig<protocol::RookieTournamentActivityInfoConfigs>(protocol::AtRooikeTournaments, activityId);
    return rookie ? rookie
                  : FindConfig<protocol::NormalTournamentActivityInfoConfigs>(protocol::AtTournaments, activityId);
}

auto ActivityService::GetAccumulatedRechargeActivityInfoConfig(int activityId, protocol::ActivityType type)
    -> Config<protocol::AccumulatedRechargeActivityInfoConfig> {
    return FindConfig<protocol::AccumulatedRechargeActivityInfoConfigs>(type, activityId);
}

std::vector<ActivityService::BundleConfig> ActivityService::GetRechargeShopActivityConfigList() {
    std::vector<BundleConfig> configs;
    AppendBundleConfigs<protocol::RechargeBundleShopActivityConfigs>(configs, protocol::AtRechargeBundleShop);
    AppendBundleConfigs<protocol::RechargeBundleShopActivityConfigs>(configs, protocol::AtRechargeComboBundle);
    // Triggered bundles are published in a different list message, but their entries fit the same
    // BundleConfig.
    AppendBundleConfigs<protocol::TriggerpackRechargeBundleShopActivityConfigs>(
        configs, protocol::AtClientTriggerRechargeBundleShop);
    // While purchases are disabled, only bundles with an iap_id of 0 remain. Filtering here also
    // covers BundlesOnSale and GetRechargeShopActivityConfig, which both start from this list.
    if (!BackstageDataManager::Instance().GetData<RechargeBackstageData>().PurchaseEnable())
        std::erase_if(configs, [](const BundleConfig& config) { return config->iap_id() != 0; });
    return configs;
}

// Builds the whole list on each call, so fetch the list once when looking up several bundles. Null
// can also mean that the bundle has an iap_id and purchases are disabled.
ActivityService::BundleConfig ActivityService::GetRechargeShopActivityConfig(int activityId) {
    for (const BundleConfig& config : GetRechargeShopActivityConfigList())
        if (static_cast<int>(config->activity_id()) == activityId) return config;
    return nullptr;
}

// --- Events and tournaments

ActivityService::Activities ActivityService::GetEventsActivityInfos() {
    // The order of the types here is the order of the result. A type with no shown event leaves no
    // gap.
    return OneEventOfEach(*this, {protocol::AtPointsGacha, protocol::AtPointsCrewUpgrade, protocol::AtPointsShipTrain,
                                  protocol::AtPointsSecialActionDivers, protocol::AtShipRoad});
}

ActivityService::Activities ActivityService::GetNationMonthActivityInfos() {
    // Points for this event are only won in special actions, which the player may not have unlocked.
    if (!Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysSpecialAction)) return {};
    // With a single type, the result holds at most one event.
    return OneEventOfEach(*this, {protocol::AtNationMonth});
}

ActivityService::Activities ActivityService::GetTournamentsActivityInfos() {
    const bool isRookieTourEnd = Service<TournamentService>().IsRookieTourEnd();
    Activities tournaments;
    for (const auto type : {protocol::AtRooikeTournaments, protocol::AtTournaments})
        for (ActivityInfo* tournament : GetActivityInfos(type)) {
            const auto config = GetTournamentActivityInfoConfig(tournament->Id());
            // Until the rookie tour is over, only rookie tournaments pass; afterwards, only the
            // others do. For a rookie tournament the left side is true, so it passes while
            // isRookieTourEnd is false. IsShown has already ruled out a null config.
            if (IsShown(*tournament, config) && (config->sub_type() == kRookieTournament) != isRookieTourEnd)
                tournaments.push_back(tournament);
        }
    return tournaments;
}

// Takes the first shown road and ignores points, whereas OneEventOfEach prefers a road in which
// the player has some.
ActivityInfo* ActivityService::GetCurShipRoadActivityInfo() {
    for (ActivityInfo* road : GetActivityInfos(protocol::AtShipRoad))
        if (IsShown(*road, GetShipRoadActivityInfoConfig(road->Id()))) return road;
    return nullptr;
}

bool ActivityService::IsHasActivityEventRewardReceive(const ActivityInfo* activityInfo) {
    // IsValid, unlike IsActive, stays true between close and end, when rewards can still be
    // claimed.
    if (!activityInfo || !activityInfo->IsValid()) return false;
    const protocol::ActivityBody& body = activityInfo->Body();
    if (activityInfo->GetActivityType() == protocol::AtShipRoad) {
        const auto config = GetShipRoadActivityInfoConfig(activityInfo->Id());
        const auto& road = body.ship_road_detail();
        return config && body.has_ship_road_detail() &&
               std::ranges::any_of(config->reward_data(), [&](const auto& point) {
                   // Compares what the player has left to spend, not the total ever won. With 60
                   // points left, a reward that needs 50 can be paid for and one that needs 70
                   // cannot.
                   const bool canPay = point.position_type() == kOpenedWithKeys
                                           ? road.left_key_num() >= point.unlock_key_num()
                                           : road.left_points() >= point.need_points_num();
                   // The position must be reachable and not yet unlocked; otherwise an affordable
                   // reward that was already taken would be reported forever.
                   return canPay && IsShipRoadRewardPointUnlocked(point, road.unlocked_poses()) &&
                          !Holds(road.unlocked_poses(), point.position_id());
               });
    }
    const auto config = GetEventActivityInfoConfig(activityInfo->GetActivityType(), activityInfo->Id());
    const auto& points = body.activity_points_detail();
    // Points are not spent here: a reward is open once the total reaches its threshold, and the
    // threshold also identifies it among the taken ones. With 120 points and only 50 taken, the
    // reward at 100 is open.
    return config && body.has_activity_points_detail() && std::ranges::any_of(config->datas(), [&](const auto& reward) {
               return !Holds(points.taked_reward_points(), reward.point()) &&
                      points.total_get_points() >= reward.point();
           });
}

// Asks only about the events that GetEventsActivityInfos chose, so a reward in another event of
// the same type goes unreported.
bool ActivityService::IsHasActivityEventsRewardReceive() {
    return std::ranges::any_of(GetEventsActivityInfos(), IsHasActivityEventRewardReceive);
}

bool ActivityService::IsShipRoadRewardPointUnlocked(const protocol::ShipRoadActivityInfoRewardRaw& rewardPoint,
                                                    const google::protobuf::RepeatedField<uint32_t>& unlockPoint) {
    // A position without predecessors can be opened from the beginning. Otherwise one unlocked
    // predecessor is enough: with predecessors 2 and 5, having unlocked 5 suffices.
    return rewardPoint.pre_position_id().empty() ||
           std::ranges::any_of(rewardPoint.pre_position_id(), [&](uint32_t id) { return Holds(unlockPoint, id); });
}

bool ActivityService::IsEventActivityExistReward(const ActivityInfo& activityInfo, int itemCfgId) {
    const auto item = static_cast<uint32_t>(itemCfgId);
    if (const auto event = GetEventActivityInfoConfig(activityInfo.GetActivityType(), activityInfo.Id()))
        return std::ranges::any_of(event->datas(), [=](const auto& reward) {
            // The item for the temporary bag counts only if there is no regular one.
            return (reward.reward_item() != 0 ? reward.reward_item() : reward.in_temp_bag_reward_item()) == item;
        });
    const auto road = GetShipRoadActivityInfoConfig(activityInfo.Id());
    return road && std::ranges::any_of(road->reward_data(), [=](const auto& point) {
               // As above, the temporary bag is the fallback. Only the first number of the list is
               // compared, and the test for an empty list must come before reading it.
               const auto& reward = point.reward().empty() ? point.reward_in_temp_bag() : point.reward();
               return !reward.empty() && reward[0] == item;
           });
}

// Searches the rewards for points, including those for the temporary bag, and the rewards for the
// rank in the group. Without a known tour or group the answer is false, which therefore does not
// prove that the tournament lacks the item.
bool ActivityService::IsTournamentActivityExistReward(const ActivityInfo& activityInfo, int itemCfgId) {
    const auto tour = Service<TournamentService>().GetTourInfo(activityInfo.Id());
    const auto* group = tour ? tour->Group() : nullptr;
    if (!group) return false;
    const auto has = [=](const auto& goods) {
        return std::ranges::any_of(GoodsRewards(goods), [=](const auto& item) { return item->CfgId() == itemCfgId; });
    };
    return std::ranges::any_of(group->points_rewards(),
                               [&](const auto& row) { return has(row.rewards()) || has(row.rewards_in_temp_bag()); }) ||
           std::ranges::any_of(group->group_rank_rewards(), [&](const auto& row) { return has(row.rewards()); });
}

// --- Bundles

ActivityService::Activities ActivityService::GetRechargeShopActivityInfos() {
    // Plain bundles are taken while valid, the other two types while active, because IsActive has
    // special time rules for those two.
    Activities onSale = GetValidActivityInfos(protocol::AtRechargeBundleShop);
    for (const auto type : {protocol::AtClientTriggerRechargeBundleShop, protocol::AtRechargeComboBundle})
        std::ranges::copy(GetActiveActivityInfos(type), std::back_inserter(onSale));
    return onSale;
}

// Finds the shop page to open for a player who needs an item of the given sub-type, preferring the
// bundle with the highest discount. If no bundle fits, the answer is the bank for gold or the
// bundle page for anything else, with activity id 0.
ActivityService::ShopPlace ActivityService::TryFindMostSuitableActivity(int requireType) {
    const bool isGold = requireType == protocol::ItemSubGoldPaid || requireType == protocol::ItemSubGold;
    ShopPlace best{isGold ? protocol::RstBank : protocol::RstBundle, 0};
    // Below any real discount, so that a bundle with a discount of 0 can still be chosen.
    int bestDiscount = -1;
    for (const BundleConfig& bundle : BundlesOnSale(*this)) {
        const int shopType = static_cast<int>(bundle->shop_type()), discount = static_cast<int>(bundle->discount_num());
        if (shopType != protocol::RstLimitTimeScale && shopType != protocol::RstDailyProgression) continue;
        if (bundle->if_specialpack() == kFirstPurchasePack) continue;
        const RechargeService& recharge = Service<RechargeService>();
        // Skips bundles that are used up and those for which the recharge service already holds
        // item information.
        if (recharge.IsRechargeBundleShopRewardAllClaim(*bundle) ||
            recharge.GetRechargeBundleItemInfo(static_cast<int>(bundle->activity_id())))
            continue;
        // A requireType of 0 accepts any goods, but the bundle must still contain at least one
        // item.
        const bool hasIt = std::ranges::any_of(
            GoodsItems(bundle->goods(), bundle->goods_in_temp_bag()),
            [=](const auto& goods) { return requireType == 0 || goods.Item->ItemSubType() == requireType; });
        // Equal discounts keep the earlier bundle: of 20, 50 and 50, the second wins.
        if (!hasIt || discount <= bestDiscount) continue;
        best = {shopType, static_cast<int>(bundle->activity_id())};
        bestDiscount = discount;
    }
    // These two sub-types have a page of their own, which takes precedence over the one found
    // above.
    if (requireType == protocol::ItemSubColorfulShard) best.shopType = protocol::RstColorGacha;
    if (requireType == kSubTypeOnGoldPage) best.shopType = protocol::RstGold;
    return best;
}

// Unlike TryFindMostSuitableActivity, this keeps a bundle that was already bought until all its
// rewards are claimed.
ActivityService::BundleConfig ActivityService::GetCurShipRoadBundleInfo() {
    for (const BundleConfig& bundle : BundlesOnSale(*this))
        if (bundle->if_specialpack() == kShipRoadPack &&
            !Service<RechargeService>().IsRechargeBundleShopRewardAllClaim(*bundle))
            return bundle;
    return nullptr;
}

// --- Bonuses

std::vector<ActivityService::SuperRaid> ActivityService::GetValidSuperRaidActivities(int subType) {
    const auto all = GetOneActivityConfig<protocol::SuperRaidActivityConfigs>(protocol::AtSuperRaid);
    if (!all) return {};
    std::vector<SuperRaid> raids;
    for (ActivityInfo* activity : GetValidActivityInfos(protocol::AtSuperRaid)) {
        // Both the id and the type must match, so an activity whose entry has another type is left
        // out. The pointer to the entry is returned together with the list it leads into.
        const auto config = std::ranges::find_if(all->list(), [&](const auto& entry) {
            return static_cast<int>(entry.activity_id()) == activity->Id() && static_cast<int>(entry.type()) == subType;
        });
        if (config != all->list().end()) raids.push_back({activity, {all, &*config}});
    }
    return raids;
}

ActivityService::SuperRaid ActivityService::GetSuperRaidActivity(int subType, uint32_t specialActionInfoId) {
    for (const SuperRaid& raid : GetValidSuperRaidActivities(subType))
        if (raid.config->level_info_id() == specialActionInfoId) return raid;
    return {};
}

ActivityService::SuperRaid ActivityService::GetSpecialActionSuperRaidActivity(uint32_t specialActionInfoId) {
    return GetSuperRaidActivity(protocol::AsrstSpecialAction, specialActionInfoId);
}

ActivityService::Activities ActivityService::GetValidFreeRemoveCrewActivities() {
    return GetValidActivityInfos(protocol::AtUnequipCrewNeedZeroMoney);
}

ActivityInfo* ActivityService::GetFreeRemoveCrewActivity() {
    const Activities activities = GetValidFreeRemoveCrewActivities();
    // Chooses the activity that ends first, and the earlier one in the list on a tie. The test for
    // an empty list is required because std::ranges::min is undefined for an empty range.
    return activities.empty() ? nullptr : std::ranges::min(activities, {}, [](const ActivityInfo* activity) {
        return activity->record.activity_head().end_time();
    });
}

// --- Rewards for money spent

ActivityService::AccumulatedRecharge ActivityService::GetCurAccumulatedRechargeActivityInfo() {
    // The order is a priority: offers for new players come before the general ones, and the first
    // one shown hides the rest. An activity returned from here has a configuration, as IsShown
    // demands one.
    for (const auto type : {protocol::AtNewPlayerPersistRecharge, protocol::AtDailyNewPlayerPersistRecharge,
                            protocol::AtPersistRecharge, protocol::AtDailyPersistRecharge})
        for (ActivityInfo* activity : GetActivityInfos(type))
            if (IsShown(*activity, GetAccumulatedRechargeActivityInfoConfig(activity->Id(), type)))
                return {activity, type};
    return {};
}

// Narrower than being shown: an activity that is only announced, or already closed, can be
// returned above without being active.
bool ActivityService::IsAccumulatedRechargeActive() {
    const ActivityInfo* activity = GetCurAccumulatedRechargeActivityInfo().activity;
    return activity && activity->IsActive();
}

// Decides which part of the body applies: daily types use daily_persist_recharge_detail, the
// others persist_recharge_detail.
bool ActivityService::IsDailyRecharge(protocol::ActivityType type) {
    return type == protocol::AtDailyPersistRecharge || type == protocol::AtDailyNewPlayerPersistRecharge;
}

ActivityService::RechargePoints ActivityService::GetAccumulatedRechargeActivityPoint() {
    const auto [activity, type] = GetCurAccumulatedRechargeActivityInfo();
    if (!activity) return {};
    // Not null, because GetCurAccumulatedRechargeActivityInfo returns only activities with a
    // configuration.
    const auto config = GetAccumulatedRechargeActivityInfoConfig(activity->Id(), type);
    const int count = config->grade_data_size();
    if (count == 0) return {};
    // Grade -1 stands for "none reached yet" and is worth 0.
    const auto amount = [&](int grade) {
        return grade < 0 ? 0 : static_cast<int>(config->grade_data(grade).recharge_amount());
    };

    if (IsDailyRecharge(type)) {
        const auto& detail = activity->Body().daily_persist_recharge_detail();
        // Index of the last grade reached, capped because more days than grades may be recorded.
        // With 7 grades and 3 days it is 2.
        int reached = static_cast<int>(std::min<int64_t>(count, detail.can_take_award_days())) - 1;
        // A grade reached today remains the target until tomorrow. In the example above, the index
        // drops to 1 and the target is grade 2; had it been reached yesterday, the target would be
        // grade 3.
        if (reached >= 0 && TimeManager::IsInSameDay(detail.last_reach_time(), ServerNow())) --reached;
        // A total from an earlier day counts as 0, except when the last grade was reached before
        // today, so that a finished activity keeps showing its amount.
        const bool counts = reached == count - 1 || TimeManager::IsInSameDay(detail.last_recharge_time(), ServerNow());
        return {0, counts ? static_cast<int>(detail.total_value()) : 0, amount(std::min(reached + 1, count - 1))};
    }
    const uint32_t total = activity->Body().persist_recharge_detail().total_value();
    int reached = -1;
    // Without details nothing counts as reached, not even a grade that costs 0.
    for (int grade = 0; activity->Body().has_persist_recharge_detail() && grade < count; ++grade)
        if (config->grade_data(grade).recharge_amount() <= total) reached = grade;
    // Capped so that previous + 1 is still a grade. With grades of 10, 50 and 100, a total of 5
    // gives 0, 5, 10; a total of 60 gives 50, 60, 100; and a total of 120 gives 50, 120, 100.
    const int previous = std::min(reached, count - 2);
    return {amount(previous), static_cast<int>(total), amount(previous + 1)};
}

// Compares how many rewards were earned with how many were taken, not which ones. This works as
// long as each claim adds exactly one entry to the list of taken rewards.
bool ActivityService::IsHasAccumulatedRechargeActivityReward(const ActivityInfo& activityInfo,
                                                             protocol::ActivityType type) {
    if (IsDailyRecharge(type)) {
        const auto& detail = activityInfo.Body().daily_persist_recharge_detail();
        return static_cast<uint32_t>(detail.taked_award_day_size()) < detail.can_take_award_days();
    }
    if (type != protocol::AtPersistRecharge && type != protocol::AtNewPlayerPersistRecharge) return false;
    const auto config = GetAccumulatedRechargeActivityInfoConfig(activityInfo.Id(), type);
    if (!config || !activityInfo.Body().has_persist_recharge_detail()) return false;
    const auto& detail = activityInfo.Body().persist_recharge_detail();
    // With grades of 10, 50 and 100 and a total of 60, two are earned, so a reward is waiting
    // while fewer than two are taken.
    return detail.taked_rewards_value_size() <
           std::ranges::count_if(
               config->grade_data(),
               [&](const auto& grade) { return grade.recharge_amount() <= detail.total_value(); });
}

// --- Login rewards

ActivityService::CheckIn ActivityService::GetLoginDay7CheckInActivity() {
    const Activities activities = GetValidActivityInfos(protocol::AtLogin);
    // Without login details this returns an empty CheckIn, while GetLoginRewardCheckInActivity
    // still returns the activity.
    return activities.empty() || !activities[0]->Body().has_login_detail() ? CheckIn{} : CheckInOf(*activities[0]);
}

ActivityService::CheckIn ActivityService::GetLoginRewardCheckInActivity() {
    const Activities activities = GetValidActivityInfos(protocol::AtNewLogin);
    return activities.empty() ? CheckIn{} : CheckInOf(*activities[0]);
}
