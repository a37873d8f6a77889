// Rewards for spending real money: for the total, or for each day with enough spending. Amounts are in cents.
#include "framework/text/number_text.h"
#include "protocol/activity/activity_points.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/temporary_bag.h"
#include "sandbox/features/mail.h"
#include "sandbox/features/payments/products.h"
#include "sandbox/handlers.h"
#include "sandbox/published.h"

namespace sandbox {
namespace {

using Grade = protocol::AccumulatedRechargeActivityInfoGrade;
using protocol::AccumulatedRechargeActivityInfoConfig;

// Events of these types keep one running total in persist_recharge_detail, and their grades are
// claimed by amount.
constexpr protocol::ActivityType kSums[] = {protocol::AtPersistRecharge, protocol::AtNewPlayerPersistRecharge};
// Events of these types keep the total of a single date in daily_persist_recharge_detail, and
// their grades are claimed by index, one for each day reached.
constexpr protocol::ActivityType kDays[] = {protocol::AtDailyPersistRecharge,
                                            protocol::AtDailyNewPlayerPersistRecharge};

// The result is empty when no grades are found for the activity. Claims are then refused, while
// counting and the mail at the end skip the event.
std::optional<AccumulatedRechargeActivityInfoConfig> FindGrades(uint32_t activityId) {
    return Published().Activity<protocol::AccumulatedRechargeActivityInfoConfigs>(activityId);
}

bool IsOneOf(protocol::ActivityType type, const auto& types) { return std::ranges::count(types, type) > 0; }

bool Has(const google::protobuf::RepeatedField<uint32_t>& taken, uint32_t number) {
    return std::ranges::count(taken, number) > 0;
}

// --- Spending

void CountForSums(Player& player, const PaidMoney& paid) {
    // One message collects the new totals of all events that the payment counts for, and it is not
    // sent if there are none.
    protocol::UpdatePersistRechargeActivityNtfMsg notice;
    // The events are selected with the time of the order, whereas last_recharge_time is set to the
    // current time.
    for (const protocol::ActivityType type : kSums)
        for (protocol::ActivityInfo* event : RunningActivities(player, type, paid.orderTime)) {
            auto& detail = *event->mutable_activity_body()->mutable_persist_recharge_detail();
            detail.set_total_value(detail.total_value() + paid.purchase.recharge_money());
            detail.set_last_recharge_time(NowInSeconds());
            auto& info = *notice.add_infos();
            info.set_activity_id(event->activity_head().activity_id());
            info.set_total_value(detail.total_value());
            info.set_last_recharge_time(detail.last_recharge_time());
        }
    if (notice.infos_size() > 0) player.Send(notice);
}

// Counts spent money. Each date on which the player spends enough completes one day of the event.
void CountForDay(protocol::ActivityDailyPersistRechargeDetail& detail,
                 const AccumulatedRechargeActivityInfoConfig& event, uint32_t money) {
    // The total of an earlier date stays stored until the next payment, which clears it here. This
    // must come before last_recharge_time is overwritten, or the change of date would go
    // unnoticed.
    if (!IsOfThisDate(detail.last_recharge_time())) detail.set_total_value(0);
    detail.set_total_value(detail.total_value() + money);
    detail.set_last_recharge_time(NowInSeconds());
    // The number of days reached is also the index of the next grade to reach. With grades of 100
    // and 200, payments of 60 and 50 on one date give 110 and complete day 0. Another 500 on that
    // date completes nothing more, and on the next date the total starts at 0 and is compared with
    // 200.
    const auto day = static_cast<int>(detail.can_take_award_days());
    // At most one day is completed per date, however much is spent. The comparison with the number
    // of grades must stay before grade_data(day), because day equals that number once all grades
    // are reached.
    if (IsOfThisDate(detail.last_reach_time()) || day >= event.grade_data_size() ||
        detail.total_value() < event.grade_data(day).recharge_amount())
        return;
    detail.set_can_take_award_days(day + 1);
    detail.set_last_reach_time(NowInSeconds());
}

void CountForDays(Player& player, const PaidMoney& paid) {
    protocol::UpdateDailyPersistRechargeActivityNtfMsg notice;
    for (const protocol::ActivityType type : kDays)
        for (protocol::ActivityInfo* event : RunningActivities(player, type, paid.orderTime)) {
            const uint32_t id = event->activity_head().activity_id();
            auto& detail = *event->mutable_activity_body()->mutable_daily_persist_recharge_detail();
            // Without grades nothing is counted, but the notice still reports the stored values.
            if (const auto grades = FindGrades(id)) CountForDay(detail, *grades, paid.purchase.recharge_money());
            auto& info = *notice.add_infos();
            info.set_activity_id(id);
            info.set_total_value(detail.total_value());
            info.set_last_recharge_time(detail.last_recharge_time());
            info.set_can_take_award_days(detail.can_take_award_days());
            info.set_last_reach_time(detail.last_reach_time());
        }
    if (notice.infos_size() > 0) player.Send(notice);
}

// --- Rewards

void GrantGrade(Player& player, const Grade& grade, protocol::ItemChgSource source) {
    // A grade has two lists of rewards. Only the second goes through Grant and is booked under the
    // given source.
    LeaveInTemporaryBag(player, ToItems(grade.temp_bag_reward_item()));
    Grant(player, ToItems(grade.reward_item()), source);
}

// Refuses events whose type is not in the list, so that a claim of one kind cannot be applied to
// an event of the other kind, whose progress is in a different detail. The result of Find is used
// unchecked, so callers must first make sure that the activity exists, as both do with
// ActivityOrRefuse.
AccumulatedRechargeActivityInfoConfig GradesOrRefuse(uint32_t activityId, const auto& types) {
    const bool isOne = IsOneOf(Published().Find(activityId)->type, types);
    const auto grades = isOne ? FindGrades(activityId) : std::nullopt;
    if (!grades) Refuse(protocol::RcActivityCfg, "event {} pays nothing for money", activityId);
    return *grades;
}

void ClaimSum(Player& player, const protocol::TakePersistRechargeActivityAwardReqMsg& request,
              protocol::TakePersistRechargeActivityAwardAckMsg& answer) {
    answer.set_activity_id(request.activity_id());
    answer.set_cfg_value(request.cfg_value());
    protocol::ActivityInfo& event = ActivityOrRefuse(player, request.activity_id());
    const auto grades = GradesOrRefuse(request.activity_id(), kSums);
    // The requested amount must match a grade exactly. With grades of 600 and 3000, a request for
    // 1000 is refused even if the player has spent 1000.
    const auto grade = std::ranges::find(grades.grade_data(), request.cfg_value(), &Grade::recharge_amount);
    if (grade == grades.grade_data().end())
        Refuse(protocol::RcActivityCfg, "nothing is given for {}", request.cfg_value());
    auto& detail = *event.mutable_activity_body()->mutable_persist_recharge_detail();
    if (detail.total_value() < request.cfg_value())
        Refuse(protocol::RcActivityUnfinished, "the player has spent {}", detail.total_value());
    if (Has(detail.taked_rewards_value(), request.cfg_value()))
        Refuse(protocol::RcActivityAwarded, "the player has it");
    // The amount itself marks the grade as taken. TellHowSpendingEnded looks for the same mark, so
    // that the mail leaves this grade out.
    detail.add_taked_rewards_value(request.cfg_value());
    GrantGrade(player, *grade, protocol::IcsTakePersistRechargeActivityAward);
}

// Days are counted from 0: with can_take_award_days at 2, days 0 and 1 can be claimed, in either
// order.
void ClaimDay(Player& player, const protocol::TakeDailyPersistRechargeActivityAwardReqMsg& request,
              protocol::TakeDailyPersistRechargeActivityAwardAckMsg& answer) {
    answer.set_activity_id(request.activity_id());
    answer.set_take_day(request.take_day());
    protocol::ActivityInfo& event = ActivityOrRefuse(player, request.activity_id());
    const auto grades = GradesOrRefuse(request.activity_id(), kDays);
    auto& detail = *event.mutable_activity_body()->mutable_daily_persist_recharge_detail();
    // The days reached are stored with the player, but the grades come from the published
    // configuration. The second condition keeps the index valid if there are fewer grades than
    // days reached.
    if (request.take_day() >= detail.can_take_award_days() ||
        request.take_day() >= static_cast<uint32_t>(grades.grade_data_size()))
        Refuse(protocol::RcActivityUnfinished, "the player has reached {} days", detail.can_take_award_days());
    if (Has(detail.taked_award_day(), request.take_day())) Refuse(protocol::RcActivityAwarded, "the player has it");
    detail.add_taked_award_day(request.take_day());
    GrantGrade(player, grades.grade_data(static_cast<int>(request.take_day())),
               protocol::IcsTakeDailyPersistRechargeActivityAward);
}

// --- Start and end

void BeginSpending(Player&, const GotActivity& got) {
    // Calling the mutable accessor is enough to create the empty detail. FollowPlan copies the
    // activity into its news after the listeners have run, so the client receives the detail too.
    if (IsOneOf(got.type, kSums)) got.activity.mutable_activity_body()->mutable_persist_recharge_detail();
    if (IsOneOf(got.type, kDays)) got.activity.mutable_activity_body()->mutable_daily_persist_recharge_detail();
}

// Mails the rewards that were reached but not claimed. FollowPlan has already erased the activity
// and passes a copy, so nothing needs to be marked as taken here.
void TellHowSpendingEnded(Player& player, const LostActivity& lost) {
    if (!IsOneOf(lost.type, kSums) && !IsOneOf(lost.type, kDays)) return;
    const auto grades = FindGrades(lost.activity.activity_head().activity_id());
    if (!grades) return;
    // Both details can be read whatever the type is, because protobuf returns default values for a
    // message that is not set. Only the one that fits the type is used below.
    const auto& sum = lost.activity.activity_body().persist_recharge_detail();
    const auto& days = lost.activity.activity_body().daily_persist_recharge_detail();
    const bool isSum = IsOneOf(lost.type, kSums);
    Items rest;
    int reached = 0;
    for (int i = 0; i < grades->grade_data_size(); ++i) {
        const Grade& grade = grades->grade_data(i);
        // A sum grade is reached if its amount is at most the total, a day if its index is below
        // the number of days reached. The loop goes on after a grade that is not reached, so sum
        // grades need not be sorted.
        if (isSum ? grade.recharge_amount() > sum.total_value() : std::cmp_greater_equal(i, days.can_take_award_days()))
            continue;
        // Counted before the check for taken rewards, because the mail states all grades reached.
        // With a total of 1000, grades of 300, 600 and 2000, and the first one taken, the mail
        // says 2 of 3 and contains only the rewards for 600.
        ++reached;
        if (isSum ? Has(sum.taked_rewards_value(), grade.recharge_amount()) : Has(days.taked_award_day(), i)) continue;
        std::ranges::copy(ToItems(grade.reward_item()), std::back_inserter(rest));
        // These rewards are mailed with the others instead of being left in the temporary bag.
        std::ranges::copy(ToItems(grade.temp_bag_reward_item()), std::back_inserter(rest));
    }
    const std::string count = std::to_string(reached), all = std::to_string(grades->grade_data_size());
    // Any spending is enough for this mail, even if no grade was reached. The mail for days needs
    // at least one day reached.
    if (isSum && sum.total_value() > 0)
        SendMail(player, letter::Event, rest,
                 {grades->icon_name(), Utils::ToThousand(sum.total_value()), count, all, WhetherLeft(rest)});
    if (!isSum && reached > 0)
        SendMail(player, letter::RechargeDays, rest, {grades->icon_name(), count, all, WhetherLeft(rest)});
}

GATHERED(Handlers& handlers) {
    // The first two listeners also hear of activities of other types, so they check the type
    // themselves.
    handlers.AddListener(BeginSpending);
    handlers.AddListener(TellHowSpendingEnded);
    handlers.AddListener(CountForSums);
    handlers.AddListener(CountForDays);
    handlers.Add(ClaimSum);
    handlers.Add(ClaimDay);
}

}  // namespace
}  // namespace sandbox
