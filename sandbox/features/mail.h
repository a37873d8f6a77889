// Sends mail for other features. The text and contents of a mail are in its row of sys_mail.
#pragma once

#include <string>
#include <vector>

#include "sandbox/books/books.h"

namespace sandbox {

// Rows of sys_mail.
namespace letter {
enum Row : int {
    Welcome = 1,
    RaidSeason = 2,
    Forgotten = 4,
    Tasks = 10,
    Tournament = 54,
    RookieTournament = 55,
    Unclaimed = 56,
    Event = 73,
    SeasonPass = 74,
    RechargeDays = 75,
    ShipRoad = 76,
    GoldCard = 77,
    LatePayment = 78,
    Siege = 79,
    DoomTower = 80,
    GachaPoints = 81,
    Recruits = 82,
    BattleCutOff = 83,
    BattleLost = 84,
    FleetChest = 85
};
}

// Sends a mail with the contents of its row and these items. The arguments replace {0}, {1}, … in its texts. The client
// translates names with a tag: [loc]LOC_RAID_RANK_1[/loc].
void SendMail(Player& player, int rowId, const Items& items = {}, const std::vector<std::string>& arguments = {});

// Returns a text that says whether the mail contains rewards that were not taken.
std::string WhetherLeft(const Items& left);

}  // namespace sandbox
