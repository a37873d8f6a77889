// Raids: what the files of this folder share.
#pragma once

#include "protocol/player/player.pb.h"
#include "protocol/raid/raid_records.pb.h"
#include "sandbox/handlers.h"

struct pvp_robot_info_raw;

namespace sandbox {

struct RaidStanding {
    static constexpr char kName[] = "raid";

    protocol::PvpSaveDataInfo info;
    std::vector<uint32_t> defence;   // ships by slot; 0 for an empty one
    bool isRival = false;            // nobody plays him, and others may raid him
    int boxScore = 0, boxPlace = 0;  // of the last season, until he has taken its box

    // The raid that he has begun
    uint64_t opponent = 0;
    int cupsForWin = 0, cupsForLoss = 0;
    FIELDS(info, defence, isRival, boxScore, boxPlace, opponent, cupsForWin, cupsForLoss)
};

struct SetRaidDefence {};  // a deed

// The ships by slot, with their crews. Those that are gone are left out.
protocol::PvpDefenceTeam TeamOf(Player& player, const std::vector<uint32_t>& ships);
protocol::PvpDefenceTeam DefenceOf(Player& player);
void KnowPowers(Player& player);  // his client tells them; of whom nobody has played yet, they are reckoned here
void PutDefenceOnCard(protocol::PvpDefenceTeam team, protocol::PlayerCardInfo& card);

void SetCups(Player& player, int cups, const protocol::Pvp_Record* ofDefence = nullptr);  // and tells him

// He attacks with his defenders, as his client would.
void LetRaid(Player& attacker, Player& defender, bool wins);

// --- Seasons
int SeasonNow();
void EndSeasonIfDue(Player& anybody);
int LeastCupsOfLeaderboard(World& world);
int PlaceOf(World& world, int cups);  // from 1

// --- Robots are made from their ids, by the tables; their cups differ from season to season.
struct Robot {
    uint64_t id;
    int cups;
};
std::vector<Robot> RobotsNear(int cups, int season);
int RobotsToShow(Dice& dice, int cups);
std::optional<protocol::PlayerCardInfo> CardOfRobot(uint64_t id);
double StrengthOf(const protocol::ShipInfo& ship);  // for the dice: with crews, players would beat every robot
protocol::PlayerCardInfo RollCaptain(uint64_t id, const pvp_robot_info_raw& band);  // the same for the same id

}  // namespace sandbox
