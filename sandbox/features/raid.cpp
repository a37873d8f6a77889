// What the player's raids need.
#include "protocol/raid/raid.pb.h"
#include "sandbox/books/crews.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

constexpr size_t kShipsOfDefence = 5;

void LoadRaidInfo(Player&, const protocol::LoadPvpInfoReqMsg&, protocol::LoadPvpInfoAckMsg& answer) {
    // Called only for its effect: it makes the empty message present in the answer.
    answer.mutable_pvp_info();
    answer.set_season(1);
}

// His best ships defend him.
void ShowDefenceOnCard(Player& player, protocol::PlayerCardInfo& card) {
    // Pointers are sorted, so the player's own list keeps its order.
    std::vector<const protocol::ShipInfo*> ships;
    for (const auto& ship : player.Assets().ships().ships()) ships.push_back(&ship);
    // Rank decides before level: rank 5 at level 10 precedes rank 4 at level 60. Equal ships keep
    // their stored order.
    std::ranges::stable_sort(ships, std::greater(),
                             [](const auto* ship) { return std::pair(ship->rank(), ship->lv()); });
    // Without the minimum, a player with fewer than five ships would get null pointers in the
    // list.
    ships.resize(std::min(ships.size(), kShipsOfDefence));
    auto& team = *card.mutable_pvp_defence_team();
    for (const protocol::ShipInfo* ship : ships) {
        auto& place = *team.add_defence();
        // The place has already been added, so the first index is 0.
        place.set_idx(team.defence_size() - 1);
        *place.mutable_ship() = *ship;
        for (const auto& crew : CrewsAboard(player, ship->id())) *place.add_crews() = crew;
        auto& brief = *card.mutable_brief()->add_defence_brief_info();
        brief.set_cfg_id(ship->cfg_id());
        brief.set_rank(ship->rank());
        brief.set_lv(ship->lv());
        brief.set_ascension_lv(ship->ascension_lv());
        brief.set_ship_blessing_lv_id(ship->ship_blessing_lv_id());
    }
}

GATHERED(Handlers& handlers) {
    handlers.Add(LoadRaidInfo);
    handlers.onCard.Add(ShowDefenceOnCard);
}

}  // namespace
}  // namespace sandbox
