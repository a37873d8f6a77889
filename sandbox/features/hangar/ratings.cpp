// Players' ratings of each kind of ship: the scores in the table review_fake, and those given in the sandbox.
#include "config/review_fake_raw.h"
#include "config/review_stagelist_raw.h"
#include "config/ship_info_raw.h"
#include "config/system_config_raw.h"
#include "protocol/ship/ship_rating.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

// Collects scores from 1 to 5 for the aspects of each kind of ship and reports the totals. The
// scores of all players share one record of the world, ShipScores, in which each entry names its
// player, ship and aspect. TellRatings adds them to the counts from review_fake, and RateShip
// replaces a player's earlier scores, at most once per rating day. Both use OwnScores, one to show
// the player's scores and the other to find the time of the last one.
constexpr int kRowOfRatingDay = 80000, kBestScore = 5;

// RateShip keeps at most one entry for each player, ship and aspect. The time is in seconds, from
// NowInSeconds.
struct ShipScore {
    std::string player;
    int ship = 0, aspect = 0, score = 0;
    int time = 0;
    FIELDS(player, ship, aspect, score, time)
};

struct ShipScores {
    static constexpr char kName[] = "ship_ratings";
    std::vector<ShipScore> given;
    FIELDS(given)
};

// The name is the player's id as text, so it stays a usable key for finding the player's scores.
std::string RaterName(Player& player) { return std::to_string(player.Id()); }

// Numbers the days, which begin at a configured number of seconds after local midnight. With a
// zone of 2 hours and a value of 18000, second 10800 gives (10800 + 7200 - 18000) / 86400 = 0, and
// day 1 begins at second 97200.
int64_t RatingDayOf(int64_t seconds) {
    return (seconds + ZoneHours() * int64_t{3600} -
            static_cast<int64_t>(RowOrRefuse<system_config_raw>(kRowOfRatingDay).value)) /
           kSecondsOfDay;
}

// Returns how many ratings in review_fake have one star, two stars, and so on.
std::vector<int32_t> ScoresOfStrangers(int ship, int stage) {
    const review_fake_raw* row = review_fake_raw::GetData(ship);
    // Stages count from 1 and the array from 0, hence the subtraction below. An unknown ship or
    // stage gives an empty list, which adds nothing to the totals.
    if (!row || stage < 1 || stage > 9) return {};
    return *std::array{&row->stage1, &row->stage2, &row->stage3, &row->stage4, &row->stage5,
                       &row->stage6, &row->stage7, &row->stage8, &row->stage9}[stage - 1];
}

protocol::ShipRateAssetInfo OwnScores(Player& player, int ship) {
    protocol::ShipRateAssetInfo own;
    own.set_ship_cfg_id(ship);
    for (const ShipScore& given : player.world.Record<ShipScores>().given) {
        if (given.ship != ship || given.player != RaterName(player)) continue;
        // Keeps the latest time among the scores. It stays 0 if the player has not rated this
        // ship.
        own.set_last_reated_time(std::max(own.last_reated_time(), given.time));
        auto& rate = *own.add_rates();
        rate.set_sys(given.aspect);
        rate.set_rate(given.score);
    }
    return own;
}

void TellRatings(Player& player, const protocol::ShipRateInfoReqMsg& request, protocol::ShipRateInfoAckMsg& answer) {
    const int ship = RowOrRefuse<ship_info_raw>(request.ship_cfg_id(), protocol::RcShipCfg).id;
    answer.mutable_rate_db_info()->set_ship_cfg_id(ship);
    for (const review_stagelist_raw* aspect : review_stagelist_raw::GetDataList()) {
        auto& total = *answer.mutable_rate_db_info()->add_rates();
        total.set_sys(aspect->id);
        // Totals are a sum and a number of votes, not an average. The counts 2, 0, 4 give 1 * 2 +
        // 3 * 4 = 14 from 6 votes.
        const auto count = [&](int score, int times) {
            total.set_rate(total.rate() + score * times);
            total.set_times(total.times() + times);
        };
        int score = 0;
        // The score is raised before each call, so the first count stands for one star.
        for (const int times : ScoresOfStrangers(ship, aspect->stage_id)) count(++score, times);
        for (const ShipScore& given : player.world.Record<ShipScores>().given)
            if (given.ship == ship && given.aspect == aspect->id) count(given.score, 1);
    }
    *answer.mutable_my_rate_info() = OwnScores(player, ship);
}

void RateShip(Player& player, const protocol::RateShipReqMsg& request, protocol::RateShipAckMsg& answer) {
    const int ship = request.ship_cfg_id();
    answer.set_ship_cfg_id(ship);
    // One ship of the kind among those the player has now is enough.
    if (std::ranges::none_of(player.Assets().ships().ships(),
                             [=](const auto& owned) { return static_cast<int>(owned.cfg_id()) == ship; }))
        Refuse(protocol::RcShipNotFound, "the player has no ship {}", ship);
    // For a ship not yet rated the last time is 0, a day long past, so the first rating gets
    // through.
    if (RatingDayOf(OwnScores(player, ship).last_reated_time()) == RatingDayOf(NowInSeconds()))
        Refuse(protocol::RcAlready, "the player has rated the ship today");

    auto& given = player.world.Record<ShipScores>().given;
    for (const auto& rate : request.rates()) {
        const ShipScore score{RaterName(player), ship, RowOrRefuse<review_stagelist_raw>(rate.sys()).id, rate.rate(),
                              static_cast<int>(NowInSeconds())};
        if (score.score < 1 || score.score > kBestScore) Refuse(protocol::RcErr, "{} is no score", score.score);
        // The old score goes before the new one is added, so a player counts once per aspect. If a
        // request names an aspect twice, the last score stays.
        std::erase_if(given, [&](const ShipScore& old) {
            return old.player == score.player && old.ship == ship && old.aspect == score.aspect;
        });
        given.push_back(score);
    }
    answer.set_last_reated_time(static_cast<int>(NowInSeconds()));
    *answer.mutable_rates() = request.rates();
}

GATHERED(Handlers& handlers) {
    handlers.Add(TellRatings);
    handlers.Add(RateShip);
}

}  // namespace
}  // namespace sandbox
