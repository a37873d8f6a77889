#include "ui/hangar/upgrade/rank_up_plan.h"

#include "config/ship_info_raw.h"
#include "items/item_kinds.h"
#include "protocol/item/item_types.pb.h"
#include "services/hangar/ship_training_service.h"
#include "services/service_manager.h"
#include "ui/hangar/upgrade/rank_up_proxy.h"
#include "ui/hangar/upgrade/ship_use_questions.h"
#include "ui/hangar/upgrade/upgrade_stock.h"

namespace {

// Of the rarity and of the colour.
std::pair<int, int> PrioritiesOf(const ShipItemData& ship, const RankUpFilterOptions& options) {
    if (ship.IsWorkShip) return {PriorityIn(options.RaritySortList, RankUpFilterRarityType::WorkShip), 0};
    const ship_info_raw& kind = *ship.ShipInfoRaw();
    return {PriorityIn(options.RaritySortList, static_cast<RankUpFilterRarityType>(kind.rarity)),
            PriorityIn(options.ColorSortList, static_cast<RankUpFilterColorType>(kind.color_type))};
}

bool IsEatable(const ShipItemData& ship, const RankUpFilterOptions& options) {
    const auto [rarity, colour] = PrioritiesOf(ship, options);
    const auto isRaised = [](const auto& skill) { return skill->Level() >= 2; };
    return !IsShipLocked(ship.Id()) && !IsInLastTeam(ship.Id()) && !ship.LevelRankAttribute().IsLevelMax &&
           !ship.LevelRankAttribute().IsRankMax && ship.BlessingLvId() == 0 &&
           !Service<ShipTrainingService>().IsTrainingShip(ship.Id()) && rarity >= 0 && colour >= 0 &&
           (options.IsDisableCheckCrew || GetCrewsNum(ship) == 0) &&
           (options.IsDisableCheckSkill || std::ranges::none_of(ship.Skills(), isRaised)) &&
           (options.IsDisableCheckTag || !Service<ShipBagService>().IsShipTagged(static_cast<uint32_t>(ship.Id()))) &&
           (options.IsDisableCheckAscend || ship.AscensionLevel() == 0) &&
           (options.IsDisableCheckFusion || !IsFusionNeedShip(ship));
}

int RankOfFood(const ShipItemData& food) { return food.IsWorkShip ? food.ItemBaseData()->p1 : food.Star(); }

}  // namespace

ShipItemList FindCanRankUpShips() {
    ShipItemList ships = Service<ShipBagService>().GetAllShip();
    std::erase_if(ships, [](const auto& ship) { return !IsReadyToRankUp(*ship); });
    return ships;
}

ShipItemList FindEatableShips(const RankUpFilterOptions& options) {
    ShipItemList eatable;
    if (PriorityIn(options.RaritySortList, RankUpFilterRarityType::WorkShip) >= 0)
        for (const auto& stack : Service<UniversalBagService>().Data().GetItems(protocol::ITEM_TYPE_ShipRankup))
            eatable.insert(eatable.end(), stack->Amount, ShipItemData::CreateWorkShip(stack->ItemBaseData()));
    for (const auto& ship : Service<ShipBagService>().GetAllShip())
        if (IsEatable(*ship, options)) eatable.push_back(ship);
    std::ranges::stable_sort(eatable, {}, [&](const auto& ship) { return PrioritiesOf(*ship, options); });
    return eatable;
}

std::vector<PlannedRankUp> PlanRankUps(int rank, const ShipItemList& targets, const ShipItemList& eatable) {
    std::vector<PlannedRankUp> plan;
    int spare = CountSpareShips();
    auto next = eatable.begin();
    for (const auto& target : targets) {
        if (target->Star() != rank) continue;
        CommonItemList food;
        for (; next != eatable.end() && std::ssize(food) < rank; ++next) {
            if (RankOfFood(**next) != rank) continue;
            if ((*next)->IsWorkShip) food.push_back(std::make_shared<UniversalItemData>((*next)->ItemBaseData(), 1));
            else if (spare-- > 0) food.push_back(*next);
        }
        if (std::ssize(food) < rank) break;
        plan.push_back({target, std::move(food)});
    }
    return plan;
}
