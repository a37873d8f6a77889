// The battle pass: points open its levels, each with a free reward and one for buyers of the pass.
#include "sandbox/features/battle_pass.h"

#include "protocol/activity/battle_pass.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "sandbox/books/activities.h"
#include "sandbox/features/mail.h"
#include "sandbox/handlers.h"
#include "sandbox/published.h"

namespace sandbox {
namespace {

using protocol::ActivityBattlePassPointDetail;
using protocol::BattlePassActivityInfoRewardRaw;

// Keeps the points within the 32 bits in which the progress stores them.
constexpr uint32_t kMostPoints = 1'000'000'000;

// The player's last battle pass, restored if it ended early because the device's clock was ahead.
struct EndedPass {
    static constexpr char kName[] = "ended_pass";
    protocol::ActivityInfo pass;
    int64_t pointsForNext = 0;  // points earned while no pass was open; the next pass starts with them
    FIELDS(pass, pointsForNext)
};

std::optional<protocol::BattlePassActivityInfoConfig> FindPass(uint32_t activityId) {
    return Published().Activity<protocol::BattlePassActivityInfoConfigs>(activityId);
}

// The mutable accessors create parts that are missing, so an activity without any progress yields
// one with 0 points.
ActivityBattlePassPointDetail& ProgressIn(protocol::ActivityInfo& activity) {
    return *activity.mutable_activity_body()->mutable_activity_battle_pass_detail()->mutable_point_detail();
}

// --- Points

bool AddToPassOf(Player& player, int64_t points, int64_t day) {
    // Adds the points to the passes that were open at some time of the given day, and returns
    // false if there was none, so that AddPassPoints can try elsewhere.
    protocol::UpdateBattlePassActivityPointsNtfMsg notice;
    for (auto& activity : ActivitiesOf(player)) {
        const auto& head = activity.activity_head();
        const PlannedActivity* plan = Published().Find(head.activity_id());
        // Compares the pass with the whole day. A pass that starts at noon also gets points earned
        // that morning, but one that closes exactly at the day's beginning does not.
        const bool wasOpen = head.start_time() < BeginningOfDay(day + 1) && BeginningOfDay(day) < head.close_time();
        // Points may arrive late. They still count after the pass has closed, until its end time,
        // if it was open on their day.
        if (!plan || plan->type != protocol::AtBattlepass || !wasOpen || NowInSeconds() >= head.end_time()) continue;
        ActivityBattlePassPointDetail& progress = ProgressIn(activity);
        // The sum is formed in 64 bits and capped before it is narrowed, so it cannot wrap:
        // 999,999,990 plus 50 gives 1,000,000,000.
        progress.set_points(static_cast<uint32_t>(std::min<int64_t>(progress.points() + points, kMostPoints)));
        auto& info = *notice.add_infos();
        info.set_activity_id(head.activity_id());
        info.set_total_points(progress.points());
    }
    if (notice.infos_size() == 0) return false;
    player.Send(notice);
    return true;
}

void GrantPassPoints(Player& player, const item_raw&, int64_t count) { AddPassPoints(player, count, Today()); }

// --- Rewards

Items FreeRewardOf(const BattlePassActivityInfoRewardRaw& level) {
    return {{level.free_item_id(), level.free_item_num()}};
}

Items PaidRewardOf(const BattlePassActivityInfoRewardRaw& level) {
    Items items{{level.paid_item1_id(), level.paid_item1_num()}};
    if (level.paid_item2_id() != 0) items.push_back({level.paid_item2_id(), level.paid_item2_num()});
    return items;
}

// The lists of taken rewards identify a level by the points it needs, not by its position.
bool Holds(const google::protobuf::RepeatedField<uint32_t>& taken, const BattlePassActivityInfoRewardRaw& level) {
    return std::ranges::count(taken, level.need_score_num()) > 0;
}

void ClaimPassReward(Player& player, const protocol::TakeActivityBattlePassPointAwardReqMsg& request,
                     protocol::TakeActivityBattlePassPointAwardAckMsg& answer) {
    answer.set_activity_id(request.activity_id());
    answer.set_award_type(request.award_type());
    answer.set_points(request.points());
    protocol::ActivityInfo& activity = ActivityOrRefuse(player, request.activity_id());
    if (Published().Find(request.activity_id())->type != protocol::AtBattlepass)
        Refuse(protocol::RcActivityData, "activity {} is no pass", request.activity_id());
    const auto pass = FindPass(request.activity_id());
    if (!pass) Refuse(protocol::RcActivityCfg, "pass {} is not described", request.activity_id());
    // The requested points name a level and must match its threshold exactly. The player's own
    // points are checked further down.
    const auto level =
        std::ranges::find(pass->reward_data(), request.points(), &BattlePassActivityInfoRewardRaw::need_score_num);
    if (level == pass->reward_data().end()) Refuse(protocol::RcActivityCfg, "no level needs {}", request.points());

    ActivityBattlePassPointDetail& progress = ProgressIn(activity);
    const bool isPaid = request.award_type() == protocol::AbpatPay;
    if (!isPaid && request.award_type() != protocol::AbpatFree)
        Refuse(protocol::RcActivityCfg, "there is no such reward");
    if (isPaid && progress.pay_type() == protocol::AbpptNone)
        Refuse(protocol::RcActivityBattlePassNoPay, "the player has not bought the pass");
    if (progress.points() < request.points())
        Refuse(protocol::RcActivityUnfinished, "the player has {} points", progress.points());
    // Free and paid rewards have separate lists, so taking one leaves the other of the same level
    // open.
    auto& taken = isPaid ? *progress.mutable_awards_pay() : *progress.mutable_awards_free();
    if (Holds(taken, *level)) Refuse(protocol::RcActivityAwarded, "the player has it");
    // MailRest reads the same lists, so a reward entered here is not mailed when the pass ends.
    taken.Add(request.points());
    Grant(player, isPaid ? PaidRewardOf(*level) : FreeRewardOf(*level),
          protocol::IcsTakeActivityBattlePassPointAwardReq);
}

// --- Beginning and end

void BeginPass(Player& player, const GotActivity& got) {
    if (got.type != protocol::AtBattlepass) return;
    const protocol::ActivityInfo& ended = player.Record<EndedPass>().pass;
    const auto &now = got.activity.activity_head(), &then = ended.activity_head();
    // The start time is compared as well, because a later season could use the same id and must
    // not inherit old progress.
    const bool isSame = now.activity_id() == then.activity_id() && now.start_time() == then.start_time();
    // A returning pass gets back its points, purchase and taken rewards. A new one starts with the
    // points saved by AddPassPoints, and the exchange sets these to 0 so that they are given only
    // once.
    if (isSame) *got.activity.mutable_activity_body() = ended.activity_body();
    else ProgressIn(got.activity).set_points(std::exchange(player.Record<EndedPass>().pointsForNext, 0));
}

// Mails the rewards that were reached but not taken, and marks them as taken in the given pass. It
// can therefore run again after a change: with thresholds 100, 200 and 300 and 250 points, the
// first run sends two free rewards; if the pass is bought later, the second run sends just the two
// paid ones.
void MailRest(Player& player, protocol::ActivityInfo& ended) {
    const auto pass = FindPass(ended.activity_head().activity_id());
    if (!pass) return;
    ActivityBattlePassPointDetail& progress = ProgressIn(ended);
    Items rest;
    int reached = 0;
    const auto send = [&](auto& taken, const BattlePassActivityInfoRewardRaw& level, const Items& reward) {
        if (Holds(taken, level)) return;
        taken.Add(level.need_score_num());
        std::ranges::copy(reward, std::back_inserter(rest));
    };
    for (const auto& level : pass->reward_data()) {
        // Skips the level instead of ending the loop, so the result does not depend on the order
        // of the levels.
        if (level.need_score_num() > progress.points()) continue;
        ++reached;
        send(*progress.mutable_awards_free(), level, FreeRewardOf(level));
        if (progress.pay_type() != protocol::AbpptNone)
            send(*progress.mutable_awards_pay(), level, PaidRewardOf(level));
    }
    // A player without points gets no mail. Otherwise the mail is sent even if no reward is left,
    // and its text tells which case it is.
    if (progress.points() > 0)
        SendMail(player, letter::SeasonPass, rest,
                 {fmt::format("[l]{}[/l]", pass->name()), std::to_string(reached),
                  std::to_string(pass->reward_data_size()), WhetherLeft(rest)});
}

void EndPass(Player& player, const LostActivity& lost) {
    if (lost.type != protocol::AtBattlepass) return;
    // MailRest needs a pass that it can change. The copy is stored afterwards, with the mailed
    // rewards marked as taken.
    protocol::ActivityInfo ended = lost.activity;
    MailRest(player, ended);
    // A pass that has not begun by the present clock is not stored, so the record keeps the one
    // that ended before it.
    if (ended.activity_head().start_time() <= NowInSeconds()) player.Record<EndedPass>().pass = ended;
}

GATHERED(Handlers& handlers) {
    handlers.AddListener(BeginPass);
    handlers.AddListener(EndPass);
    handlers.Add(ClaimPassReward);
    handlers.itemTypes[protocol::ITEM_TYPE_Battlepass] = GrantPassPoints;
}

}  // namespace

// Serves purchases that arrive after the season. The end time is excluded, so an empty record,
// whose times are 0, matches no request.
bool ChangeEndedPass(Player& player, uint32_t activityId, uint32_t time, const ChangeOfPass& change) {
    protocol::ActivityInfo& ended = player.Record<EndedPass>().pass;
    const protocol::ActivityHead& head = ended.activity_head();
    if (head.activity_id() != activityId || time < head.start_time() || head.end_time() <= time) return false;
    // By the present clock the recorded pass is still running, so the caller has to change the
    // player's current activity instead.
    if (NowInSeconds() < head.end_time()) return false;
    change(ProgressIn(ended));
    MailRest(player, ended);
    return true;
}

// Tries the pass of the given day first, then today's, and only then saves the points for
// BeginPass. The second attempt is made only if the first found no pass, so the points are not
// added twice.
void AddPassPoints(Player& player, int64_t points, int64_t day) {
    if (!AddToPassOf(player, points, day) && !AddToPassOf(player, points, Today()))
        player.Record<EndedPass>().pointsForNext += points;
}

}  // namespace sandbox
