/*
 * Builds ships from server messages, table rows or other ships, and keeps their development,
 * skills, appearance and power. The constructors for ships with a level pass through Init, which
 * stores the development and then creates mAttribute from level and rank. Skills are added after
 * that, because each one receives the ascension level at creation. Later changes of level or rank
 * replace mAttribute as a whole. Upgrades and skill updates end with UpdatePowerLater, after all
 * fields are set. Nature scrolls and robot factors come from mShipInfo, which is set only for
 * ships built from a server message.
 */
#include "items/ship_item_data.h"

#include "base/log.h"
#include "config/battle_npc_raw.h"
#include "config/ship_ascend_stat_raw.h"
#include "config/ship_blessing_level_raw.h"
#include "config/ship_info_raw.h"
#include "config/ship_levelup_raw.h"
#include "config/ship_levelup_stat_raw.h"
#include "config/ship_rank_info_raw.h"
#include "config/system_config.h"
#include "framework/assets/asset_paths.h"
#include "protocol/battle/battle_team.pb.h"
#include "protocol/ship/ship.pb.h"

#include <algorithm>

namespace {

// Throws if `level` is null, because the server may send a level that the table doesn't contain.
int TotalExpOf(ship_levelup_raw* level) { return Need(level, "row of a ship's level").GetTotalExp(); }

ShipDevelopment DevelopmentOf(const protocol::ShipInfo& ship) {
    return {.level = static_cast<int>(ship.lv()),
            .rank = static_cast<int>(ship.rank()),
            .ascensionLevel = static_cast<int>(ship.ascension_lv()),
            .blessingLvId = static_cast<int>(ship.ship_blessing_lv_id()),
            .exp = static_cast<int>(ship.exp())};
}

item_raw* ItemOf(ship_info_raw* ship) { return ship ? item_raw::GetShipItem(ship->id) : nullptr; }

// A rank of 0 means that none was given, so the ship starts with the rank of its type.
int RankOr(int rank, const ship_info_raw* ship) { return rank == 0 && ship ? ship->rank : rank; }

// Factor by which the server changes this attribute of a ship that defends for another player, or 0.
float RobotFactor(const protocol::ShipInfo& ship, EnumShipInfoAttr attrType) {
    switch (attrType) {
        case EnumShipInfoAttr::HP: return ship.hp_factor();
        case EnumShipInfoAttr::ATTACK: return ship.atk_factor();
        case EnumShipInfoAttr::DEFENSE: return ship.def_factor();
        case EnumShipInfoAttr::SPEED: return ship.spd_factor();
        default: return 0;
    }
}

}  // namespace

// The base class reads shipInfo before the pointer is moved into mShipInfo, as bases are
// initialized before members. From there on, only mShipInfo may be used.
ShipItemData::ShipItemData(std::shared_ptr<protocol::ShipInfo> shipInfo, bool isNpcShip)
    : CommonItemData(shipInfo->id(), item_raw::GetShipItem(static_cast<int>(shipInfo->cfg_id())), 1),
      IsNpcShip(isNpcShip),
      mShipInfo(std::move(shipInfo)) {
    Init(DevelopmentOf(*mShipInfo), ship_info_raw::GetData(static_cast<int>(mShipInfo->cfg_id())));
    std::vector<protocol::ShipSkillInfo> skills(mShipInfo->skill().begin(), mShipInfo->skill().end());
    // SetSkillLevel appends skills that are not in the list yet, so sorting by idx gives mSkills
    // the order of the type's skill list.
    std::stable_sort(skills.begin(), skills.end(), [](const auto& a, const auto& b) { return a.idx() < b.idx(); });
    for (const auto& skill : skills) SetSkillLevel(skill.idx(), static_cast<int>(skill.lv()));
    if (mShipInfo->nature_scrolls_size() > 0) UpdateShipMasteryInfo(*mShipInfo);
    mCustomizationData = std::make_unique<ShipCustomizationData>(static_cast<int>(mShipInfo->skin_cfg_id()));
    mCustomizationData->UpdateFlagIds({mShipInfo->flags().begin(), mShipInfo->flags().end()});
}

ShipItemData::ShipItemData(uint64_t id, const ShipDevelopment& development, ship_info_raw* shipInfoRaw,
                           item_raw* itemRaw, bool skillLvMax, bool isNpcShip)
    : CommonItemData(id, itemRaw, 1), IsNpcShip(isNpcShip) {
    ShipDevelopment ship = development;
    ship.rank = RankOr(ship.rank, shipInfoRaw);
    Init(ship, shipInfoRaw);
    AddAllSkills(skillLvMax);
}

// The last argument marks the ship as an NPC before Init runs, so SetLevel passes the level limit
// for NPCs. All skills start at level 1.
ShipItemData::ShipItemData(battle_npc_raw& npcRaw, item_raw* itemRaw)
    : ShipItemData(0, {.level = npcRaw.ship_lv, .rank = npcRaw.ship_rank, .ascensionLevel = npcRaw.ship_ascend},
                   ship_info_raw::GetData(npcRaw.ship), itemRaw, false, true) {}

// relate_id of the item is the id of the ship type. The item must not be null, because it is read
// here.
ShipItemData::ShipItemData(item_raw* itemRaw, bool skillLvMax)
    : ShipItemData(0, {}, ship_info_raw::GetData(itemRaw->relate_id), itemRaw, skillLvMax, false) {}

ShipItemData::ShipItemData(ship_info_raw* shipInfoRaw, bool maxLevelAndRank)
    : ShipItemData(0,
                   maxLevelAndRank ? ShipDevelopment{.level = ship_levelup_stat_raw::MaximumLevel,
                                                     .rank = SystemConfig::MaximumRankLevel,
                                                     .ascensionLevel = SystemConfig::MaximumRankLevel}
                                   : ShipDevelopment{},
                   shipInfoRaw, ItemOf(shipInfoRaw), maxLevelAndRank, false) {}

// Checks the type before the constructor looks it up. The message is copied, so
// UpdateNatureScrolls later changes only the ship's own copy.
std::shared_ptr<ShipItemData> ShipItemData::FromServer(const protocol::ShipInfo& ship, bool isNpcShip) {
    if (ship.cfg_id() == 0) return nullptr;
    if (ship_info_raw::GetData(static_cast<int>(ship.cfg_id())))
        return std::make_shared<ShipItemData>(std::make_shared<protocol::ShipInfo>(ship), isNpcShip);
    LogWarning("Ship {} is of the unknown kind {}", ship.id(), ship.cfg_id());
    return nullptr;
}

// Skips Init and AddAllSkills, so such a ship gets no level from a table and no skills from a ship
// type.
std::shared_ptr<ShipItemData> ShipItemData::CreateWorkShip(item_raw* itemRaw) {
    std::shared_ptr<ShipItemData> ship(new ShipItemData(0, itemRaw));
    ship->IsWorkShip = true;
    return ship;
}

std::shared_ptr<ShipItemData> ShipItemData::Clone(const Overrides& overrides) const {
    std::shared_ptr<ShipItemData> copy(new ShipItemData(Id(), ItemBaseData()));
    // Must precede Init, because SetLevel selects the level limit by IsNpcShip.
    copy->IsNpcShip = IsNpcShip;
    copy->LeftHpPercent = LeftHpPercent;
    // A value that is not overridden is taken from this ship: with only level set, the copy keeps
    // its rank, ascension, blessing and experience.
    copy->Init({.level = overrides.level.value_or(mAttribute.Level()),
                .rank = overrides.rank.value_or(mAttribute.Rank()),
                .ascensionLevel = overrides.ascensionLevel.value_or(mAscensionLevel),
                .blessingLvId = overrides.blessingLvId.value_or(mBlessingLvId),
                .exp = overrides.exp.value_or(mExp)},
               mShipInfoRaw);
    copy->mSkills = mSkills;
    copy->mMasteryInfoData = mMasteryInfoData;
    // Appearance and power get objects of their own, so changing the copy leaves this ship as it
    // is. The server message is not carried over, thus GetNatureScrollCount returns 0 for the
    // copy.
    if (mCustomizationData) copy->mCustomizationData = std::make_unique<ShipCustomizationData>(*mCustomizationData);
    if (mPowers) copy->mPowers = std::make_unique<ShipPower>(*mPowers);
    return copy;
}

void ShipItemData::Init(const ShipDevelopment& development, ship_info_raw* shipInfoRaw) {
    mShipInfoRaw = shipInfoRaw;
    mExp = development.exp;
    mAscensionLevel = development.ascensionLevel;
    mBlessingLvId = development.blessingLvId;
    // Must come last, because SetLevel reads mShipInfoRaw.
    SetLevel(development.level, development.rank);
}

void ShipItemData::AddAllSkills(bool maxLevel) {
    if (!mShipInfoRaw) return;
    // Each entry of skill_uprade is one step up from level 1, so a skill with four entries has the
    // maximum level 5.
    for (skill_info_raw* row : mShipInfoRaw->GetSkills())
        mSkills->push_back(ShipSkillData::CreateShipSkillData(
            row, maxLevel ? static_cast<int>(row->skill_uprade.size()) + 1 : 1, mAscensionLevel));
}

void ShipItemData::SetLevel(int level, int rank) {
    mAttribute = ShipLevelRankAttribute(level, rank, mShipInfoRaw, IsNpcShip ? SystemConfig::BattleNpcShipMaxLevel : 0);
}

// A blessing can't exceed the ascension: at ascension 3 the result is at most 3, and a negative
// value becomes 0.
int ShipItemData::MaxAvailableBlessingLv() const {
    return std::max(0, std::min(SystemConfig::MaxBlessingLevel, mAscensionLevel));
}

// Ships without a row of their type give 0 here and in Rarity, and empty text for name,
// description and icon.
int ShipItemData::ShipCfgId() const { return mShipInfoRaw ? mShipInfoRaw->id : 0; }

std::string ShipItemData::DefaultSkinConfigPath() const {
    if (!mShipInfoRaw || mShipInfoRaw->skin_name.empty()) return "";
    return GlobalDefine::SHIP_CUSTOMIZATION_PREFAB_PATH + mShipInfoRaw->skin_name + ".asset";
}

int ShipItemData::Rarity() const { return mShipInfoRaw ? mShipInfoRaw->rarity : 0; }

std::string ShipItemData::LocalizationName() const { return mShipInfoRaw ? mShipInfoRaw->LocalizationName() : ""; }

std::string ShipItemData::LocalizationDesc() const { return mShipInfoRaw ? mShipInfoRaw->LocalizationDesc() : ""; }

std::string ShipItemData::IconPath() const { return mShipInfoRaw ? mShipInfoRaw->IconPath() : ""; }

// Requires a ship type, since mShipInfoRaw is read without a check. The percentages of ascension
// and blessing are added before multiplying: an attribute of 100 with 10 % and 5 %, and fixed
// additions of 20 and 30, gives 20 + 115 + 30 = 165.
float ShipItemData::GetShipBaseAttribute(EnumShipInfoAttr attrType) const {
    float ascensionPercent = 0, ascensionFixed = 0;
    if (const auto* ascension =
            ship_ascend_stat_raw::GetAscendAttrsAddition(mShipInfoRaw->ascend_type, mAscensionLevel)) {
        ascensionPercent = ascension->GetAttrPercentAddition(attrType);
        ascensionFixed = ascension->GetAttrFixedAddition(attrType);
    }
    // The key joins blessing and level: blessing 3 at level 4 gives 304, but with ascension 2 the
    // level is cut to 2, which gives 302.
    const int blessing = BlessingId() * 100 + std::max(0, std::min(mAscensionLevel, BlessingLv()));
    const float blessingPercent = ship_blessing_level_raw::GetBlessingAttrPercentAddition(attrType, blessing, Rarity());
    const float blessingFixed = ship_blessing_level_raw::GetBlessingAttrFixedAddition(attrType, blessing, Rarity());

    // Keep this order, because another one rounds differently from the server.
    const float value = ascensionFixed +
                        mAttribute.GetShipAttribute(attrType) * (1 + ascensionPercent + blessingPercent) +
                        blessingFixed;
    const float factor = IsPveRobotShip && mShipInfo ? RobotFactor(*mShipInfo, attrType) : 0;
    // RobotFactor returns 0 for attributes without a factor, and multiplying by that would erase
    // the value. A factor of 1.2 turns 500 into 600.
    return factor > 0.1f ? value * factor : value;
}

float ShipItemData::GetSkillsPower() const {
    float power = 0;
    for (const auto& skill : *mSkills) power += skill->GetSkillPower(*this);
    return power;
}

float ShipItemData::GetAuraAndFieldPower(protocol::BattleModeType battleModeType) const {
    float power = 0;
    for (const auto& skill : *mSkills) power += skill->GetAuraAndFieldPower(battleModeType, *this);
    return power;
}

std::vector<std::shared_ptr<ShipAuraSkillData>> ShipItemData::FindShipAuraSkills(int shipIndex) const {
    std::vector<std::shared_ptr<ShipAuraSkillData>> auras;
    // Only the ship at index 0 contributes auras.
    if (shipIndex != 0) return auras;
    // The cast below is not checked at run time. It relies on IsUnlockedAuraSkill being true only
    // for objects of ShipAuraSkillData.
    for (const auto& skill : *mSkills)
        if (skill->IsUnlockedAuraSkill()) auras.push_back(std::static_pointer_cast<ShipAuraSkillData>(skill));
    return auras;
}

// Slots 8 and 9 depend on the ascension level, so OnUpgrade can open them.
bool ShipItemData::IsAccessorySlotUnlock(int slot) const {
    switch (slot) {
        case 7: return Star() >= 4;
        case 8: return mAscensionLevel >= 5;
        case 9: return mAscensionLevel >= 6;
        default: return true;
    }
}

// Creates the power object on first use. TotalPower doesn't create it and returns 0 until then.
ShipPower& ShipItemData::NeedPowers() {
    if (!mPowers) mPowers = std::make_unique<ShipPower>(Id());
    return *mPowers;
}

float ShipItemData::TotalPower() const { return mPowers ? mPowers->TotalPower() : 0; }

void ShipItemData::UpdatePowerFromLocalCache(ShipPower::Record power) {
    // An existing object is updated in place, so references returned by NeedPowers stay valid.
    if (mPowers) mPowers->UpdatePowerFromCache(std::move(power));
    else mPowers = std::make_unique<ShipPower>(std::move(power));
}

// Leaves the ascension level as it is, whereas SetLevelAndRank sets it to the rank.
void ShipItemData::SetRank(int rank) { SetLevel(mAttribute.Level(), rank); }

void ShipItemData::SetLevelAndRank(int level, int rank) {
    SetLevel(level, rank);
    mAscensionLevel = rank;
}

void ShipItemData::AddRank(int rank) {
    if (!mAttribute.IsRankMax)
        mAttribute = ShipLevelRankAttribute(mAttribute.Level(), mAttribute.Rank() + rank, mShipInfoRaw);
}

// Adds experience within the current rank and returns how much was really used. Suppose the
// current level begins at 300 and mExp is 50, so before is 350. Adding 200 gives 550. If the level
// reached begins at 500, mExp becomes 50 and the result is 200. If that level is the maximum, mExp
// becomes 0 and the result is 150.
int ShipItemData::AddExp(int addExp) {
    if (addExp == 0) return 0;
    const int before = mExp + TotalExpOf(mAttribute.ShipCurrentLevelUpRaw);
    const int total = before + addExp;
    ship_levelup_raw& reached =
        Need(ship_levelup_raw::FindMaxLevelDataInRank(mAttribute.Rank(), total), "level for this experience");
    mExp = total - reached.GetTotalExp();
    if (reached.ship_level != mAttribute.Level())
        mAttribute = ShipLevelRankAttribute(reached.ship_level, mAttribute.Rank(), mShipInfoRaw);
    // Must follow the replacement of mAttribute, so that IsLevelMax refers to the level just
    // reached.
    if (mAttribute.IsLevelMax) mExp = 0;
    return reached.GetTotalExp() + mExp - before;
}

// Experience still missing up to the level limit of the current rank. If the limit begins at 1000,
// the current level at 300, and mExp is 50, the result is 650. Throws if a row is missing.
int ShipItemData::GetNeedExpFromMaxLevel() const {
    const int limit = Need(mAttribute.ShipRankInfoRaw, "row of a ship's rank").level_limit;
    return TotalExpOf(ship_levelup_raw::GetData(mAttribute.Rank(), limit)) -
           TotalExpOf(mAttribute.ShipCurrentLevelUpRaw) - mExp;
}

void ShipItemData::OnUpgrade(int level, int rank, int exp, int ascensionLevel) {
    mExp = exp;
    mAscensionLevel = ascensionLevel;
    mAttribute = ShipLevelRankAttribute(level, rank, mShipInfoRaw);
    // Each skill stores its own ascension level, which would otherwise keep the value from its
    // creation.
    for (const auto& skill : *mSkills) skill->AscendLevel = ascensionLevel;
    UpdatePowerLater();
}

void ShipItemData::OnUpgrade(const ShipItemData& upgraded) {
    // The overload called below doesn't set the blessing, so it is copied here, before the power
    // update is requested.
    mBlessingLvId = upgraded.mBlessingLvId;
    OnUpgrade(upgraded.mAttribute.Level(), upgraded.mAttribute.Rank(), upgraded.mExp, upgraded.mAscensionLevel);
}

void ShipItemData::OnUpgrade(int blessingLvId) {
    mBlessingLvId = blessingLvId;
    UpdatePowerLater();
}

void ShipItemData::UpdateSkills(const SkillInfos& skillInfos) {
    for (const auto& info : skillInfos) SetSkillLevel(info.idx(), static_cast<int>(info.lv()));
    UpdatePowerLater();
}

// index: position in the skill list of the ship's type.
void ShipItemData::SetSkillLevel(uint32_t index, int level) {
    // Skills beyond the type's list are ignored, as are all skills of a ship without a type.
    if (!mShipInfoRaw || index >= mShipInfoRaw->GetSkills().size()) return;
    skill_info_raw* row = mShipInfoRaw->GetSkills()[index];
    // Searches by row id and not by index, because mSkills may lack some skills of the type and so
    // have other positions.
    for (const auto& skill : *mSkills)
        if (skill->SkillRawData()->id == row->id) return skill->SetLevel(level);
    mSkills->push_back(ShipSkillData::CreateShipSkillData(row, level, mAscensionLevel));
}

int ShipItemData::GetNatureScrollCount(int index) const {
    if (!mShipInfo || index < 0 || index >= mShipInfo->nature_scrolls_size()) return 0;
    return mShipInfo->nature_scrolls(index).left_cnt();
}

// Replaces the whole list, so scrolls absent from natureScrolls are dropped. Without a server
// message there is nowhere to store them, and GetNatureScrollCount stays 0.
void ShipItemData::UpdateNatureScrolls(const NatureScrollInfos& natureScrolls) {
    if (mShipInfo) *mShipInfo->mutable_nature_scrolls() = natureScrolls;
}
