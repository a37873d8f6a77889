// Rewards on the home screen: for levels, and for the time spent in the game today.
#include "config/level_reward_raw.h"
#include "config/online_reward_raw.h"
#include "protocol/player/level_rewards.pb.h"
#include "protocol/player/player_card.pb.h"
#include "sandbox/books/temporary_bag.h"
#include "sandbox/connection.h"
#include "sandbox/features/mail.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

void TakeLevelReward(Player& player, const protocol::TakePlayerLvRewardReqMsg& request,
                     protocol::TakePlayerLvRewardAckMsg& answer) {
    answer.set_level(request.level());
    // Takes the first row for the level, so if several rows shared a level, only that one would be
    // granted.
    const auto* reward =
        level_reward_raw::GetFirstDataIf([&](const auto& row) { return row.level == request.level(); });
    if (!reward) Refuse(protocol::RcConfig, "level {} has no reward", request.level());
    if (player.Level() < reward->level)
        Refuse(protocol::RcReward, "the player has not reached level {}", reward->level);
    auto& taken = *player.Assets().mutable_level_reward_info()->mutable_taken_reward_lv();
    if (std::ranges::count(taken, reward->level) > 0) Refuse(protocol::RcAlready, "the player has taken it");
    // The list holds levels, not row ids, and is what keeps a reward from being granted twice.
    taken.Add(reward->level);
    Grant(player, {{reward->reward, reward->num}}, protocol::IcsLevelReward);
}

// Describes a single day, the one that countedUntil falls on. `seconds` is the time online on that
// day, and `taken` holds the ids of the online_reward_raw rows taken on it. CountTime replaces the
// whole record when the date changes.
struct TimeOnline {
    static constexpr char kName[] = "online";
    int64_t countedUntil = 0;
    int seconds = 0;
    std::vector<int> taken;
    FIELDS(countedUntil, seconds, taken)
};

// Mails the rewards of a past day that the player has not taken.
void MailForgottenGifts(Player& player, const TimeOnline& online) {
    Items left;
    for (const online_reward_raw* reward : online_reward_raw::GetDataList()) {
        if (online.seconds < reward->online_time || std::ranges::count(online.taken, reward->id) > 0) continue;
        // Item rewards are gathered into one mail. A row without an item holds a reward for the
        // temporary bag, which goes there directly.
        if (reward->item_id > 0) left.push_back({reward->item_id, reward->item_num});
        else GrantToTemporaryBag(player, reward->reward_in_temp_bag);
    }
    if (!left.empty()) SendMail(player, letter::Forgotten, left);
}

// Brings the record up to the present, and first closes the past day if the date has changed.
// `wasThere` tells whether the time since the last count was spent online.
TimeOnline& CountTime(Player& player, bool wasThere) {
    auto& online = player.Record<TimeOnline>();
    if (!IsOfThisDate(online.countedUntil)) {
        // Must come before the reset, which erases the seconds and the taken rewards that this
        // reads.
        MailForgottenGifts(player, online);
        // Starts the new day at local midnight, so that a session running past midnight counts
        // only from there. In zone +8, day 20000 starts at 20000 * 86400 - 28800 = 1727971200.
        online = {.countedUntil = DateOf(NowInSeconds()) * kSecondsOfDay - ZoneHours() * int64_t{3600}};
    }
    // If the clock was set back, the difference is negative and counts as 0.
    if (wasThere) online.seconds += static_cast<int>(std::max<int64_t>(0, NowInSeconds() - online.countedUntil));
    // Moves on even if the player was away, so that the time away is not counted later.
    online.countedUntil = NowInSeconds();
    return online;
}

// Updates the time online only every 30 seconds, because each update is saved.
void CountNowAndThen(Player& player) {
    constexpr int kStep = 30;
    const bool isThere = player.connection && player.connection->IsOpen() && !IsDayOver();
    if (isThere && NowInSeconds() - player.Record<TimeOnline>().countedUntil >= kStep) CountTime(player, true);
}

void TellTimeOnline(Player& player, protocol::PlayerLoginAckMsg&) {
    // Passes false because the player was offline until now. This also starts a new day if needed,
    // so the notice never shows yesterday's progress.
    const TimeOnline& online = CountTime(player, false);
    protocol::OnlineRewardProgressNtfMsg notice;
    notice.set_online_progress(online.seconds);
    notice.mutable_taken_rewards()->Add(online.taken.begin(), online.taken.end());
    player.SendAfterAnswer(notice);
}

void TakeOnlineReward(Player& player, const protocol::TakeOnlineRewardReqMsg& request,
                      protocol::TakeOnlineRewardAckMsg&) {
    const auto& reward = RowOrRefuse<online_reward_raw>(request.reward_id());
    // Counts up to this moment first, since the stored time may lag behind. With 585 s stored 20 s
    // ago, a reward for 600 s is granted, as the player has 605 s. After a change of date, the
    // checks below already apply to the new day.
    TimeOnline& online = CountTime(player, true);
    if (online.seconds < reward.online_time)
        Refuse(protocol::RcTime, "the player has been here for {} s", online.seconds);
    if (std::ranges::count(online.taken, reward.id) > 0) Refuse(protocol::RcAlready, "the player has taken it today");
    online.taken.push_back(reward.id);
    if (reward.item_id > 0) Grant(player, {{reward.item_id, reward.item_num}}, protocol::IcsOnlineReward);
    else GrantToTemporaryBag(player, reward.reward_in_temp_bag);
}

// Marks predefined players from level 12 as having rated the game, so that the client does not ask them.
void SetStoredRating(Player& player, const StoredRow& row) {
    if (row.Number("level", 1) >= 12) player.Assets().mutable_achievement_task_info()->set_game_rank(true);
}

GATHERED(Handlers& handlers) {
    handlers.Add(TakeLevelReward);
    handlers.Add(TakeOnlineReward);
    handlers.onLogin.Add(TellTimeOnline);
    handlers.onTime.Add(CountNowAndThen);
    handlers.AddStoredRows("players", SetStoredRating);
}

}  // namespace
}  // namespace sandbox
