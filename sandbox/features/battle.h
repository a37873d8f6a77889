// Common parts of the battles of all modes. The client's results are trusted, but each needs a battle that was started.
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

// --- Reported player actions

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

// Reported to listeners (see books/deeds.h) when a battle was interrupted.
struct CutOffBattle {
    protocol::BattleModeType mode;
    const std::vector<uint32_t>& ships;
    bool countsAsLost;
};

// --- For the modes

// Ends any interrupted battle first. Refuses a team that is empty, does not fit the slots, or contains a ship twice or
// one that the player does not own.
void BeginBattle(Player& player, protocol::BattleModeType mode, int levelId, const Team& team, int slots);

// Pays for the battle that has just begun. If it is interrupted and does not count as lost, the price is returned by
// mail.
void PayForBattle(Player& player, const Items& price, protocol::ItemChgSource source,
                  protocol::RetCode code = protocol::RcItemNotEnough);

// Refuses a team with ships that the level does not admit.
void RefuseBarredShips(Player& player, const Team& team,
                       const std::function<bool(const protocol::ShipInfo& ship)>& isAdmitted,
                       protocol::RetCode code = protocol::RcBattleShips);

constexpr uint32_t kMostStars = 3;     // maximum for each level
constexpr double kChanceOfCrew = 0.5;  // probability that a victory drops a crew

// Returns the battle's ships. Refuses if it is not under way, so that no battle is rewarded twice.
std::vector<uint32_t> EndBattle(Player& player, protocol::BattleModeType mode, int levelId);
std::vector<uint32_t> ShipsOfLastBattle(Player& player);

void ShareExperience(Player& player, const std::vector<uint32_t>& ships, float ofLevel);
float SilverFactor(Player& player);
Items DropsOfEnemies(protocol::BattleModeType mode, int levelId);
// Returns the money, the enemies' drops, and one random item out of shownItems.
Items RollLoot(Player& player, protocol::BattleModeType mode, int levelId, const Item& money,
               const std::vector<int32_t>& shownItems);

// Returns 1 for a victory, otherwise the share of sunk enemies.
template <class Request>
float ShareOfVictory(const Request& request) {
    const float sunk = static_cast<float>(request.kill_npc_count()) / std::max(request.total_npc_count(), 1u);
    return request.win() ? 1 : std::min(sunk, 1.0f);
}

// Updates the best time and the lowest number of rounds. Both are at least 1, because 0 means that the level is not
// won.
template <class LevelRecord>
void KeepBest(LevelRecord& record, uint32_t seconds, uint32_t rounds) {
    const auto better = [](uint32_t best, uint32_t now) { return best == 0 ? now : std::min(best, now); };
    record.set_best_time_sec(better(record.best_time_sec(), std::max(seconds, 1u)));
    record.set_best_round(better(record.best_round(), std::max(rounds, 1u)));
}

// GrantLoot and GrantDroppedCrew also add what they grant to the data of the result window.
void GrantLoot(Player& player, const Items& loot, protocol::ItemChgSource source, bool isForFirstWin,
               protocol::BattleDropsShowInfo& shown);
void GrantDroppedCrew(Player& player, const protocol::CrewInfo& crew, protocol::BattleDropsShowInfo& shown);

}  // namespace sandbox
