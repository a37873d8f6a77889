// Robots: simulated captains. Each band, which is a range of cups, has its own robots; the nth robot of band b has the
// id 1000 b + n.
#include "config/pvp_robot_info_raw.h"
#include "config/pvp_robot_name_prefix_raw.h"
#include "config/pvp_robot_name_raw.h"
#include "config/pvp_robot_npc_raw.h"
#include "config/ship_info_raw.h"
#include "rules/raid_rules.h"
#include "sandbox/books/power.h"
#include "sandbox/books/ships.h"
#include "sandbox/features/raid/raid.h"

namespace sandbox {
namespace {

constexpr int kIdsOfBand = 1000, kAvatarsOfRobots = 6;

// Uses the first and last entries as bounds, so a range with one entry gives that value. An empty
// range gives 1 without a roll, which leaves the dice where they were.
int RollIn(Dice& dice, const std::vector<int32_t>& range) {
    return range.empty() ? 1 : dice.Between(range.front(), range.back());
}

// Picks any row of a table with equal chance. The table must have at least one row.
template <class Row>
const Row& RollRow(Dice& dice) {
    return *Row::GetDataList().at(dice.Between(0, static_cast<int>(Row::GetDataList().size()) - 1));
}

// Returns the last band that starts at or below these cups, so the table must list bands by rising
// minimum. With bands from 0, 1000 and 2000, 1500 cups give the second. Cups below the minimum of
// every band give null.
const pvp_robot_info_raw* BandOf(int cups) {
    const pvp_robot_info_raw* found = nullptr;
    for (const pvp_robot_info_raw* band : pvp_robot_info_raw::GetDataList())
        if (band->pvp_score_min <= cups) found = band;
    return found;
}

// Uses its own dice, seeded with the id and the season, so the list of robots and the card of one
// robot agree on its cups. Robot ids lie below kFirstHumanPlayer, so multiplying the season by it
// keeps the seeds of different seasons apart.
int CupsOfRobot(const pvp_robot_info_raw& band, uint64_t id, int season) {
    Dice dice{id + kFirstHumanPlayer * static_cast<uint64_t>(season)};
    return dice.Between(band.pvp_score_min, band.pvp_score_max);
}

protocol::ShipInfo RollRobotShip(Dice& dice, const pvp_robot_npc_raw& row) {
    protocol::ShipInfo ship = NewShip(RowOrRefuse<ship_info_raw>(row.ship));
    ship.set_rank(row.ship_rank);
    ship.set_lv(RollIn(dice, row.ship_lv));
    ship.set_ascension_lv(row.ship_ascension);
    ship.set_hp_factor(row.hp_factor);
    ship.set_atk_factor(row.atk_factor);
    ship.set_def_factor(row.def_factor);
    ship.set_spd_factor(row.spd_factor);
    return ship;
}

// Creates a random team for a simulated captain of this band (a range of cups). Each ship comes from a different row of
// pvp_robot_npc, the first one from a row for flagships.
protocol::PvpDefenceTeam RollRobotTeam(Dice& dice, const pvp_robot_info_raw& band) {
    // Copies the list of pointers, so that erasing rows below leaves the table itself unchanged.
    std::vector<pvp_robot_npc_raw*> rows = pvp_robot_npc_raw::GetDataList();
    std::erase_if(rows, [&](const pvp_robot_npc_raw* row) { return row->group != band.npc_group; });
    protocol::PvpDefenceTeam team;
    // The team ends up smaller than rolled if the group runs out of rows.
    for (int slot = 0, size = RollIn(dice, band.robot_ship_num); slot < size && !rows.empty(); ++slot) {
        std::vector<int> weights;
        // In slot 0, rows that are not for flagships get weight 0. The weights are rebuilt for
        // each slot, because their indexes must match the rows that remain.
        for (const pvp_robot_npc_raw* row : rows) weights.push_back(slot > 0 || row->flagship ? row->weight : 0);
        const auto row = rows.begin() + static_cast<int>(dice.Weighted(weights));
        auto& place = *team.add_defence();
        place.set_idx(slot);
        *place.mutable_ship() = RollRobotShip(dice, **row);
        // Numbers the ships from 1, since 0 stands for an empty slot in a defence.
        place.mutable_ship()->set_id(slot + 1);
        rows.erase(row);
    }
    return team;
}

}  // namespace

// A ship of rank 3 at level 10 with ascension 1 gets 2000 + 840 + 1000 = 3840.
double StrengthOf(const protocol::ShipInfo& ship) {
    return 2000 + 28 * ship.rank() * ship.lv() + 1000 * ship.ascension_lv();
}

// The number of robots is capped at kIdsOfBand so that ids cannot run into the next band: band 3
// owns 3000 to 3999. The list is empty if no band fits the cups.
std::vector<Robot> RobotsNear(int cups, int season) {
    std::vector<Robot> robots;
    if (const pvp_robot_info_raw* band = BandOf(cups))
        for (int n = 0; n < std::min(band->robot_number, kIdsOfBand); ++n) {
            const uint64_t id = band->id * kIdsOfBand + n;
            robots.push_back({id, CupsOfRobot(*band, id, season)});
        }
    return robots;
}

int RobotsToShow(Dice& dice, int cups) {
    const pvp_robot_info_raw* band = BandOf(cups);
    return band ? RollIn(dice, band->robot_show_num) : 0;
}

// Splits the id back into band and number: 3007 is robot 7 of band 3. The id is compared with
// kFirstHumanPlayer before it is narrowed to int. Numbers that the band does not use give no card.
std::optional<protocol::PlayerCardInfo> CardOfRobot(uint64_t id) {
    const auto* band =
        id < kFirstHumanPlayer ? pvp_robot_info_raw::GetData(static_cast<int>(id) / kIdsOfBand) : nullptr;
    if (!band || static_cast<int>(id) % kIdsOfBand >= band->robot_number) return std::nullopt;
    return RollCaptain(id, *band);
}

// All rolls except the cups come from one sequence seeded with the id. Adding, removing or
// reordering a roll therefore changes everything rolled after it, for each captain.
protocol::PlayerCardInfo RollCaptain(uint64_t id, const pvp_robot_info_raw& band) {
    Dice dice{id};
    protocol::PlayerCardInfo card;
    auto& brief = *card.mutable_brief();
    brief.set_id(id);
    // Rolled in a statement of its own, because C++ does not fix which operand of + is evaluated
    // first, and the same id must give the same name.
    const std::string prefix = RollRow<pvp_robot_name_prefix_raw>(dice).name_prefix;
    brief.mutable_role_info()->set_name(prefix + " " + RollRow<pvp_robot_name_raw>(dice).robot_name);
    brief.mutable_role_info()->set_lv(RollIn(dice, band.robot_playerlevel));
    brief.mutable_icon()->set_icon(dice.Between(1, kAvatarsOfRobots));
    brief.set_cup(CupsOfRobot(band, id, SeasonNow()));
    brief.set_top_cup(brief.cup());
    // Must come before the power is calculated below, which reads the team from the card.
    PutDefenceOnCard(RollRobotTeam(dice, band), card);
    auto& powers = *brief.mutable_role_info()->mutable_powers();
    powers.Resize(protocol::PowerType_ARRAYSIZE, 0);
    powers[protocol::PvpTeamPower] = PowerOf(card.pvp_defence_team(), brief.cup(), id < kFirstHumanPlayer);
    return card;
}

}  // namespace sandbox
