// The ships that defend a player against raids. Other players see them on the player's card.
#include "config/system_config.h"
#include "protocol/raid/raid.pb.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/level.h"
#include "sandbox/books/power.h"
#include "sandbox/books/ships.h"
#include "sandbox/features/profile/player_cards.h"
#include "sandbox/features/raid/raid.h"

namespace sandbox {
namespace {

// Builds the new defence in a fresh vector with one entry for each slot, so a slot that the
// request leaves out becomes empty instead of keeping its old ship. The record is written only
// after the checks have passed, because Refuse does not return.
void SetDefence(Player& player, const protocol::UpdatePvpDefenceTeamReqMsg& request,
                protocol::UpdatePvpDefenceTeamAckMsg&) {
    RefuseUnlessOpen(player, protocol::SysPvpraid);
    std::vector<uint32_t> ships(SystemConfig::PvpFormationMaxMemberNum);
    for (const protocol::DefenceTeam& place : request.defence()) {
        if (place.idx() >= ships.size()) Refuse(protocol::RcErr, "there is no slot {}", place.idx());
        // Skips empty places before the duplicate check. The vector starts full of zeros, so a 0
        // would otherwise be refused as a ship named twice.
        if (place.ship() == 0) continue;
        if (std::ranges::count(ships, place.ship()) > 0) Refuse(protocol::RcErr, "a ship is named twice");
        ships[place.idx()] = ShipOrRefuse(player, place.ship()).id();
    }
    // Catches both an empty request and one that names ship 0 in each place.
    if (std::ranges::count(ships, 0u) == std::ssize(ships)) Refuse(protocol::RcErr, "the defence has no ships");
    player.Record<RaidStanding>().defence = ships;
    Did(player, SetRaidDefence{});
}

void ShowStandingOnCard(Player& player, protocol::PlayerCardInfo& card) {
    const protocol::PvpSaveDataInfo& info = player.Record<RaidStanding>().info;
    card.mutable_brief()->set_cup(info.cup());
    card.mutable_brief()->set_top_cup(info.top_cup());
    card.mutable_brief()->set_rank(PlaceOf(player.world, info.cup()));
    // DefenceOf also fills in the player's powers if they are still empty, so showing a card can
    // change the player's role data.
    PutDefenceOnCard(DefenceOf(player), card);
}

// Sets a predefined player's cups, and a defence of their best ships.
void SetStoredStanding(Player& player, const StoredRow& row) {
    RaidStanding& standing = player.Record<RaidStanding>();
    standing.info.set_cup(static_cast<int>(row.Number("cups")));
    standing.info.set_top_cup(standing.info.cup());
    standing.isRival = row.Number("rival");
    std::vector<const protocol::ShipInfo*> ships;
    // Sorts pointers to the player's own ships, so the list of ships must not change until their
    // ids are read below.
    for (const auto& ship : player.Assets().ships().ships()) ships.push_back(&ship);
    // Puts the highest rank first, and the higher level first within a rank: rank 5 at level 10
    // comes before rank 4 at level 60. Equal ships keep their order in the player's list.
    std::ranges::stable_sort(ships, std::greater(),
                             [](const auto* ship) { return std::pair(ship->rank(), ship->lv()); });
    // The minimum keeps resize from growing the list, which would add null pointers.
    ships.resize(std::min<size_t>(ships.size(), row.Number("defenders")));
    // The position in the list becomes the slot, so the best ship lands in slot 0. This appends,
    // and therefore counts on a defence that is still empty. The result can be shorter than the
    // one that SetDefence stores.
    for (const protocol::ShipInfo* ship : ships) standing.defence.push_back(ship->id());
}

// Looks up each id among the player's ships and keeps its slot number, so gaps survive: with ids
// 7, 0 and 9 the team has places with the indexes 0 and 2. TeamOf and KnowPowers both build on
// this.
protocol::PvpDefenceTeam ShipsAndCrews(Player& player, const std::vector<uint32_t>& ships) {
    protocol::PvpDefenceTeam team;
    const auto& owned = player.Assets().ships().ships();
    for (uint32_t slot = 0; slot < ships.size(); ++slot) {
        const auto ship = std::ranges::find(owned, ships[slot], &protocol::ShipInfo::id);
        if (ship == owned.end()) continue;
        auto& place = *team.add_defence();
        place.set_idx(slot);
        *place.mutable_ship() = *ship;
        for (const auto& crew : CrewsAboard(player, ship->id())) *place.add_crews() = crew;
    }
    return team;
}

GATHERED(Handlers& handlers) {
    handlers.Add(SetDefence);
    handlers.onCard.Add(ShowStandingOnCard);
    handlers.AddStoredRows("raid", SetStoredStanding);
}

}  // namespace

// The team power is the one stored in the player's role, which KnowPowers calculates from the
// stored defence if need be. It does not depend on the ships passed in.
protocol::PvpDefenceTeam TeamOf(Player& player, const std::vector<uint32_t>& ships) {
    protocol::PvpDefenceTeam team = ShipsAndCrews(player, ships);
    KnowPowers(player);
    team.set_team_power(player.Role().powers(protocol::PvpTeamPower));
    return team;
}

// Does nothing once any powers are stored, so values that are already there are never overwritten
// here. It calls ShipsAndCrews directly because TeamOf itself calls this method.
void KnowPowers(Player& player) {
    auto& powers = *player.Role().mutable_powers();
    if (!powers.empty()) return;
    const RaidStanding& standing = player.Record<RaidStanding>();
    std::vector<uint32_t> ships{0};  // without a flagship, because its aura would add power
    for (const protocol::ShipInfo& ship : player.Assets().ships().ships()) ships.push_back(ship.id());
    // Set writes only to entries that exist, so the array gets its full size first. Kinds of power
    // that are not calculated here stay 0.
    powers.Resize(protocol::PowerType_ARRAYSIZE, 0);
    powers.Set(protocol::PlayerPower, PowerOf(ShipsAndCrews(player, ships), standing.info.cup()));
    powers.Set(protocol::PvpTeamPower, PowerOf(ShipsAndCrews(player, standing.defence), standing.info.cup()));
}

protocol::PvpDefenceTeam DefenceOf(Player& player) { return TeamOf(player, player.Record<RaidStanding>().defence); }

void PutDefenceOnCard(protocol::PvpDefenceTeam team, protocol::PlayerCardInfo& card) {
    // Reads the team before it is moved into the card below; the order matters.
    for (const auto& place : team.defence()) *card.mutable_brief()->add_defence_brief_info() = BriefOf(place.ship());
    *card.mutable_pvp_defence_team() = std::move(team);
}

}  // namespace sandbox
