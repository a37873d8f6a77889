/*
 * Turns the attributes of a ship into power values and stores them in its ShipPower.
 * CollectShipAttr first fills the sources inherited from ShipPowerSources; CalcShipAttrPower or
 * CalcNpcShipAttrPower then adds them up and writes the results. The free functions run the
 * player's calculation on one shared calculator, clear the request for an update and report
 * whether the result waits to be saved.
 */
#include "services/hangar/ship_power_calculator.h"

#include <algorithm>

#include "config/attribute_raw.h"
#include "config/raid_rank_info_raw.h"
#include "config/ship_info_raw.h"
#include "services/crews/crew_service.h"
#include "services/great_hall/hall_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {

// kPlayersCups stands for the player's own raid rank, which is null as long as there is no player
// card.
const raid_rank_info_raw* RaidRankFor(int cupNum) {
    if (cupNum != ShipPowerCalculator::kPlayersCups) return raid_rank_info_raw::GetDataByCupScore(cupNum);
    const auto& card = Service<UserService>().PlayerCardInfo();
    return card ? card->RaidRankInfoRaw : nullptr;
}

}  // namespace

bool UpdatePowerImmediately(ShipItemData& ship) {
    ShipPowerCalculator::GetTempShipPowerCalculator().CalcShipAttrPower(ship);
    ShipPower& powers = ship.NeedPowers();
    powers.IsNeedUpdatePower = false;
    // The flag stays set here. TrySavePowers clears it when it gathers the changes of all ships.
    if (powers.IsWaitSavePowerToLocalCache) Service<UserService>().TryUpdatePvpTeamPower(ship.Id());
    return powers.IsWaitSavePowerToLocalCache;
}

// False can mean that no update was due or that the new power needs no saving.
bool TryUpdateShipPower(ShipItemData& ship) {
    return ship.Powers() && ship.Powers()->IsNeedUpdatePower && UpdatePowerImmediately(ship);
}

void UpdatePowerImmediatelyAndSaveToLocalCache(ShipItemData& ship) {
    if (UpdatePowerImmediately(ship)) Service<ShipBagService>().SavePowersToLocalCache();
}

ShipPowerCalculator& ShipPowerCalculator::GetTempShipPowerCalculator() {
    static ShipPowerCalculator shared;
    return shared;
}

// Assigns a fresh state to the shared object, so references to it stay valid.
void ShipPowerCalculator::ClearTempShipPowerCalculator() { GetTempShipPowerCalculator() = {}; }

void ShipPowerCalculator::CalcShipAttrPower(ShipItemData& ship) {
    CollectShipAttr(ship, kPlayersCups, true);
    // One factor scales the parts and the total alike.
    const float k = GrowthFactor();
    ShipPower& powers = ship.NeedPowers();
    powers.SetShipBasicPower(BasicPower(ship) * k);
    powers.SetShipCrewPower(ShipCrewAttrPower.GetTotalPowerValue() * k);
    powers.SetShipGreatHallPower(ShipHallAttrPower.GetTotalPowerValue() * k);
    powers.SetShipRaidPower(ShipRaidAttrPower.GetTotalPowerValue() * k);
    powers.SetShipMasteryPower(ShipMasteryPower.GetTotalPowerValue() * k);
    powers.SetTotalPower(TotalPower(ship) * k);
}

// Applies no growth factor, and the total is just the basic and raid parts. The crew, Great Hall
// and mastery powers in the ship are not written.
void ShipPowerCalculator::CalcNpcShipAttrPower(ShipItemData& ship, int cupNum) {
    CollectShipAttr(ship, cupNum, false);
    const float basic = BasicPower(ship);
    const float raid = ShipRaidAttrPower.GetTotalPowerValue();
    ShipPower& powers = ship.NeedPowers();
    powers.SetShipBasicPower(basic);
    powers.SetShipRaidPower(raid);
    powers.SetTotalPower(basic + raid);
}

void ShipPowerCalculator::CollectShipAttr(const ShipItemData& ship, int cupNum, bool isPlayerShip) {
    // Crews and hall are filled only for a player's ship, so without clearing, a reused calculator
    // would keep the values of the ship before.
    ShipCrewAttrPower.Clear();
    ShipHallAttrPower.Clear();
    mCrewSetAttrValues.fill(0);
    // Must come before InitHallAttr, which takes percentages of the basic values.
    InitShipBasicAttr(ship);
    if (isPlayerShip) {
        InitShipCrewAttr(ship);
        InitHallAttr(ship);
    }
    InitRaidAttr(ship, RaidRankFor(cupNum));
    InitMasteryAttr(ship);
}

void ShipPowerCalculator::InitShipCrewAttr(const ShipItemData& ship) {
    // Crews attached to the ship take precedence over those that CrewService has for its id.
    ShipPowerSources::InitShipCrewAttr(ship,
                                       ship.Crews() ? ship.Crews() : Service<CrewService>().GetShipCrews(ship.Id()));
}

void ShipPowerCalculator::InitHallAttr(const ShipItemData& ship) {
    const HallService& hall = Service<HallService>();
    Fill(ShipHallAttrPower, ship, [&](EnumShipInfoAttr attr) {
        const int color = ship.ShipInfoRaw()->color_type, index = static_cast<int>(attr);
        // With a basic value of 200, a fixed bonus of 10 and a percentage of 0.05, the hall adds
        // 10 + 200 * 0.05 = 20.
        return hall.GetPlayerShipAttrFixedModifier(color, index) +
               Basic(attr) * hall.GetPlayerShipAttrPercentModifier(color, index);
    });
}
