/*
 * Gathers the grounds on which an automatic selection must leave a ship alone. ReasonsToKeep
 * combines the bag, the training service, the helpers of ship_use_questions.h and the ship's own
 * data into a set, which stays empty if no check applies. CountSpareShips looks only at the size
 * of the bag.
 */
#include "ui/hangar/upgrade/spare_ships.h"

#include <algorithm>

#include "config/ship_info_raw.h"
#include "items/ship_item_data.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_training_service.h"
#include "services/service_manager.h"
#include "ui/hangar/upgrade/ship_use_questions.h"

std::set<ReasonToKeep> ReasonsToKeep(const ShipItemData& ship, const ShipIds& inTeams) {
    using enum ReasonToKeep;
    const uint64_t id = ship.Id();
    // The reference needs a config row, so the ship must have one.
    const ship_info_raw& kind = *ship.ShipInfoRaw();
    const bool hasRaisedSkills =
        std::ranges::any_of(ship.Skills(), [](const auto& skill) { return skill->Level() > 1; });
    // Several reasons can hold at once. A ship whose kind starts at rank 3 gets Ranks from star 4.
    const std::pair<ReasonToKeep, bool> reasons[] = {
        {Locked, IsShipLocked(id)},
        {Favourite, Service<ShipBagService>().IsShipTagged(static_cast<uint32_t>(id))},
        {InTeam, inTeams.contains(id) || IsInPvpFormation(id) || DefendsInSiege(id)},
        {InTraining, Service<ShipTrainingService>().IsTrainingShip(id)},
        {NeededForFusion, IsFusionNeedShip(ship)},
        {Rare, kind.IsHighRarity()},
        {CrewsAboard, GetCrewsNum(ship) > 0},
        {Levels, ship.LevelRankAttribute().Level() > 1},
        {Ranks, ship.Star() > kind.rank},
        {Skills, hasRaisedSkills},
        {Masteries, ship.MasteryInfoData() && !ship.MasteryInfoData()->UnlockedMasterys().empty()},
        {Ascended, ship.AscensionLevel() > 0},
        {Blessed, ship.BlessingLvId() > 0},
    };
    std::set<ReasonToKeep> found;
    for (const auto& [reason, holds] : reasons)
        if (holds) found.insert(reason);
    return found;
}

int CountSpareShips() {
    constexpr int kFullTeam = 5;
    // Seven ships give 2; three give 0, not -2.
    return std::max(0, Service<ShipBagService>().GetShipNum() - kFullTeam);
}
