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

// With a value for each attribute that counts.
template <class ValueOf>
void FillSource(attribute_pow_calc& source, const ShipItemData& ship, ValueOf valueOf) {
    source.Clear();
    if (ship.Id() == 0) return;
    for (int i = 0; i < Attributes::EnumShipInfoAttrBaseCount; ++i)
        if (const float factor = attribute_raw::sAttrPowerFactor[i]; factor > 0.00001f)
            source.SetAttrValue(i, valueOf(EnumShipInfoAttr(i)), factor);
}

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
    if (powers.IsWaitSavePowerToLocalCache) Service<UserService>().TryUpdatePvpTeamPower(ship.Id());
    return powers.IsWaitSavePowerToLocalCache;
}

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

void ShipPowerCalculator::ClearTempShipPowerCalculator() { GetTempShipPowerCalculator() = {}; }

void ShipPowerCalculator::CalcShipAttrPower(ShipItemData& ship) {
    CollectShipAttr(ship, kPlayersCups, true);
    const float basic = ShipBasicAttrPower.GetTotalPowerValue() + ship.GetSkillsPower();
    const float crew = ShipCrewAttrPower.GetTotalPowerValue();
    const float hall = ShipHallAttrPower.GetTotalPowerValue();
    const float raid = ShipRaidAttrPower.GetTotalPowerValue();
    const float mastery = ShipMasteryPower.GetTotalPowerValue();

    // The more the player has added to a ship, the more all of it counts: up to five times.
    const float k = 1 + 4 * std::clamp((crew + hall + raid + mastery) / 30000, 0.0f, 1.0f);
    ShipPower& powers = ship.NeedPowers();
    powers.SetShipBasicPower(basic * k);
    powers.SetShipCrewPower(crew * k);
    powers.SetShipGreatHallPower(hall * k);
    powers.SetShipRaidPower(raid * k);
    powers.SetShipMasteryPower(mastery * k);
    powers.SetTotalPower(basic * k + crew * k + hall * k + raid * k + mastery * k);
}

void ShipPowerCalculator::CalcNpcShipAttrPower(ShipItemData& ship, int cupNum) {
    CollectShipAttr(ship, cupNum, false);
    const float basic = ShipBasicAttrPower.GetTotalPowerValue() + ship.GetSkillsPower();
    const float raid = ShipRaidAttrPower.GetTotalPowerValue();
    ShipPower& powers = ship.NeedPowers();
    powers.SetShipBasicPower(basic);
    powers.SetShipRaidPower(raid);
    powers.SetTotalPower(basic + raid);
}

void ShipPowerCalculator::CollectShipAttr(const ShipItemData& ship, int cupNum, bool isPlayerShip) {
    ShipCrewAttrPower.Clear();
    ShipHallAttrPower.Clear();
    mCrewSetAttrValues.fill(0);
    InitShipBasicAttr(ship);
    if (isPlayerShip) {
        InitShipCrewAttr(ship);
        InitHallAttr(ship);
    }
    InitRaidAttr(ship, RaidRankFor(cupNum));
    InitMasteryAttr(ship);
}

void ShipPowerCalculator::InitShipBasicAttr(const ShipItemData& ship) {
    FillSource(ShipBasicAttrPower, ship, [&](EnumShipInfoAttr attr) {
        const float value = ship.GetShipBaseAttribute(attr);
        return value > 0.0001f ? value : 0;
    });
}

void ShipPowerCalculator::InitShipCrewAttr(const ShipItemData& ship) {
    constexpr int kFixed = 0, kPercent = 1;
    const CrewList* crews = ship.Crews() ? ship.Crews() : Service<CrewService>().GetShipCrews(ship.Id());
    mCrewSetAttrValues.fill(0);
    if (!crews) return ShipCrewAttrPower.Clear();
    const std::vector<CrewSetInfo> sets = CrewItemData::GetSetInfos(*crews);
    FillSource(ShipCrewAttrPower, ship, [&](EnumShipInfoAttr attr) {
        const float setFixed = GetSetAttributeChange(attr, kFixed, sets);
        const float setPercent = GetSetAttributeChange(attr, kPercent, sets);
        const float crewFixed = CrewItemData::GetAttributeChange(attr, kFixed, *crews);
        const float crewPercent = CrewItemData::GetAttributeChange(attr, kPercent, *crews);
        mCrewSetAttrValues[static_cast<int>(attr)] = setFixed + Basic(attr) * setPercent;
        return (setFixed + crewFixed) + Basic(attr) * (setPercent + crewPercent);
    });
}

void ShipPowerCalculator::InitHallAttr(const ShipItemData& ship) {
    const HallService& hall = Service<HallService>();
    FillSource(ShipHallAttrPower, ship, [&](EnumShipInfoAttr attr) {
        const int color = ship.ShipInfoRaw()->color_type, index = static_cast<int>(attr);
        return hall.GetPlayerShipAttrFixedModifier(color, index) +
               Basic(attr) * hall.GetPlayerShipAttrPercentModifier(color, index);
    });
}

void ShipPowerCalculator::InitRaidAttr(const ShipItemData& ship, const raid_rank_info_raw* rankData) {
    if (!rankData) return ShipRaidAttrPower.Clear();
    FillSource(ShipRaidAttrPower, ship,
               [&](EnumShipInfoAttr attr) { return Basic(attr) * rankData->GetAttrPercentBonus(attr); });
}

void ShipPowerCalculator::InitMasteryAttr(const ShipItemData& ship) {
    const ShipMasteryInfoData* mastery = ship.MasteryInfoData();
    if (!mastery) return ShipMasteryPower.Clear();
    const float setBonus = mastery->GetCrewSetAttrPercentBonus();
    FillSource(ShipMasteryPower, ship, [&](EnumShipInfoAttr attr) {
        float fixed = mastery->GetAttrFixedBonus(attr);
        if (setBonus > 0.001f) fixed += setBonus * mCrewSetAttrValues[static_cast<int>(attr)];
        return Basic(attr) * mastery->GetAttrPercentBonus(attr) + fixed;
    });
}
