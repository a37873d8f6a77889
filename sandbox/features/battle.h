// What the battles of all modes share. The client fights them and is believed, but a finish needs its start.
#pragma once

#include <algorithm>
#include <functional>

#include "protocol/battle/battle_team.pb.h"
#include "sandbox/books/books.h"

struct campaign_level_raw;

namespace protocol {
class BattleStatisticsNtfMsg;
class ShipInfo;
}  // namespace protocol

namespace sandbox {

using Team = google::protobuf::RepeatedPtrField<protocol::BattleTeamInfo>;

// --- Deeds

struct FinishedBattle {
    protocol::BattleModeType mode;
    int levelId;
    bool isWon;
    int stars;
};

struct ReportedBattle {
    protocol::BattleModeType mode;
    const protocol::BattleStatisticsNtfMsg& statistics;
};

struct WonCrew {
    const campaign_level_raw& level;
    const protocol::CrewInfo& crew;
};

// Nobody will ever finish it. What he has paid is seen to; the modes take or give back the rest.
struct CutOffBattle {
    protocol::BattleModeType mode;
    const std::vector<uint32_t>& ships;
    bool countsAsLost;
};

// --- For the modes

// A battle that was never finished is cut off by it. It refuses a team that is empty, does not fit the slots, has a
// ship twice or one that is not his.
void BeginBattle(Player& player, protocol::BattleModeType mode, int levelId, const Team& team, int slots);

// For the battle that has just begun. If it is cut off, a letter brings the price back.
void PayForBattle(Player& player, const Items& price, protocol::ItemChgSource source,
                  protocol::RetCode code = protocol::RcItemNotEnough);

// For levels that not all ships may join.
void RefuseBarredShips(Player& player, const Team& team,
                       const std::function<bool(const protocol::ShipInfo& ship)>& isAdmitted,
                       protocol::RetCode code = protocol::RcBattleShips);

constexpr uint32_t kMostStars = 3;     // of a level
constexpr double kChanceOfCrew = 0.5;  // that a victory brings one, in the modes that drop crews

// Gives the ships that he has sent. It refuses unless this battle is under way, so each pays once.
std::vector<uint32_t> EndBattle(Player& player, protocol::BattleModeType mode, int levelId);
std::vector<uint32_t> ShipsOfLastBattle(Player& player);  // for those who hear how it has ended

void ShareExperience(Player& player, const std::vector<uint32_t>& ships, float ofLevel);  // with his boosts
float SilverFactor(Player& player);                                                       // of his boost
Items DropsOfEnemies(protocol::BattleModeType mode, int levelId);
// The money, what the enemies carry, and one of the other items that the level shows.
Items RollLoot(Player& player, protocol::BattleModeType mode, int levelId, const Item& money,
               const std::vector<int32_t>& shownItems);

// Of a finish: 1 for a victory, and for a defeat as much as he has sunk.
template <class Request>
float ShareOfVictory(const Request& request) {
    const float sunk = static_cast<float>(request.kill_npc_count()) / std::max(request.total_npc_count(), 1u);
    return request.win() ? 1 : std::min(sunk, 1.0f);
}

// A level counts as won from its first best time on, so none is ever 0.
template <class LevelRecord>
void KeepBest(LevelRecord& record, uint32_t seconds, uint32_t rounds) {
    const auto better = [](uint32_t best, uint32_t now) { return best == 0 ? now : std::min(best, now); };
    record.set_best_time_sec(better(record.best_time_sec(), std::max(seconds, 1u)));
    record.set_best_round(better(record.best_round(), std::max(rounds, 1u)));
}

// These grant, and tell the result window of it.
void GrantLoot(Player& player, const Items& loot, protocol::ItemChgSource source, bool isForFirstWin,
               protocol::BattleDropsShowInfo& shown);
void GrantDroppedCrew(Player& player, const protocol::CrewInfo& crew, protocol::BattleDropsShowInfo& shown);

}  // namespace sandbox
