// Events in which players collect points for rewards. Each event counts one kind of action, such as summoning ships.
#include "config/activity_points_nation_month_raw.h"
#include "config/ship_info_raw.h"
#include "framework/text/number_text.h"
#include "protocol/activity/activity.pb.h"
#include "protocol/activity/activity_points.pb.h"
#include "protocol/operator_data/event_config.pb.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/ships.h"
#include "sandbox/books/temporary_bag.h"
#include "sandbox/features/activities/event_points.h"
#include "sandbox/features/battle.h"
#include "sandbox/features/mail.h"
#include "sandbox/handlers.h"
#include "sandbox/published.h"

namespace sandbox {
namespace {

using protocol::PointsActivityConfig;
using protocol::PointsActivityConfigReward;

constexpr int kHighestTotal = 1'000'000'000;

protocol::ActivityType EventFor(protocol::ActivityShipRoadAwadPointType way) {
    switch (way) {
        case protocol::AsraptGainCrew: return protocol::AtPointsSecialActionDivers;
        case protocol::AsraptCrewLvup: return protocol::AtPointsCrewUpgrade;
        case protocol::AsraptGacha: return protocol::AtPointsGacha;
        case protocol::AsraptShipTrain: return protocol::AtPointsShipTrain;
        default: return protocol::AtNone;
    }
}

bool IsPointsEvent(protocol::ActivityType type) {
    return type == protocol::AtPointsSecialActionDivers || type == protocol::AtPointsCrewUpgrade ||
           type == protocol::AtPointsGacha || type == protocol::AtPointsShipTrain;
}

std::optional<PointsActivityConfig> FindEvent(uint32_t activityId) {
    return Published().Activity<protocol::PointsActivityListConfig>(activityId);
}

// Returns false if the event's daily or total maximum has been reached.
template <class Detail>
bool AddPoints(Detail& detail, const PointsActivityConfig& event, int64_t points) {
    if (!IsOfThisDate(detail.last_get_points_time())) detail.set_daily_get_points(0);
    if (event.everyday_max_num() != 0)
        points = std::min<int64_t>(points, event.everyday_max_num() - detail.daily_get_points());
    points = std::min<int64_t>(points, kHighestTotal - detail.total_get_points());
    if (points <= 0) return false;
    detail.set_last_get_points_time(NowInSeconds());
    detail.set_daily_get_points(static_cast<uint32_t>(detail.daily_get_points() + points));
    detail.set_total_get_points(static_cast<uint32_t>(detail.total_get_points() + points));
    return true;
}

void CountForEvents(Player& player, const EarnedEventPoints& earned) {
    protocol::UpdatePointsActivityNtfMsg notice;
    for (protocol::ActivityInfo* activity : RunningActivities(player, EventFor(earned.way))) {
        const uint32_t id = activity->activity_head().activity_id();
        auto& detail = *activity->mutable_activity_body()->mutable_activity_points_detail();
        if (const auto event = FindEvent(id); !event || !AddPoints(detail, *event, earned.inEvents)) continue;
        notice.add_infos()->set_activity_id(id);
        *notice.mutable_infos()->rbegin()->mutable_activity_points_detail() = detail;
    }
    if (notice.infos_size() > 0) player.Send(notice);
}

// --- The nation month

int64_t PointsOfLevel(int levelId) {
    for (const auto* row : activity_points_nation_month_raw::GetDataList())
        if (row->cfg_type == protocol::AnmapctBase && row->param_list.at(0) == levelId) return row->param_list.at(1);
    return 0;
}

// Returns the factor for the points of a victory, in percent. Each ship of this nation in the team increases it.
int64_t PercentOfTeam(Player& player, uint32_t nation) {
    int64_t percent = 100;
    for (const uint32_t id : ShipsOfLastBattle(player)) {
        const protocol::ShipInfo& ship = ShipOrRefuse(player, id);
        if (std::cmp_not_equal(RowOrRefuse<ship_info_raw>(ship.cfg_id()).nation, nation)) continue;
        for (const auto* row : activity_points_nation_month_raw::GetDataList())
            if (row->cfg_type == protocol::AnmapctNationShipCnt && std::cmp_equal(row->param_list.at(0), ship.rank()))
                percent += row->param_list.at(1);
    }
    return percent;
}

void CountForNationMonth(Player& player, const FinishedBattle& battle) {
    if (battle.mode != protocol::BattleModeSpecialAction || !battle.isWon) return;
    protocol::UpdateActivityNtfMsg notice;
    for (protocol::ActivityInfo* activity : RunningActivities(player, protocol::AtNationMonth)) {
        const auto event = FindEvent(activity->activity_head().activity_id());
        auto& detail = *activity->mutable_activity_body()->mutable_activity_nation_month();
        if (event &&
            AddPoints(detail, *event, PointsOfLevel(battle.levelId) * PercentOfTeam(player, event->nation()) / 100))
            *notice.add_activitys() = *activity;
    }
    if (notice.activitys_size() > 0) player.Send(notice);
}

// --- Rewards

Items RewardOf(const PointsActivityConfigReward& tier) {
    Items items;
    if (tier.reward_item() != 0) items.push_back({tier.reward_item(), tier.reward_num()});
    if (tier.in_temp_bag_reward_item() != 0)
        items.push_back({tier.in_temp_bag_reward_item(), tier.in_temp_bag_reward_num()});
    return items;
}

template <class Detail>
bool IsTaken(const Detail& detail, const PointsActivityConfigReward& tier) {
    return std::ranges::count(detail.taked_reward_points(), tier.point()) > 0;
}

template <class Detail>
void Claim(Player& player, Detail& detail, uint32_t activityId, uint32_t points, protocol::ItemChgSource source) {
    const auto event = FindEvent(activityId);
    if (!event) Refuse(protocol::RcActivityCfg, "event {} is not described", activityId);
    const auto tier = std::ranges::find(event->datas(), points, &PointsActivityConfigReward::point);
    if (tier == event->datas().end()) Refuse(protocol::RcActivityCfg, "{} points bring nothing", points);
    if (detail.total_get_points() < points)
        Refuse(protocol::RcActivityUnfinished, "the player has {} points", detail.total_get_points());
    if (IsTaken(detail, *tier)) Refuse(protocol::RcActivityAwarded, "the player has the reward for {}", points);
    detail.add_taked_reward_points(points);
    Grant(player, {{tier->reward_item(), tier->reward_num()}}, source);
    if (tier->in_temp_bag_reward_item() != 0)
        LeaveInTemporaryBag(player, Item{tier->in_temp_bag_reward_item(), tier->in_temp_bag_reward_num()});
}

void ClaimEventReward(Player& player, const protocol::TakePointsActivityRewardReqMsg& request,
                      protocol::TakePointsActivityRewardAckMsg& answer) {
    answer.set_activity_id(request.activity_id());
    answer.set_points(request.points());
    protocol::ActivityInfo& activity = ActivityOrRefuse(player, request.activity_id());
    if (!IsPointsEvent(Published().Find(request.activity_id())->type))
        Refuse(protocol::RcActivityData, "activity {} has no points", request.activity_id());
    Claim(player, *activity.mutable_activity_body()->mutable_activity_points_detail(), request.activity_id(),
          request.points(), protocol::IcsTakeActivityPointsReward);
}

void ClaimNationMonthReward(Player& player, const protocol::TakeNationMonthActivityPointsRewardReqMsg& request,
                            protocol::TakeNationMonthActivityPointsRewardAckMsg& answer) {
    answer.set_activity_id(request.activity_id());
    answer.set_points(request.points());
    protocol::ActivityInfo& activity = ActivityOrRefuse(player, request.activity_id());
    if (Published().Find(request.activity_id())->type != protocol::AtNationMonth)
        Refuse(protocol::RcActivityData, "activity {} is no nation month", request.activity_id());
    Claim(player, *activity.mutable_activity_body()->mutable_activity_nation_month(), request.activity_id(),
          request.points(), protocol::IcsTakeNationMonthActivityPointsReward);
}

template <class Detail>
void TellHowItEnded(Player& player, const LostActivity& lost, const Detail& detail) {
    const auto event = FindEvent(lost.activity.activity_head().activity_id());
    if (!event || detail.total_get_points() == 0) return;
    Items rest;
    int reached = 0;
    for (const auto& tier : event->datas()) {
        if (tier.point() > detail.total_get_points()) continue;
        ++reached;
        if (!IsTaken(detail, tier)) std::ranges::copy(RewardOf(tier), std::back_inserter(rest));
    }
    SendMail(player, letter::Event, rest,
             {fmt::format("[loc]LOC_ACTIVITY_NAME_{}[/loc]", static_cast<int>(lost.type)),
              Utils::ToThousand(detail.total_get_points()), std::to_string(reached),
              std::to_string(event->datas_size()), WhetherLeft(rest)});
}

// --- Start and end

void BeginEvent(Player&, const GotActivity& got) {
    if (IsPointsEvent(got.type)) got.activity.mutable_activity_body()->mutable_activity_points_detail();
    if (got.type == protocol::AtNationMonth) got.activity.mutable_activity_body()->mutable_activity_nation_month();
}

void EndEvent(Player& player, const LostActivity& lost) {
    const protocol::ActivityBody& body = lost.activity.activity_body();
    if (IsPointsEvent(lost.type)) TellHowItEnded(player, lost, body.activity_points_detail());
    if (lost.type == protocol::AtNationMonth) TellHowItEnded(player, lost, body.activity_nation_month());
}

GATHERED(Handlers& handlers) {
    handlers.AddListener(BeginEvent);
    handlers.AddListener(EndEvent);
    handlers.AddListener(CountForEvents);
    handlers.AddListener(CountForNationMonth);
    handlers.Add(ClaimEventReward);
    handlers.Add(ClaimNationMonthReward);
}

}  // namespace
}  // namespace sandbox
