// Rewards for logging in: the daily check-in, and the activities with one gift a day.
#include "config/checkin_reward_raw.h"
#include "protocol/activity/activity.pb.h"
#include "protocol/activity/checkin_and_shop.pb.h"
#include "protocol/operator_data/login_reward_config.pb.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/books.h"
#include "sandbox/handlers.h"
#include "sandbox/published.h"

namespace sandbox {
namespace {

// --- The calendar. After its last row it continues with the first row that repeats.

const checkin_reward_raw& NextReward(const protocol::CheckinInfo& info) {
    // Finds the row that was taken last by its tab and order, and returns the one after it. It
    // changes nothing; TakeNextReward stores the new position.
    const auto& calendar = checkin_reward_raw::GetDataList();
    if (calendar.empty()) Refuse(protocol::RcConfig, "the calendar is empty");
    const auto last = std::ranges::find_if(calendar, [&](const checkin_reward_raw* row) {
        return std::cmp_equal(row->tab, info.last_taked_tab()) && std::cmp_equal(row->order, info.last_taked_order());
    });
    // No match means that the player has taken nothing yet, or that the table no longer has that
    // row. Both start at the first row.
    if (last == calendar.end()) return *calendar.front();
    if (std::next(last) != calendar.end()) return **std::next(last);
    // Suppose the calendar has 30 rows and the first repeating one is the 24th: after row 30 comes
    // row 24, then 25 and so on up to 30 again. Without a repeating row the calendar ends here.
    const auto* loop = checkin_reward_raw::GetFirstDataIf([](const auto& row) { return row.is_loop; });
    if (!loop) Refuse(protocol::RcAlready, "the player has had the whole calendar");
    return *loop;
}

// Moves the player's position and sets the time to now, but grants nothing. CheckIn hands out the
// reward, while CheckInStoredPlayer only wants the position.
const checkin_reward_raw& TakeNextReward(Player& player) {
    protocol::CheckinInfo& info = *player.Assets().mutable_checkin_info();
    const checkin_reward_raw& reward = NextReward(info);
    info.set_last_taked_award_time(NowInSeconds());
    info.set_last_taked_tab(reward.tab);
    info.set_last_taked_order(reward.order);
    return reward;
}

void CheckIn(Player& player, const protocol::TakeCheckinAwardReqMsg&, protocol::TakeCheckinAwardAckMsg& answer) {
    // This has to come before TakeNextReward, which overwrites the time that is tested here.
    if (IsOfThisDate(player.Assets().checkin_info().last_taked_award_time()))
        Refuse(protocol::RcAlready, "the player has checked in today");
    const checkin_reward_raw& reward = TakeNextReward(player);
    Grant(player, {{reward.item_id, reward.item_num}}, protocol::IcsTakeCheckinAwardReq);
    *answer.mutable_checkin_info() = player.Assets().checkin_info();
}

// Marks the daily check-in rewards of a predefined player as claimed, for every day until today.
void CheckInStoredPlayer(Player& player, const StoredRow& row) {
    // The loop includes the last day, so 0 days takes one reward and 4 days take five. As each
    // step sets the time to now, CheckIn then refuses the player for the rest of today.
    for (int day = 0; day <= row.Number("days"); ++day) TakeNextReward(player);
}

// --- Activities

// If the player has already checked in today, the first gift comes tomorrow.
void BeginGifts(Player& player, const GotActivity& deed) {
    if (deed.type != protocol::AtLogin && deed.type != protocol::AtNewLogin) return;
    // Copying the time of the last check-in makes the date test in TakeGift fail today if the
    // player has already checked in. An older time does not hold the first gift back.
    const uint32_t lastCheckIn = player.data.player_assets().checkin_info().last_taked_award_time();
    deed.activity.mutable_activity_body()->mutable_login_detail()->set_last_taked_award_time(lastCheckIn);
}

void TakeGift(Player& player, const protocol::TakeLoginActivityAwardReqMsg& request,
              protocol::TakeLoginActivityAwardAckMsg&) {
    protocol::ActivityInfo& activity = ActivityOrRefuse(player, request.activity_id());
    const auto config = Published().Activity<protocol::LoginRewardActivityConfigs>(request.activity_id());
    if (!config) Refuse(protocol::RcActivityData, "activity {} has no gifts", request.activity_id());
    auto& taken = *activity.mutable_activity_body()->mutable_login_detail();
    // The day counts gifts taken and not days passed, so a missed day loses nothing. It starts at
    // 0, which makes day 1 the first gift.
    const auto gift = std::ranges::find(config->rewards(), taken.last_taked_day() + 1, &protocol::LoginRewardRaw::day);
    // Tested before the date, so a player who took the last gift today is told that there are no
    // more.
    if (gift == config->rewards().end()) Refuse(protocol::RcAlready, "the player has had them all");
    if (IsOfThisDate(taken.last_taked_award_time())) Refuse(protocol::RcAlready, "the player has had today's");
    taken.set_last_taked_day(gift->day());
    taken.set_last_taked_award_time(NowInSeconds());
    Grant(player, {{gift->item_id(), gift->item_num()}}, protocol::IcsTakeLoginActivityAward);
    // The answer has no content, so the client learns the new day and time from this notification.
    // It is filled after the changes above for that reason.
    protocol::UpdateActivityNtfMsg news;
    *news.add_activitys() = activity;
    player.Send(news);
}

GATHERED(Handlers& handlers) {
    handlers.AddStoredRows("players", CheckInStoredPlayer);
    handlers.Add(CheckIn);
    handlers.Add(TakeGift);
    handlers.AddListener(BeginGifts);
}

}  // namespace
}  // namespace sandbox
