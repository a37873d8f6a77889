/*
 * Works out which ships a bulk rank-up consumes and divides them among the targets, without
 * sending anything. FindEatableShips filters the bag, adds crests as ships and sorts the result by
 * priority. PlanRankUps walks that order once, so an entry serves at most one target. Targets are
 * at their level limit and ordinary food is not, so no ship can be both.
 */
#include "ui/hangar/upgrade/rank_up_plan.h"

#include "config/ship_info_raw.h"
#include "items/item_kinds.h"
#include "protocol/item/item_types.pb.h"
#include "services/service_manager.h"
#include "ui/hangar/upgrade/rank_up_proxy.h"
#include "ui/hangar/upgrade/upgrade_stock.h"

namespace {

// Ships with the lowest result are consumed first.
std::tuple<int, int, int> PrioritiesOf(const ShipItemData& ship, const RankUpFilterOptions& options) {
    // Tuples compare from left to right: {1, 0, 30} is consumed before {1, 2, 5}, because colour
    // outweighs level. A -1 marks an unlisted rarity or colour. Crests are ordered by rarity
    // alone.
    if (ship.IsWorkShip) return {PriorityIn(options.RaritySortList, RankUpFilterRarityType::WorkShip), 0, 0};
    const ship_info_raw& kind = *ship.ShipInfoRaw();
    return {PriorityIn(options.RaritySortList, static_cast<RankUpFilterRarityType>(kind.rarity)),
            PriorityIn(options.ColorSortList, static_cast<RankUpFilterColorType>(kind.color_type)),
            ship.LevelRankAttribute().Level()};
}

// Returns the reasons that do not protect a ship from being used. Rare and Levels are among them, because the player is
// asked before such ships are used, and Ranks, because a rank-up consumes ships of the same rank.
std::set<ReasonToKeep> ReasonsToIgnore(const RankUpFilterOptions& options) {
    using enum ReasonToKeep;
    std::set ignored{Ranks, Levels, Rare};
    if (options.IsDisableCheckCrew) ignored.insert(CrewsAboard);
    if (options.IsDisableCheckSkill) ignored.insert(Skills);
    if (options.IsDisableCheckTag) ignored.insert(Favourite);
    if (options.IsDisableCheckAscend) ignored.insert(Ascended);
    if (options.IsDisableCheckFusion) ignored.insert(NeededForFusion);
    return ignored;
}

bool IsEatable(const ShipItemData& ship, const RankUpFilterOptions& options, const ShipIds& inTeams) {
    const auto [rarity, colour, level] = PrioritiesOf(ship, options);
    // A single reason outside the ignored set spares the ship, while a ship with no reasons
    // passes. std::ranges::includes needs both ranges in sorted order.
    return rarity >= 0 && colour >= 0 && !ship.LevelRankAttribute().IsLevelMax &&
           !ship.LevelRankAttribute().IsRankMax &&
           std::ranges::includes(ReasonsToIgnore(options), ReasonsToKeep(ship, inTeams));
}

int RankOfFood(const ShipItemData& food) { return food.IsWorkShip ? food.ItemBaseData()->p1 : food.Star(); }

}  // namespace

ShipItemList FindCanRankUpShips() {
    ShipItemList ships = Service<ShipBagService>().GetAllShip();
    std::erase_if(ships, [](const auto& ship) { return !IsReadyToRankUp(*ship); });
    return ships;
}

ShipItemList FindEatableShips(const RankUpFilterOptions& options, const ShipIds& inTeams) {
    ShipItemList eatable;
    // A stack of 4 becomes four entries that share one ship object. Crests skip IsEatable, so
    // their rarity is checked here.
    if (PriorityIn(options.RaritySortList, RankUpFilterRarityType::WorkShip) >= 0)
        for (const auto& stack : Service<UniversalBagService>().Data().GetItems(protocol::ITEM_TYPE_ShipRankup))
            eatable.insert(eatable.end(), stack->Amount, ShipItemData::CreateWorkShip(stack->ItemBaseData()));
    for (const auto& ship : Service<ShipBagService>().GetAllShip())
        if (IsEatable(*ship, options, inTeams)) eatable.push_back(ship);
    // The stable sort leaves ships with equal priorities in the order in which they were gathered.
    std::ranges::stable_sort(eatable, {}, [&](const auto& ship) { return PrioritiesOf(*ship, options); });
    return eatable;
}

std::vector<PlannedRankUp> PlanRankUps(int rank, const ShipItemList& targets, const ShipItemList& eatable) {
    std::vector<PlannedRankUp> plan;
    int spare = CountSpareShips();
    // The position carries over between targets. At rank 2 with five usable entries and three
    // targets, two targets get two each, and the fifth entry stays unused.
    auto next = eatable.begin();
    for (const auto& target : targets) {
        if (target->Star() != rank) continue;
        CommonItemList food;
        for (; next != eatable.end() && std::ssize(food) < rank; ++next) {
            if (RankOfFood(**next) != rank) continue;
            // Crests do not draw on the spare ships. With one spare left, the next ship is taken
            // and later ships are passed over, but crests after them can still complete the food.
            if ((*next)->IsWorkShip) food.push_back(std::make_shared<UniversalItemData>((*next)->ItemBaseData(), 1));
            else if (spare-- > 0) food.push_back(*next);
        }
        // Too little food means that the entries are exhausted, so later targets of this rank
        // could not be filled either.
        if (std::ssize(food) < rank) break;
        plan.push_back({target, std::move(food)});
    }
    return plan;
}
