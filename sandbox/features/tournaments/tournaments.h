// Tournaments: declarations shared by this folder.
#pragma once

#include <vector>

#include "protocol/activity/tournament.pb.h"
#include "protocol/operator_data/tournament_config.pb.h"
#include "sandbox/handlers.h"

namespace sandbox {

struct TourStanding {
    uint32_t id = 0;  // of the tournament's activity
    int group = 0;
    int score = 0, toldScore = 0;
    std::vector<int> takenPointRewards;
    bool tookGroupReward = false, tookGlobalReward = false;
    FIELDS(id, group, score, toldScore, takenPointRewards, tookGroupReward, tookGlobalReward)
};

struct TourStandings {
    static constexpr char kName[] = "tournaments";
    std::vector<TourStanding> all;
    int lastTurns = 0;  // number of turns in the player's last battle
    FIELDS(all, lastTurns)
};

struct Tournament {
    protocol::ActivityHead head;  // its close_time is the end of the group's ranking, not of the global one
    protocol::TournamentActivityInfoConfig config;

    bool IsForRookies() const { return config.sub_type() == protocol::TourType_Rookie; }
    int64_t GlobalCloseTime() const;
};

// Returns std::nullopt if the activity is no tournament.
std::optional<Tournament> FindTournament(const protocol::ActivityHead& head);
TourStanding& StandingIn(Player& player, const Tournament& tournament);
const protocol::TournamentActivityInfoGroupRaw& GroupOf(Player& player, const Tournament& tournament);

// Returns the ranking of the player's group, without players who have no score.
protocol::TourRankInfo GroupRanking(Player& player, const Tournament& tournament);
protocol::TourRankInfo GlobalRanking(Player& player, const Tournament& tournament);
int PlaceOf(const Player& player, const protocol::TourRankInfo& ranking);  // starts at 1; 0 if the player has no place

// Notifies the player if the score has changed since the last notification.
void TellScores(Player& player);

}  // namespace sandbox
