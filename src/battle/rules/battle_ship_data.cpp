/*
 * Builds the attributes of a ship in battle in layers. The base values from the item are combined
 * with crew, hall, mastery and raid rank bonuses, and NPC data may then override the result. Auras
 * are added on top, and the gains of team auras are recorded so that they can be subtracted later.
 * Rebuilding the attributes discards all aura gains, so the auras must be applied again
 * afterwards.
 */
#include "battle/rules/battle_ship_data.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "config/battle_npc_raw.h"
#include "config/change_attributes_raw.h"
#include "config/fleet_pvp_aura_raw.h"
#include "config/raid_rank_info_raw.h"
#include "config/skill_aura_raw.h"
#include "services/crews/crew_service.h"
#include "services/great_hall/hall_service.h"
#include "services/service_manager.h"

namespace {

constexpr int kFlagshipAura = 0, kTeamAura = 1;

// Returns the ship's own crew list, otherwise the one from CrewService, or null in tests without a CrewService.
const CrewList* CrewsInBattle(const ShipItemData& ship) {
    // A ship with id 0 is never looked up in the service, so the result may be null.
    if (ship.Crews() || ship.Id() == 0) return ship.Crews();
    const auto* crews = ServiceManager::Instance().GetService<CrewService>();
    return crews ? crews->GetShipCrews(ship.Id()) : nullptr;
}

const HallAttrModifiers* HallInBattle(int cupNum) {
    // A score of 0 counts as given; only a negative one selects the local player's hall.
    if (cupNum >= 0) return &HallAttrModifiers::sTempHallShipAttrModifiers();
    const auto* hall = ServiceManager::Instance().GetService<HallService>();
    return hall ? &hall->HallAttrModifiers() : nullptr;
}

}  // namespace

EnemyClass CampaignEnemyShipInfo::ClassType() const {
    return NpcData ? EnemyClass(NpcData->enemy_type) : EnemyClass::Normal;
}

int CampaignEnemyShipInfo::FormationSlotIndex() const {
    // An explicit index wins even if it is 0; without an index and NPC data the slot is 0.
    return FormationIndex.value_or(NpcData ? NpcData->formation_slot : 0);
}

float CampaignEnemyShipInfo::NpcShipScale() const { return NpcData ? NpcData->ship_scale : 1; }

BattleShipData::BattleShipData(const ship_info_raw& row) { mAttribute.SetData(row); }

BattleShipData::BattleShipData(std::shared_ptr<ShipItemData> item, Auras auraList, bool isPlayerShip, int cupNum)
    : BattleShipData(Need(item->ShipInfoRaw(), "kind of a ship in battle")) {
    mShipItemData = item;
    mAuraList = std::move(auraList);
    // The item and the crews must be set before InitializeShipBattleAttr, which reads both.
    if (const CrewList* crews = CrewsInBattle(*item)) Crews = *crews;
    InitializeShipBattleAttr(isPlayerShip, cupNum);
    SkillDataList = item->Skills();
    ShipCardId = item->Id();
    ShipLevel = item->LevelRankAttribute().Level();
    ShipRank = item->LevelRankAttribute().Rank();
    IsShipLevelMax = item->LevelRankAttribute().IsLevelMax;
    IsShipRankMax = item->LevelRankAttribute().IsRankMax;
    AscensionLevel = item->AscensionLevel();
}

void BattleShipData::ReInitializeShipBattleAttr(Auras auraList, bool isPlayerShip, int cupNum) {
    mAttribute.SetData(ShipRawData());
    mAuraList = std::move(auraList);
    // The rebuilt attributes no longer contain these gains. If the records stayed, ResetAuraEffect
    // would subtract bonuses that the ship doesn't have.
    mTeamAuraGains.clear();
    if (mShipItemData) InitializeShipBattleAttr(isPlayerShip, cupNum);
}

void BattleShipData::InitializeShipBattleAttr(bool isPlayerShip, int cupNum) {
    std::array<float, Attributes::EnumShipInfoAttrBaseCount> fixedCrew{}, percentCrew{};
    if (!Crews.empty()) {
        CrewItemData::CollectAttrModifiers(fixedCrew, percentCrew, Crews);
        CollectSetAttrModifiers(fixedCrew, percentCrew, CrewItemData::GetSetInfos(Crews));
    }
    const ShipMasteryInfoData* mastery = mShipItemData->MasteryInfoData();
    // Hall and raid rank bonuses are for player ships only, while crews and mastery count for both
    // sides.
    const HallAttrModifiers* hall = isPlayerShip ? HallInBattle(cupNum) : nullptr;
    const int color = ShipRawData().color_type;
    const raid_rank_info_raw* rank = nullptr;
    if (isPlayerShip)
        rank = cupNum >= 0 ? raid_rank_info_raw::GetDataByCupScore(cupNum) : Battle().Info().PlayerRaidRank;
    for (const Attr attr : Attributes::GetEnumShipInfoAttrMapper()) {
        const float hallFixed = hall ? hall->GetShipAttrFixedModifier(color, static_cast<int>(attr)) : 0;
        const float hallPercent = hall ? hall->GetShipAttrPercentModifier(color, static_cast<int>(attr)) : 0;
        const float fixed = hallFixed + (mastery ? mastery->GetAttrFixedBonus(attr) : 0);
        const float percent = hallPercent + (rank ? rank->GetAttrPercentBonus(attr) : 0) +
                              (mastery ? mastery->GetAttrPercentBonus(attr) : 0);
        const auto index = static_cast<size_t>(attr);
        // Percentages are added up, not multiplied, and don't scale the fixed bonuses. With base
        // 1000, fixed bonuses 50 and 30, and percentages 0.1 and 0.2, the result is 80 + 1000 *
        // 1.3 = 1380. The base comes from the item, so running this again doesn't compound the
        // bonuses.
        SetShipBasicAttribute(
            attr, fixed + fixedCrew[index] + GetShipBaseAttribute(attr) * (1 + percent + percentCrew[index]));
    }
}

float BattleShipData::GetShipBaseAttribute(Attr attr) const {
    // Without an item there is no separate base, so the current value, including earlier raises,
    // takes its place.
    return mShipItemData ? mShipItemData->GetShipBaseAttribute(attr) : GetShipBasicAttribute(attr);
}

void BattleShipData::SetShipBasicAttribute(Attr attr, float value) {
    if (IsAttribute(attr)) mAttribute.SetShipBasicAttribute(attr, value);
}

std::string BattleShipData::LocShipName() const { return ShipRawData().LocalizationName(); }

ShipSkillData* BattleShipData::GetSkillData(int index) const {
    return index >= 0 && index < std::ssize(SkillDataList) ? SkillDataList[index].get() : nullptr;
}

void BattleShipData::SetPveEnemyShipInfo(const CampaignEnemyShipInfo& info) {
    // Compared before the info is overwritten. Setting the same NPC again only updates the info;
    // otherwise a factor of 1.5 would turn 1000 into 1500 and then 2250.
    const bool isKnown = IsPveEnemy() && mPveEnemyShipInfo->NpcData == info.NpcData;
    mPveEnemyShipInfo = info;
    const battle_npc_raw* npc = info.NpcData;
    if (isKnown || !npc) return;
    // A fixed value beats the factor. If neither exceeds kTiny, the attribute stays as it is.
    const auto adjust = [&](Attr attr, float fixed, float factor = 0) {
        if (fixed > kTiny) SetShipBasicAttribute(attr, fixed);
        else if (factor > kTiny) SetShipBasicAttribute(attr, GetShipBasicAttribute(attr) * factor);
    };
    adjust(Attr::HP, npc->npc_fixed_hp, npc->npc_factor_hp);
    adjust(Attr::ATTACK, npc->npc_fixed_attack, npc->npc_factor_attack);
    adjust(Attr::DEFENSE, npc->npc_fixed_defense, npc->npc_factor_defense);
    adjust(Attr::SPEED, npc->npc_fixed_speed, npc->npc_factor_speed);
    adjust(Attr::CRIT, npc->npc_fixed_crit_rate);
    adjust(Attr::CRIT_DMG, npc->npc_fixed_crit_damage);
    adjust(Attr::ACC_DEBUFF, npc->npc_fixed_debuff_acc);
    adjust(Attr::EVA_DEBUFF, npc->npc_fixed_debuff_eva);
}

int BattleShipData::SummonGroup() const {
    return IsPveEnemy() && mPveEnemyShipInfo->NpcData ? std::max(0, mPveEnemyShipInfo->NpcData->summmon_group) : 0;
}

void BattleShipData::CalAuraAttribute(float addition, float decay, const std::vector<ship_info_raw*>& shipList) {
    if (mAuraList.empty()) return;
    for (const Attr attr : Attributes::GetEnumShipInfoAttrMapper()) {
        // Both are read before any aura is added, and the sum is applied after the loop, so the
        // auras don't build on each other's gains for this attribute.
        const float base = GetShipBaseAttribute(attr), current = GetShipBasicAttribute(attr);
        const skill_aura_raw* last = nullptr;
        float sum = 0;
        for (const skill_aura_raw* aura : mAuraList) {
            // Counts a repeated team aura once, but compares only with the aura counted last.
            // Equal ids must therefore be neighbours in the list.
            if (aura->aura_type == kTeamAura && last && last->id == aura->id) continue;
            float gain = aura->GetAdditionalAttr(attr, &ShipRawData(), base, current, &shipList);
            // A gain of 100 with addition 0.2 and decay 0.5 becomes 0.5 * 1.2 * 100 = 60.
            if (aura->aura_type == kFlagshipAura && aura->super_aura_type == 0)
                gain = (1 - decay) * ((1 + addition) * gain);
            // Gains of other aura types aren't recorded, so ResetAuraEffect can't remove them.
            if (aura->aura_type == kTeamAura && gain != 0) mTeamAuraGains.push_back({aura->id, attr, gain});
            sum += gain;
            last = aura;
        }
        // Adds to the current value, so a second call without a rebuild would count the auras
        // twice.
        Raise(attr, sum);
    }
}

void BattleShipData::CalFleetAuraAttribute(const std::vector<fleet_pvp_aura_raw*>& auraList, bool isPlayerGroup) {
    for (const fleet_pvp_aura_raw* aura : auraList) {
        if (!FleetAuraCanAdd(*aura, isPlayerGroup)) continue;
        for (const auto* change : RowsOf<change_attributes_raw>(aura->change_attributes)) {
            const Attr attr = change->ShipAttrType();
            // A percentage refers to the base: 0.1 of a base of 1000 adds 100, even if other
            // bonuses have already raised the attribute of a ship with an item.
            Raise(attr, change->IsPercentValue() ? GetShipBaseAttribute(attr) * change->value : change->value);
        }
    }
}

bool BattleShipData::FleetAuraCanAdd(const fleet_pvp_aura_raw& aura, bool isPlayerGroup) const {
    if (aura.active_team_side == (isPlayerGroup ? 1 : 2)) return false;
    // The entry -1 matches every value, but an empty list matches none. The ship must pass all
    // five lists.
    const auto names = [](const std::vector<int32_t>& list, int value) {
        return std::ranges::count(list, -1) || std::ranges::count(list, value);
    };
    const ship_info_raw& ship = ShipRawData();
    return names(aura.nation, ship.nation) && names(aura.ship_type, ship.ship_type) &&
           names(aura.rarity, ship.rarity) && names(aura.color, ship.color_type) && names(aura.tag, ship.tag);
}

void BattleShipData::AddAuraEffectOnBattleStarted(const Auras& auraList) {
    // Skips auras with a recorded gain. AddAuraEffect records gains too, so an id that is repeated
    // in the list is skipped once it has one.
    for (const skill_aura_raw* aura : auraList)
        if (!std::ranges::count(mTeamAuraGains, aura->id, &AuraGain::auraId)) AddAuraEffect(*aura);
}

void BattleShipData::AddAuraEffect(const skill_aura_raw& aura) {
    for (const auto* change : RowsOf<change_attributes_raw>(aura.arua_effect)) {
        const Attr attr = change->ShipAttrType();
        const float current = GetShipBasicAttribute(attr);
        // The current value serves as the base too, so a row builds on what earlier rows have
        // added to the same attribute.
        const float gain = aura.GetAdditionalAttr(attr, &ShipRawData(), current, current, nullptr);
        mTeamAuraGains.push_back({aura.id, attr, gain});
        Raise(attr, gain);
    }
}

void BattleShipData::ResetAuraEffect(int auraId) {
    const auto isOfAura = [=](const AuraGain& gain) { return gain.auraId == auraId; };
    // Subtracts the recorded amounts instead of calculating them again, as the attributes may have
    // changed since. The records are erased only afterwards, so a second call changes nothing.
    for (const AuraGain& gain : Where(mTeamAuraGains, isOfAura)) ResetBattleAttr(gain);
    std::erase_if(mTeamAuraGains, isOfAura);
}
