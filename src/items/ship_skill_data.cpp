/*
 * Combines a skill's configuration row with the player's skill level and the ship's ascension
 * level. The factory picks the class by the type in the row, and the auras and counters look up a
 * second row when they are constructed. Most answers are worked out from the rows on each call, so
 * a change of level or ascension shows at once. Ascension has two separate thresholds: one unlocks
 * the skill, the other swaps its components and description.
 */
#include "items/ship_skill_data.h"

#include "config/l_ship_skills_raw.h"
#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "config/skill_aura_raw.h"
#include "config/skill_count_info_raw.h"
#include "config/skill_kinds.h"
#include "config/system_config.h"
#include "framework/assets/asset_paths.h"
#include "items/ship_item_data.h"
#include "protocol/battle/battle_team.pb.h"

#include <algorithm>

namespace {

std::string SkillText(const std::string& key) { return Loc<l_ship_skills_raw>(key); }

bool Contains(const std::vector<int32_t>& list, int value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

}  // namespace

// A level of 0 becomes 1, so a skill without stored progress counts as being on its first level.
ShipSkillData::ShipSkillData(skill_info_raw* row, int skillLevel, int ascendLevel)
    : AscendLevel(ascendLevel), mSkillRawData(row), mLevel(skillLevel == 0 ? 1 : skillLevel) {}

std::shared_ptr<ShipSkillData> ShipSkillData::CreateShipSkillData(int skillId, int skillLevel, int ascendLevel) {
    return CreateShipSkillData(skill_info_raw::GetData(skillId), skillLevel, ascendLevel);
}

std::shared_ptr<ShipSkillData> ShipSkillData::CreateShipSkillData(skill_info_raw* row, int skillLevel,
                                                                  int ascendLevel) {
    // The overload that takes an id relies on this check for unknown skills. The constructors
    // themselves need a row.
    if (!row) return nullptr;
    switch (BattleSkillType(row->type)) {
        case BattleSkillType::Aura: return std::make_shared<ShipAuraSkillData>(row, skillLevel, ascendLevel);
        case BattleSkillType::Count: return std::make_shared<ShipCountSkillData>(row, skillLevel, ascendLevel);
        default: return std::make_shared<ShipSkillData>(row, skillLevel, ascendLevel);
    }
}

int ShipSkillData::Level() const {
    const auto& upgrades = mSkillRawData->skill_uprade;
    // Each upgrade leads one level up from level 1, so 4 upgrades allow level 5, and a stored 7 is
    // returned as 5. Without upgrades there is no limit.
    return upgrades.empty() ? mLevel : std::min(mLevel, static_cast<int>(upgrades.size()) + 1);
}

bool ShipSkillData::NeedAscensionToUnlock() const {
    // A threshold below 1 means that the skill needs no ascension.
    return mSkillRawData->ascend_lv >= 1 && AscendLevel < mSkillRawData->ascend_lv;
}

bool ShipSkillData::WaitAscendUpgrade() const {
    // True only for skills that change by ascension and haven't yet. With a threshold of 3,
    // ascension level 2 waits and level 3 doesn't; with a threshold of 0, neither this nor
    // HasChangedComponent is true.
    return mSkillRawData->change_component_ascend_lv >= 1 && !HasChangedComponent();
}

bool ShipSkillData::HasChangedComponent() const {
    return mSkillRawData->change_component_ascend_lv >= 1 && AscendLevel >= mSkillRawData->change_component_ascend_lv;
}

const std::vector<int32_t>& ShipSkillData::SkillComponent() const {
    // Returns a reference into the configuration row, and a different one once the ascension level
    // reaches the threshold.
    return HasChangedComponent() ? AscendSkillComponent() : UnAscendSkillComponent();
}

std::string ShipSkillData::SkillName() const { return SkillText(mSkillRawData->name); }

std::string ShipSkillData::SkillDesc() const {
    return HasChangedComponent() ? AscendedSkillDesc() : UnAscendSkillDesc();
}

std::string ShipSkillData::UnAscendSkillDesc() const { return SkillText(mSkillRawData->desc); }

std::string ShipSkillData::AscendedSkillDesc() const { return SkillText(mSkillRawData->ascended_desc); }

std::string ShipSkillData::IconPath() const {
    // An empty path tells the caller that there is no icon; the folder alone would look like a
    // path.
    return mSkillRawData->icon.empty() ? "" : GlobalDefine::UI_SHIP_SKILL_ICON_PATH + mSkillRawData->icon;
}

std::string ShipSkillData::AttackTypeIconPath() const {
    const int type = mSkillRawData->attack_type;
    return type < 1 ? "" : GlobalDefine::SHIP_SKILL_ATTACK_TYPE_ICON_PATH + std::to_string(type);
}

std::string ShipSkillData::DamageTypeIconPath() const {
    const int type = mSkillRawData->damage_type;
    return type < 1 ? "" : GlobalDefine::SHIP_SKILL_DAMAGE_TYPE_ICON_PATH + std::to_string(type);
}

bool ShipSkillData::IsAuraSkill() const { return BattleSkillType(mSkillRawData->type) == BattleSkillType::Aura; }

bool ShipSkillData::HasAllTags(std::span<const int> tags) const {
    const auto& own = mSkillRawData->skill_tags;
    // Tags of 0 or less in the request are ignored. A skill without tags fails even if nothing is
    // requested, while a skill with tags passes an empty request.
    return !own.empty() &&
           std::all_of(tags.begin(), tags.end(), [&](int tag) { return tag <= 0 || Contains(own, tag); });
}

bool ShipSkillData::HasAnyTag(std::span<const int> tags) const {
    const auto& own = mSkillRawData->skill_tags;
    // Here ignored tags can't match, so a request that is empty or has only tags of 0 or less
    // gives false.
    return std::any_of(tags.begin(), tags.end(), [&](int tag) { return tag > 0 && Contains(own, tag); });
}

float ShipSkillData::GetPower(const ShipItemData& ship) const {
    float power = mSkillRawData->basic_power;
    // A basic power of 0 in the row means that the rarity of the ship decides. If the map lacks
    // that rarity, it stays 0.
    if (power == 0) {
        const auto byRarity = SystemConfig::ShipRarity_SkillBasicPower_Map.find(ship.Rarity());
        if (byRarity != SystemConfig::ShipRarity_SkillBasicPower_Map.end())
            power = static_cast<float>(byRarity->second);
    }
    // The level is multiplied as it is, not less 1, so level 1 already adds one step: 100 basic
    // and 10 per level give 130 at level 3.
    return power + mSkillRawData->upgrade_power * static_cast<float>(Level());
}

float ShipSkillData::GetSkillPower(const ShipItemData& ship) const {
    const auto type = BattleSkillType(mSkillRawData->type);
    // Auras give 0 here, because GetAuraAndFieldPower counts them, depending on the battle mode.
    return type == BattleSkillType::ActiveSkill || type == BattleSkillType::PassiveSkill ? GetPower(ship) : 0;
}

float ShipSkillData::GetAuraAndFieldPower(protocol::BattleModeType battleModeType, const ShipItemData& ship) const {
    if (!IsUnlockedAuraSkill()) return 0;
    const skill_aura_raw* aura = skill_aura_raw::GetData(mSkillRawData->aura_id);
    // An empty list of modes means that the aura works in each mode. An aura without a row doesn't
    // count.
    const bool counts = aura && (aura->mode_limit.empty() || Contains(aura->mode_limit, battleModeType));
    return counts ? GetPower(ship) : 0;
}

ShipAuraSkillData::ShipAuraSkillData(skill_info_raw* row, int skillLevel, int ascendLevel)
    : ShipSkillData(row, skillLevel, ascendLevel), mAuraRawData(skill_aura_raw::GetData(row->aura_id)) {}

int ShipAuraSkillData::AuraType() const { return mAuraRawData ? mAuraRawData->aura_type : 0; }

bool ShipAuraSkillData::IsAuraAvailable(int positionIndex, int battleModeType, bool isLimitTimeAction) const {
    return mAuraRawData && mAuraRawData->IsAuraAvailable(positionIndex, battleModeType, isLimitTimeAction);
}

ShipCountSkillData::ShipCountSkillData(skill_info_raw* row, int skillLevel, int ascendLevel)
    : ShipSkillData(row, skillLevel, ascendLevel), mCountRawData(skill_count_info_raw::GetData(row->count_id)) {}

// Without a counter row the maximum is 0, and AlwaysShow is false.
int ShipCountSkillData::MaxCount() const { return mCountRawData ? mCountRawData->max_value : 0; }

bool ShipCountSkillData::AlwaysShow() const { return mCountRawData && mCountRawData->always_show; }

const std::vector<int32_t>& ShipCountSkillData::PassiveEnhance() const { return mCountRawData->passive_enhance; }
