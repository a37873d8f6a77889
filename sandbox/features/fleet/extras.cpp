/*
 * Computes the strength, stars and last visit of simulated captains from their ids, with dice
 * seeded by the id, so that repeated questions get the same answer. IdOfExtra packs fleet, band
 * and number into the id, and BandOfExtra reads the band back for the power and the card. An id
 * without a band has power 0 and no card.
 */
#include "sandbox/features/fleet/extras.h"

#include "config/pvp_robot_info_raw.h"
#include "sandbox/features/fleet/fleet.h"
#include "sandbox/features/raid/raid.h"

namespace sandbox {
namespace {

constexpr uint64_t kFirstExtra = 1'000'000;
constexpr int kPowerOfLevelSquared = 45;

const pvp_robot_info_raw* BandOfExtra(uint64_t id) {
    return IsExtra(id) ? pvp_robot_info_raw::GetData(static_cast<int>(id / 100 % 10)) : nullptr;
}

}  // namespace

// Fleet 12, band 3, number 45 give 1012345. The band is read back as one digit, so it must stay
// below 10 and the number below 100.
uint64_t IdOfExtra(int fleetId, int band, int number) { return kFirstExtra + fleetId * 1000 + band * 100 + number; }

bool IsExtra(uint64_t id) { return id >= kFirstExtra; }

int PowerOfExtra(uint64_t id) {
    const pvp_robot_info_raw* band = BandOfExtra(id);
    if (!band || band->robot_playerlevel.empty()) return 0;
    const int weakest = band->robot_playerlevel.front(), strongest = band->robot_playerlevel.back();
    return Dice{id}.Between(kPowerOfLevelSquared * weakest * weakest, kPowerOfLevelSquared * strongest * strongest);
}

int StarsOfExtra(uint64_t id, int64_t day) { return Dice{id * 100'003 + static_cast<uint64_t>(day)}.Between(0, 3); }

uint32_t LastSeen(uint64_t id) {
    const uint32_t hour = NowInSeconds() / 3600;
    // Goes back hour by hour, each with a one in four chance of a visit.
    for (uint32_t ago = 0; ago < 96; ++ago)
        if (Dice{id * 100'003 + hour - ago}.Between(1, 4) == 1)
            return ago == 0 ? NowInSeconds() : (hour - ago + 1) * 3600 - static_cast<uint32_t>(id % 3000);
    return (hour - 96) * 3600;
}

std::optional<protocol::PlayerCardInfo> CardOfExtra(World& world, uint64_t id) {
    const pvp_robot_info_raw* band = BandOfExtra(id);
    if (!band) return std::nullopt;
    protocol::PlayerCardInfo card = RollCaptain(id, *band);
    auto& role = *card.mutable_brief()->mutable_role_info();
    role.set_powers(protocol::PlayerPower, std::max<uint32_t>(PowerOfExtra(id), role.powers(protocol::PvpTeamPower)));
    if (Fleet* fleet = FleetOfMember(world, id)) PutFleetOnCard(*fleet, id, *card.mutable_brief());
    return card;
}

}  // namespace sandbox
