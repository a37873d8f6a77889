// Tournaments: what the files of this folder share.
#pragma once

#include <vector>

#include "protocol/activity/tournament.pb.h"
#include "protocol/operator_data/tournament_config.pb.h"
#include "sandbox/handlers.h"

namespace sandbox {

// A player in one tournament.
struct TourStanding {
    uint32_t id = 0;  // of its activity
    int group = 0;
    int score = 0, toldScore = 0;
    std::vector<int> takenPointRewards;
    bool tookGroupReward = false, tookGlobalReward = false;
    FIELDS(id, group, score, toldScore, takenPointRewards, tookGroupReward, tookGlobalReward)
};

struct TourStandings {
    static constexpr char kName[] = "tournaments";
    std::vector<TourStanding> all;  // as long as he has the activity
    int lastTurns = 0;              // of the battle that he has just fought
    FIELDS(all, lastTurns)
};

// One of his tournaments, with all that its rules need.
struct Tournament {
    protocol::ActivityHead head;  // closes when his group does
    protocol::TournamentActivityInfoConfig config;

    bool IsForRookies() const { return config.sub_type() == protocol::TourType_Rookie; }
    int64_t GlobalCloseTime() const;
};

std::optional<Tournament> FindTournament(const protocol::ActivityHead& head);  // nothing for another kind of activity
TourStanding& StandingIn(Player& player, const Tournament& tournament);
const protocol::TournamentActivityInfoGroupRaw& GroupOf(Player& player, const Tournament& tournament);

// Only who has scored has a place.
protocol::TourRankInfo GroupRanking(Player& player, const Tournament& tournament);
protocol::TourRankInfo GlobalRanking(Player& player, const Tournament& tournament);
int PlaceOf(const Player& player, const protocol::TourRankInfo& ranking);  // from 1; 0 for none

// When he has scored since he was told last.
void TellScores(Player& player);

}  // namespace sandbox
