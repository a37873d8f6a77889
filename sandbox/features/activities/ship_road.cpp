// The ship road: players open the positions on a map with points or keys. At the end, the remaining points and keys are
// spent automatically, and the rewards are mailed.
#include "config/item_raw.h"
#include "protocol/activity/activity_points.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/temporary_bag.h"
#include "sandbox/features/activities/event_points.h"
#include "sandbox/features/mail.h"
#include "sandbox/handlers.h"
#include "sandbox/published.h"

namespace sandbox {
namespace {

using protocol::ActivityShipRoadDetail;
using protocol::ShipRoadActivityInfoRewardRaw;

// Positions of any other type are paid for with points.
constexpr uint32_t kOpenedWithKeys = 1;  // position_type of positions that are opened with keys

std::optional<protocol::ShipRoadActivityInfoConfig> FindRoad(uint32_t activityId) {
    return Published().Activity<protocol::ShipRoadActivityInfoConfigs>(activityId);
}

// Tells the client how many points the player has earned on the ship road.
void TellRoad(Player& player, const protocol::ActivityInfo& activity, uint32_t added,
              protocol::ActivityShipRoadAwadPointSrcType source) {
    // The values are read from the activity, so callers must change the road before they call
    // this.
    const ActivityShipRoadDetail& road = activity.activity_body().ship_road_detail();
    protocol::UpdateShipRoadActivityPointsNtfMsg notice;
    auto& info = *notice.add_infos();
    info.set_activity_id(activity.activity_head().activity_id());
    info.set_total_points(road.total_points());
    info.set_left_key_num(road.left_key_num());
    info.set_left_points(road.left_points());
    info.set_add_points(added);
    info.set_src_type(source);
    player.Send(notice);
    player.SendAfterAnswer(protocol::UpdateShipRoadActivityPointsEndNtfMsg());
}

// Limits what can be earned over the whole event, not what the player holds: spending points makes
// no room for more. With max_points at 1000 and 950 earned so far, 80 points add only 50 to both
// total_points and left_points.
void AddPointsToRoad(Player& player, protocol::ActivityInfo& activity, int64_t points,
                     protocol::ActivityShipRoadAwadPointSrcType source) {
    const auto config = FindRoad(activity.activity_head().activity_id());
    ActivityShipRoadDetail& road = *activity.mutable_activity_body()->mutable_ship_road_detail();
    if (!config) return;
    const auto added =
        static_cast<uint32_t>(std::clamp<int64_t>(points, 0, config->max_points() - road.total_points()));
    // Once the limit is reached, the client gets no message.
    if (added == 0) return;
    road.set_total_points(road.total_points() + added);
    road.set_left_points(road.left_points() + added);
    TellRoad(player, activity, added, source);
}

// Points count only for roads whose target list contains the way they were earned. If several such
// roads are running, each gets the full number.
void CountForRoad(Player& player, const EarnedEventPoints& earned) {
    for (protocol::ActivityInfo* activity : RunningActivities(player, protocol::AtShipRoad))
        if (const auto config = FindRoad(activity->activity_head().activity_id());
            config && std::ranges::count(config->target(), static_cast<uint32_t>(earned.way)) > 0)
            AddPointsToRoad(player, *activity, earned.onTheRoad, protocol::AsraptSrcNormal);
}

// Road items are not stored as items but turned directly into points or keys on each road whose
// configuration names the item's id. If the player has no such road, the item has no effect here.
void GrantRoadItem(Player& player, const item_raw& item, int64_t count) {
    for (auto& activity : ActivitiesOf(player)) {
        const PlannedActivity* plan = Published().Find(activity.activity_head().activity_id());
        if (!plan || plan->type != protocol::AtShipRoad) continue;
        const auto config = FindRoad(plan->id);
        if (!config) continue;
        // Points that come as items are subject to max_points as well. Keys have no such limit.
        if (std::cmp_equal(config->need_point_id(), item.id)) {
            AddPointsToRoad(player, activity, count, protocol::AsraptSrcRecharge);
        } else if (std::cmp_equal(config->need_key_id(), item.id)) {
            auto& road = *activity.mutable_activity_body()->mutable_ship_road_detail();
            road.set_left_key_num(static_cast<uint32_t>(road.left_key_num() + count));
            // The number added is 0 because that field counts points. The client sees the new keys
            // in left_key_num.
            TellRoad(player, activity, 0, protocol::AsraptSrcRecharge);
        }
    }
}

// --- Positions

bool IsOpen(const ActivityShipRoadDetail& road, uint32_t position) {
    return std::ranges::count(road.unlocked_poses(), position) > 0;
}

// A position without predecessors is a starting point and can be opened at once. For the others,
// one open predecessor is enough: a position that lists 2 and 3 is reached when only 3 is open.
bool IsReached(const ActivityShipRoadDetail& road, const ShipRoadActivityInfoRewardRaw& position) {
    const auto& before = position.pre_position_id();
    return before.empty() || std::ranges::any_of(before, [&](uint32_t id) { return IsOpen(road, id); });
}

// Each amount is compared before it is subtracted, so the remaining keys and points cannot fall
// below zero.
void PayForPosition(ActivityShipRoadDetail& road, const ShipRoadActivityInfoRewardRaw& position) {
    if (position.position_type() == kOpenedWithKeys) {
        if (road.left_key_num() < position.unlock_key_num())
            Refuse(protocol::RcItemNotEnough, "the player has {} keys", road.left_key_num());
        road.set_left_key_num(road.left_key_num() - position.unlock_key_num());
    } else {
        if (road.left_points() < position.need_points_num())
            Refuse(protocol::RcItemNotEnough, "the player has {} points", road.left_points());
        road.set_left_points(road.left_points() - position.need_points_num());
    }
}

// Does not check whether the position is reached or already open; callers must do that first.
// Payment comes before the key reward, so a position cannot help to pay for itself: one that costs
// 3 keys and gives 2 is refused to a player with 2 keys, and leaves a player who has 3 with 2.
void OpenPosition(ActivityShipRoadDetail& road, const ShipRoadActivityInfoRewardRaw& position) {
    PayForPosition(road, position);
    road.add_unlocked_poses(position.position_id());
    road.set_left_key_num(road.left_key_num() + position.reward_key_num());
}

// The pair holds an item id and a count. A list of any other length, such as an empty one, means
// no reward.
template <class Pair>
Items ItemOfPair(const Pair& pair) {
    return pair.size() == 2 ? Items{{pair[0], pair[1]}} : Items{};
}

void UnlockPosition(Player& player, const protocol::UnlockShipRoadActivityPosReqMsg& request,
                    protocol::UnlockShipRoadActivityPosAckMsg& answer) {
    answer.set_activity_id(request.activity_id());
    answer.set_unlock_pos(request.unlock_pos());
    protocol::ActivityInfo& activity = ActivityOrRefuse(player, request.activity_id());
    // The type is checked before the road's detail is touched, since activities of other kinds
    // keep their progress elsewhere.
    if (Published().Find(request.activity_id())->type != protocol::AtShipRoad)
        Refuse(protocol::RcActivityData, "activity {} is no ship road", request.activity_id());
    const auto config = FindRoad(request.activity_id());
    if (!config) Refuse(protocol::RcActivityCfg, "road {} is not described", request.activity_id());
    const auto position =
        std::ranges::find(config->reward_data(), request.unlock_pos(), &ShipRoadActivityInfoRewardRaw::position_id);
    if (position == config->reward_data().end())
        Refuse(protocol::RcActivityCfg, "the road has no position {}", request.unlock_pos());

    // This must be a reference and not a copy: the grant below can reach GrantRoadItem, which
    // changes this same detail, and the answer reads the result from it.
    ActivityShipRoadDetail& road = *activity.mutable_activity_body()->mutable_ship_road_detail();
    // All conditions are checked before anything changes. The last possible refusal for lack of
    // keys or points comes from OpenPosition, before it opens the position.
    if (IsOpen(road, position->position_id())) Refuse(protocol::RcActivityAwarded, "it is open");
    if (!IsReached(road, *position)) Refuse(protocol::RcActivityUnfinished, "none of those before it is open");
    OpenPosition(road, *position);
    LeaveInTemporaryBag(player, ItemOfPair(position->reward_in_temp_bag()));
    Grant(player, ItemOfPair(position->reward()), protocol::IcsShipRoadUnlockPos);
    answer.set_left_key_num(road.left_key_num());  // set after the grant, because the reward may contain keys or points
    answer.set_left_points(road.left_points());
}

// Runs before FollowPlan copies the activity into its news, so the client sees the initial keys at
// once. Without a configuration, the road starts with 0 keys.
void BeginRoad(Player&, const GotActivity& got) {
    if (got.type != protocol::AtShipRoad) return;
    const auto config = FindRoad(got.activity.activity_head().activity_id());
    got.activity.mutable_activity_body()->mutable_ship_road_detail()->set_left_key_num(config ? config->init_key_num()
                                                                                              : 0);
}

// Returns null if the player cannot pay for any reachable position.
const ShipRoadActivityInfoRewardRaw* NextPosition(const ActivityShipRoadDetail& road,
                                                  const protocol::ShipRoadActivityInfoConfig& config) {
    // The first suitable position in the order of the configuration wins, so that order decides
    // what is opened when the points or keys do not suffice for everything.
    for (const ShipRoadActivityInfoRewardRaw& position : config.reward_data()) {
        // Must match the conditions in PayForPosition. Otherwise, OpenPosition could refuse in the
        // middle of settling a road that has ended.
        const bool canPay = position.position_type() == kOpenedWithKeys
                                ? road.left_key_num() >= position.unlock_key_num()
                                : road.left_points() >= position.need_points_num();
        if (canPay && !IsOpen(road, position.position_id()) && IsReached(road, position)) return &position;
    }
    return nullptr;
}

void TellHowRoadEnded(Player& player, const LostActivity& lost) {
    if (lost.type != protocol::AtShipRoad) return;
    const auto config = FindRoad(lost.activity.activity_head().activity_id());
    // A copy, because the remaining points and keys are spent on it while lost.activity stays as
    // it was.
    ActivityShipRoadDetail road = lost.activity.activity_body().ship_road_detail();
    // A player who never earned points gets no mail, even if initial keys are left.
    if (!config || road.total_points() == 0) return;
    Items rest;
    // Searches again from the start after each opening, because that can make other positions
    // reachable and bring keys. With 1 key, a position that costs 1 and gives 2 also pays for a
    // following one that costs 2. The loop ends because each pass opens a position that was
    // closed.
    while (const ShipRoadActivityInfoRewardRaw* position = NextPosition(road, *config)) {
        OpenPosition(road, *position);
        // Points or keys among these items go into the mail and are not spent on the road. Only
        // reward_key_num, added by OpenPosition, helps to open more.
        std::ranges::copy(ItemOfPair(position->reward()), std::back_inserter(rest));
        std::ranges::copy(ItemOfPair(position->reward_in_temp_bag()), std::back_inserter(rest));
    }
    // The number of open positions includes those that the player opened during the event.
    SendMail(player, letter::ShipRoad, rest,
             {config->name(), std::to_string(road.unlocked_poses_size()), std::to_string(config->reward_data_size()),
              WhetherLeft(rest)});
}

GATHERED(Handlers& handlers) {
    handlers.AddListener(BeginRoad);
    handlers.AddListener(TellHowRoadEnded);
    handlers.AddListener(CountForRoad);
    handlers.Add(UnlockPosition);
    // Both item types share one function, which tells points from keys by comparing the item's id
    // with the road's configuration.
    handlers.itemTypes[protocol::ITEM_TYPE_ShipRoadPoints] = GrantRoadItem;
    handlers.itemTypes[protocol::ITEM_TYPE_ShipRoadKey] = GrantRoadItem;
}

}  // namespace
}  // namespace sandbox
