// Raids: declarations shared by this folder.
#pragma once

#include "protocol/player/player.pb.h"
#include "protocol/raid/raid_records.pb.h"
#include "sandbox/handlers.h"

struct pvp_robot_info_raw;

namespace sandbox {

struct RaidStanding {
    static constexpr char kName[] = "raid";

    protocol::PvpSaveDataInfo info;
    std::vector<uint32_t> defence;   // ids of the ships by slot; 0 for an empty slot
    bool isRival = false;            // whether others may raid this simulated player
    int boxScore = 0, boxPlace = 0;  // result of the last season, until the player takes its reward box

    uint64_t opponent = 0;
    int cupsForWin = 0, cupsForLoss = 0;
    FIELDS(info, defence, isRival, boxScore, boxPlace, opponent, cupsForWin, cupsForLoss)
};

struct SetRaidDefence {};  // reported (see books/deeds.h) when a player sets their defence

// Returns the ships by slot, with their crews, without ships that no longer exist.
protocol::PvpDefenceTeam TeamOf(Player& player, const std::vector<uint32_t>& ships);
protocol::PvpDefenceTeam DefenceOf(Player& player);
void KnowPowers(Player& player);  // calculates the player's combat power if the client has not sent it yet
void PutDefenceOnCard(protocol::PvpDefenceTeam team, protocol::PlayerCardInfo& card);

void SetCups(Player& player, int cups, const protocol::Pvp_Record* ofDefence = nullptr);

// Raids the defender with the attacker's own defence team.
void LetRaid(Player& attacker, Player& defender, bool wins);

// --- Seasons
int SeasonNow();
void EndSeasonIfDue(Player& anybody);
int LeastCupsOfLeaderboard(World& world);
int PlaceOf(World& world, int cups);  // starts at 1

// --- Robots are generated from their ids and the tables. Their cups differ from season to season.
struct Robot {
    uint64_t id;
    int cups;
};
std::vector<Robot> RobotsNear(int cups, int season);
int RobotsToShow(Dice& dice, int cups);
std::optional<protocol::PlayerCardInfo> CardOfRobot(uint64_t id);
// Returns a ship's strength for simulated raids, without its crews.
double StrengthOf(const protocol::ShipInfo& ship);
// Generates a simulated captain. The same id always gives the same captain.
protocol::PlayerCardInfo RollCaptain(uint64_t id, const pvp_robot_info_raw& band);

}  // namespace sandbox
