/*
 * Keeps a player's crews in two lists: the crew bag, and posts that pair a ship id with a full
 * copy of a crew. NewCrew only builds a crew and uses up a sequence number, and ReceiveCrew then
 * stores it or leaves it in the temporary bag. To move a crew, take it out with TakeFromCrewBag or
 * TakeFromShip, which return a copy, and put that copy in its new place. These functions and their
 * Put counterparts also send the client a notice of the change.
 */
#include "sandbox/books/crews.h"

#include "base/entries.h"
#include "config/crew_generation_raw.h"
#include "config/crews_attr_minor_raw.h"
#include "config/crews_info_raw.h"
#include "config/role_init_raw.h"
#include "config/row_index.h"
#include "items/crew_item_data.h"
#include "items/item_kinds.h"
#include "items/prices.h"
#include "protocol/crew/crew.pb.h"
#include "sandbox/books/deeds.h"
#include "sandbox/books/temporary_bag.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

auto& CrewBagOf(Player& player) { return *player.Assets().mutable_crews()->mutable_crews(); }
auto& PostsOf(Player& player) { return *player.Assets().mutable_crew_ship_infos()->mutable_crew_ships(); }

uint32_t CrewIdOfPost(const protocol::CrewShipInfo& post) { return post.crew().id(); }

// A crew starts with one minor attribute less than its rarity: rarity 1 gives none and rarity 3
// gives two, unless MAX_MINOR_ATTR_COUNT is lower.
int FirstMinorCount(const crews_info_raw& kind) {
    return std::clamp(kind.rarity - 1, 0, CrewItemData::MAX_MINOR_ATTR_COUNT);
}

// Adds a random minor attribute, or strengthens one by adding it again.
void RollMinorAttribute(Dice& dice, protocol::CrewInfo& crew) {
    const crews_info_raw& kind = KindOf(crew);
    const auto& held = crew.minor_attr_cfg_ids();
    // With a first count of 2, a roll that finds 0 or 1 ids adds a new one, a roll that finds 2 or
    // 3 repeats a held one, and from 4 on new ones are added again. With a first count of 0
    // nothing is strengthened.
    const bool strengthens = held.size() >= FirstMinorCount(kind) && held.size() < 2 * FirstMinorCount(kind);
    std::vector<int> ids, weights;
    static RowIndex<crews_attr_minor_raw> byStar(&crews_attr_minor_raw::star);
    for (const crews_attr_minor_raw* row : byStar[kind.star]) {
        if (std::ranges::count(kind.minor_attr_type, row->type) == 0) continue;
        // The type of the main attribute is left out, so the main attribute must be set before the
        // first roll.
        if (std::ranges::count(crew.main_attrs_type(), static_cast<uint32_t>(row->type)) > 0) continue;
        // Keeps only held rows when strengthening, and only rows that are not held otherwise.
        if ((std::ranges::count(held, static_cast<uint32_t>(row->id)) > 0) != strengthens) continue;
        ids.push_back(row->id);
        weights.push_back(row->attr_weight);
    }
    // Both lists are filled in step, so the index drawn from the weights also selects the id.
    crew.add_minor_attr_cfg_ids(ids[dice.Weighted(weights)]);
}

// Returns one of the values at random, by their weights, or 0 if there are none.
int RollProperty(Dice& dice, const std::vector<int>& values, const std::vector<int>& weights) {
    return values.empty() ? 0 : values.at(dice.Weighted(weights));
}

void DropUnknownCrews(Player& player) {
    // HasRoomForCrew calls KindOf for each crew in the bag, so a single crew without a row would
    // make it refuse.
    DropWhereRowIsGone<crews_info_raw>(CrewBagOf(player), &protocol::CrewInfo::cfg_id);
    DropWhereRowIsGone<crews_info_raw>(PostsOf(player), [](const auto& post) { return post.crew().cfg_id(); });
}

// Goes straight into the bag, without the room check, the notice and the deed of ReceiveCrew.
void AddStoredCrew(Player& player, const StoredRow& row) {
    *CrewBagOf(player).Add() = NewCrew(player, RowOrRefuse<crews_info_raw>(row.Number("crew")), row.Number("level"));
}

GATHERED(Handlers& handlers) {
    handlers.onLoad.Add(DropUnknownCrews);
    handlers.AddStoredRows("crews", AddStoredCrew);
}

}  // namespace

const crews_info_raw& KindOf(const protocol::CrewInfo& crew) {
    return RowOrRefuse<crews_info_raw>(crew.cfg_id(), protocol::RcCrewCfgId);
}

Item SellPriceOf(const protocol::CrewInfo& crew) {
    const crews_info_raw& kind = KindOf(crew);
    return kind.IsAccessory() ? Item{kind.sell_price_type, kind.sell_price} : ToItem(*GetSellPriceItemData(kind));
}

// Rolls a crew's properties and returns the row that matches them best, because not every combination has a row.
const crews_info_raw& RollKindOfCrew(Dice& dice, const crew_generation_raw& rule) {
    const int set = RollProperty(dice, rule.set_type, rule.set_weight);
    const int slot = RollProperty(dice, rule.slot, rule.slot_weight);
    const int star = RollProperty(dice, rule.star, rule.star_weight);
    const int rarity = RollProperty(dice, rule.rarity, rule.rarity_weight);
    const int nation = RollProperty(dice, rule.nation, rule.nation_weight);
    const auto& kinds = crews_info_raw::GetDataList();
    // Tuples compare from left to right and false sorts before true, so the set matters most and
    // the nation least. A kind of the right set and slot that is two stars off beats one with the
    // exact star in a wrong slot.
    const auto nearest = std::ranges::min_element(kinds, {}, [&](const crews_info_raw* kind) {
        return std::tuple(kind->set_type != set, kind->slot != slot, std::abs(kind->star - star),
                          std::abs(kind->rarity - rarity), kind->nation != nation);
    });
    return Need(nearest == kinds.end() ? nullptr : *nearest, "kinds of crews");
}

protocol::CrewInfo NewCrew(Player& player, const crews_info_raw& kind, int level) {
    Dice& dice = player.world.Dice();
    auto& bag = *player.Assets().mutable_crews();
    // The counter rises for each crew created, wherever it ends up, so crews in the bag, aboard
    // ships and in the temporary bag do not share ids.
    bag.set_seq(bag.seq() + 1);
    protocol::CrewInfo crew;
    crew.set_id(bag.seq());
    crew.set_cfg_id(kind.id);
    crew.add_main_attrs_type(kind.main_attr_type.at(dice.Between(0, std::ssize(kind.main_attr_type) - 1)));
    for (int i = 0; i < FirstMinorCount(kind); ++i) RollMinorAttribute(dice, crew);
    // Levels rise one by one, because each multiple of PER_MINOR_NEED_LEVEL on the way rolls an
    // attribute. Setting the final level directly would skip those rolls.
    for (int i = 0; i < std::min(level, kind.level_max); ++i) RaiseCrewLevel(dice, crew);
    return crew;
}

// Does not look at level_max, so the caller has to stop there, as NewCrew does.
void RaiseCrewLevel(Dice& dice, protocol::CrewInfo& crew) {
    crew.set_lv(crew.lv() + 1);
    if (crew.lv() % CrewItemData::PER_MINOR_NEED_LEVEL == 0) RollMinorAttribute(dice, crew);
}

// Accessories and other crews have separate limits. Crews aboard ships are in the other list and
// take no room here.
bool HasRoomForCrew(const Player& player, const crews_info_raw& kind) {
    const role_init_raw& sizes = Need(role_init_raw::RoleInitData(), "row of new players");
    const auto count = std::ranges::count_if(player.data.player_assets().crews().crews(), [&](const auto& crew) {
        return KindOf(crew).IsAccessory() == kind.IsAccessory();
    });
    return count < (kind.IsAccessory() ? sizes.accessory_slot_num : sizes.crew_slot_num);
}

void ReceiveCrew(Player& player, const protocol::CrewInfo& crew) {
    if (!HasRoomForCrew(player, KindOf(crew))) return LeaveInTemporaryBag(player, crew);
    PutInCrewBag(player, crew);
    Did(player, GotCrew{crew});
}

// Returns copies, so callers can remove posts while they loop over the result.
std::vector<protocol::CrewInfo> CrewsAboard(const Player& player, uint32_t shipId) {
    std::vector<protocol::CrewInfo> crews;
    for (const auto& post : player.data.player_assets().crew_ship_infos().crew_ships())
        if (post.ship_id() == shipId) crews.push_back(post.crew());
    return crews;
}

// The result is a copy too: a changed crew must be stored again with PutInCrewBag or PutAboard.
protocol::CrewInfo CrewOrRefuse(const Player& player, uint32_t shipId, uint32_t crewId) {
    for (const auto& crew : CrewsAboard(player, shipId))
        if (crew.id() == crewId) return crew;
    if (shipId == 0)
        for (const auto& crew : player.data.player_assets().crews().crews())
            if (crew.id() == crewId) return crew;
    Refuse(protocol::RcCrewNotFound, "crew {} is not there", crewId);
}

void PutInCrewBag(Player& player, const protocol::CrewInfo& crew) {
    PutEntry(CrewBagOf(player), &protocol::CrewInfo::id, crew);
    protocol::UpdateCrewNtfMsg notice;
    *notice.mutable_update_crew() = crew;
    player.Send(notice);
}

void PutAboard(Player& player, uint32_t shipId, const protocol::CrewInfo& crew) {
    protocol::UpdateShipCrewNtfMsg notice;
    notice.mutable_ship_crew()->set_ship_id(shipId);
    *notice.mutable_ship_crew()->mutable_crew() = crew;
    // Posts are matched by crew id, so a crew that has a post on another ship changes ships
    // instead of being aboard twice.
    PutEntry(PostsOf(player), CrewIdOfPost, notice.ship_crew());
    player.Send(notice);
}

protocol::CrewInfo TakeFromCrewBag(Player& player, uint32_t crewId) {
    // An unknown crew is refused before anything is erased, and the copy outlives the erased
    // entry.
    const protocol::CrewInfo crew = CrewOrRefuse(player, 0, crewId);
    CrewBagOf(player).erase(std::ranges::find(CrewBagOf(player), crewId, &protocol::CrewInfo::id));
    protocol::RemoveCrewNtfMsg notice;
    notice.add_crew_ids(crewId);
    player.Send(notice);
    return crew;
}

protocol::CrewInfo TakeFromShip(Player& player, uint32_t shipId, uint32_t crewId) {
    auto& posts = PostsOf(player);
    const auto found = std::ranges::find(posts, crewId, CrewIdOfPost);
    // A crew that is aboard a different ship is refused as well.
    if (found == posts.end() || found->ship_id() != shipId)
        Refuse(protocol::RcCrewNotFound, "crew {} is not aboard ship {}", crewId, shipId);
    // The notice copies the post before the erase makes the iterator invalid, and the returned
    // crew is read from that copy.
    protocol::RemoveShipCrewNtfMsg notice;
    *notice.add_ship_crews() = *found;
    posts.erase(found);
    player.Send(notice);
    return notice.ship_crews(0).crew();
}

void TakeCrewsAshore(Player& player, uint32_t shipId) {
    // TakeFromShip runs first, as an argument, so the crew has left its post before it enters the
    // bag.
    for (const auto& crew : CrewsAboard(player, shipId)) PutInCrewBag(player, TakeFromShip(player, shipId, crew.id()));
}

}  // namespace sandbox
