/*
 * Builds a crew from a server message and config tables, and sums what crews add to a ship.
 * SetCrewInfo stores the message, finds the table rows and then fills three attribute lists: main,
 * minor and enchantments. Queries for a single crew or a group read these lists and never return
 * to the message for values. Changing a crew means building another one from an edited message, as
 * AddExp does.
 */
#include "items/crew_item_data.h"

#include "base/log.h"
#include "config/change_attributes_raw.h"
#include "config/crew_enchant_info_raw.h"
#include "config/crews_attr_main_raw.h"
#include "config/crews_attr_minor_raw.h"
#include "config/crews_info_raw.h"
#include "config/crews_levelup_raw.h"
#include "config/crews_set_info_raw.h"
#include "config/l_crew_raw.h"
#include "config/loc.h"
#include "framework/assets/asset_paths.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/ship/ship.pb.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <set>

namespace {

// The message has no attribute ids, so a crew built from it has a level and table data, but empty
// attribute lists.
protocol::CrewInfo CrewOfLevel(int crewId, int level) {
    protocol::CrewInfo info;
    info.set_cfg_id(crewId);
    info.set_lv(level);
    return info;
}

// The message holds an id of the crew table, while the base class needs the item row that refers
// to it. CfgId() of a crew is therefore the item's id, not info.cfg_id().
item_raw* ItemOf(const protocol::CrewInfo& info) {
    return item_raw::GetRelateItem(protocol::ITEM_TYPE_Crew, static_cast<int>(info.cfg_id()));
}

// Compares sums of values, which differ slightly if the values were added in different orders.
bool AboutEqual(float a, float b) {
    // The tolerance grows with the values: about 0.0001 near 100. The tiny lower bound is needed
    // for two zeros, because 0 < 0 would call them different.
    const float tolerance =
        std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 8 * std::numeric_limits<float>::denorm_min());
    return std::abs(a - b) < tolerance;
}

// Compares position by position, so the same attributes in another order count as different.
bool AreSameAttributes(const std::vector<CrewAttribute>& a, const std::vector<CrewAttribute>& b, bool compareValues) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [&](const CrewAttribute& one, const CrewAttribute& other) {
                          return one.AttrType == other.AttrType && one.Level == other.Level &&
                                 (!compareValues || AboutEqual(one.Value, other.Value));
                      });
}

float Sum(const std::vector<CrewAttribute>& attributes, EnumShipInfoAttr attrType, int valueType) {
    float sum = 0;
    for (const CrewAttribute& attribute : attributes) sum += attribute.GetAttributeChange(attrType, valueType);
    return sum;
}

// levelup is the level that the row leads to, not the level that the crew leaves.
crews_levelup_raw* LevelupRow(int rarity, int level) {
    return crews_levelup_raw::GetFirstDataIf(
        [=](const auto& row) { return row.rarity == rarity && row.levelup == level; });
}

crews_attr_main_raw* MainRow(int type, int star) {
    return crews_attr_main_raw::GetFirstDataIf([=](const auto& row) { return row.type == type && row.star == star; });
}

// Adds the bonuses that a ship earns with `count` crews of the same set. Each bonus requires row->crews_bonus crews.
// The only bonus of a set can be earned several times, otherwise each is earned once.
void AddEarnedSets(int setType, int count, std::vector<CrewSetInfo>& sets) {
    const auto& rows = crews_set_info_raw::GetCrewsSetListBySetType(setType);
    // For an empty list all_of never runs the lambda, so rows[0] is read only if it exists.
    const bool needTheSame =
        std::ranges::all_of(rows, [&](const auto* row) { return row->crews_bonus == rows[0]->crews_bonus; });
    for (const crews_set_info_raw* row : rows) {
        // Rejecting values of 0 or less also protects the division below.
        if (row->crews_bonus <= 0 || count < row->crews_bonus) continue;
        crews_set_info_raw* const earned = crews_set_info_raw::GetCrewSetInfoRaw(setType, row->crews_bonus);
        if (!earned) continue;
        // With a single row that needs 2 crews, 5 crews give 5 / 2 = 2 entries. With rows for 2
        // and 4 crews, 4 crews give one entry for each row. Rows that all need the same number
        // share one entry instead.
        if (rows.size() == 1)
            sets.insert(sets.end(), count / row->crews_bonus,
                        {setType, CrewSetBonusType::MULTI_CREWS_ONE_BONUS, {earned}});
        else if (needTheSame && !sets.empty() && sets.back().SetType == setType)
            sets.back().SetInfoRawList.push_back(earned);
        else sets.push_back({setType, CrewSetBonusType::MULTI_CREW_MULTI_BONUS, {earned}});
    }
}

}  // namespace

CrewItemData::CrewItemData(const protocol::CrewInfo& info) : CommonItemData(info.id(), ItemOf(info), 1) {
    SetCrewInfo(info);
}

// The row must not be null, and its relate_id must name an existing crew. CreateCommonItemData
// checks both beforehand.
CrewItemData::CrewItemData(item_raw* row) : CommonItemData(0, row, 1) { SetCrewInfo(CrewOfLevel(row->relate_id, 0)); }

CrewItemData::CrewItemData(crews_info_raw* row, int level) : CrewItemData(CrewOfLevel(row->id, level)) {}

// Returns null instead of failing in Need() for an unknown kind. An id of 0 gives null without a
// warning.
std::shared_ptr<CrewItemData> CrewItemData::FromServer(const protocol::CrewInfo& crew) {
    if (crew.cfg_id() == 0) return nullptr;
    if (crews_info_raw::GetData(static_cast<int>(crew.cfg_id()))) return std::make_shared<CrewItemData>(crew);
    LogWarning("Crew {} is of the unknown kind {}", crew.id(), crew.cfg_id());
    return nullptr;
}

// The order matters: IsMaxLevel() reads the message and the crew row, and the enchantments look
// for their slots in the finished list of minor attributes.
void CrewItemData::SetCrewInfo(const protocol::CrewInfo& info) {
    mCrewInfo = std::make_shared<protocol::CrewInfo>(info);
    mCrewsInfoRaw = &Need(crews_info_raw::GetData(static_cast<int>(info.cfg_id())), "row of a crew");
    const int level = static_cast<int>(info.lv());
    // Normally this is the row for the next level: at level 4 it is the row for 5. A crew at its
    // highest level has no next one and uses the row of its current level.
    mLevelupRaw = LevelupRow(mCrewsInfoRaw->rarity, IsMaxLevel() ? level : level + 1);
    BuildMainAttributes();
    BuildMinorAttributes();
    BuildEnchantAttributes();
}

bool CrewItemData::IsMaxLevel() const { return static_cast<int>(mCrewInfo->lv()) >= mCrewsInfoRaw->level_max; }

bool CrewItemData::IsAccessory() const { return mCrewsInfoRaw->IsAccessory(); }

// The value is the initial one plus a step per level, but the step to the highest level has its
// own size. With initial 10, step 2, final step 5 and a maximum of 15, level 14 gives 10 + 28 = 38
// and level 15 gives 43.
void CrewItemData::BuildMainAttributes() {
    mMainAttrList.clear();
    const int level = static_cast<int>(mCrewInfo->lv());
    for (const uint32_t type : mCrewInfo->main_attrs_type()) {
        const crews_attr_main_raw* row = MainRow(static_cast<int>(type), mCrewsInfoRaw->star);
        if (!row) continue;
        change_attributes_raw* first = change_attributes_raw::GetData(row->attr_value_init);
        const change_attributes_raw* step = change_attributes_raw::GetData(row->attr_value_levelup);
        const change_attributes_raw* last = change_attributes_raw::GetData(row->attr_value_levelup_final);
        // A type whose rows are incomplete is left out of the list.
        if (!first || !step || !last) continue;
        CrewAttribute& attribute = mMainAttrList.emplace_back(*first, row->type);
        attribute.Value += step->value * static_cast<float>(level);
        // The multiplication already counted a normal step for the last level, so only the
        // difference is added.
        if (level == mCrewsInfoRaw->level_max) attribute.Value += last->value - step->value;
    }
}

// The ids come in three groups: initial attributes, their improvements, and attributes added afterwards.
void CrewItemData::BuildMinorAttributes() {
    mMinorAttrList.clear();
    const int initial = std::clamp(mCrewsInfoRaw->rarity - 1, 0, MAX_MINOR_ATTR_COUNT);
    const int steps = static_cast<int>(mCrewInfo->lv()) / PER_MINOR_NEED_LEVEL;
    const auto& ids = mCrewInfo->minor_attr_cfg_ids();
    // The groups are told apart by position alone, so with an unexpected number of ids nothing can
    // be assigned and the list stays empty.
    if (ids.size() != initial + steps) return;
    for (int i = 0; i < ids.size(); ++i) {
        const crews_attr_minor_raw* row = crews_attr_minor_raw::GetData(static_cast<int>(ids[i]));
        change_attributes_raw* change = row ? change_attributes_raw::GetData(row->attr_value) : nullptr;
        if (!change) continue;
        // With initial = 3 and steps = 5 there are 8 ids: 0 to 2 are initial, 3 to 5 strengthen,
        // and 6 and 7 are new. The new ones get slots 6 - 3 = 3 and 7 - 3 = 4, directly after the
        // initial ones.
        const bool strengthens = i >= initial && i < 2 * initial;
        if (strengthens) StrengthenMinorAttribute(*change);
        else mMinorAttrList.emplace_back(*change, row->type, i < initial ? i : i - std::min(steps, initial));
    }
}

// Finds the target by attribute and value type, because the id doesn't name a slot. Only the first
// match is improved, and it must already be in the list.
void CrewItemData::StrengthenMinorAttribute(change_attributes_raw& step) {
    for (CrewAttribute& attribute : mMinorAttrList)
        if (attribute.AttrType == step.ShipAttrType() && attribute.AttrAddValueType == step.type) {
            ++attribute.Level;
            attribute.Value += step.value;
            return;
        }
    LogError("副属性强化词条Id={}无效", step.id);
}

void CrewItemData::BuildEnchantAttributes() {
    mEnchantAttrList.clear();
    for (const protocol::CrewEnchantInfo& info : mCrewInfo->enchant_infos()) {
        const crew_enchant_info_raw* row = crew_enchant_info_raw::GetData(static_cast<int>(info.enchant_cfg_id()));
        // Despite its name, attr_value holds the id of a change_attributes row, not the amount.
        change_attributes_raw* change = change_attributes_raw::GetData(static_cast<int>(info.attr_value()));
        if (!row || !change) continue;
        CrewAttribute& enchant = mEnchantAttrList.emplace_back(*change, row->attr_type);
        // Compares row ids rather than values, which avoids comparing floats.
        enchant.IsMaxChange = crew_enchant_info_raw::GetMaxAttrValue(mCrewsInfoRaw->star, row->attr_type) == change->id;
        const auto minor =
            std::find_if(mMinorAttrList.begin(), mMinorAttrList.end(),
                         [&](const CrewAttribute& attribute) { return attribute.CrewAttrType == row->attr_type; });
        if (minor != mMinorAttrList.end()) enchant.Slot = minor->Slot;
        else LogError("船员专精 id={} 找不到对应的副属性", info.enchant_cfg_id());
    }
    // Sorting by slot puts enchantments in the order of the minor attributes; those with equal
    // slots keep the message's order.
    std::stable_sort(mEnchantAttrList.begin(), mEnchantAttrList.end(),
                     [](const CrewAttribute& a, const CrewAttribute& b) { return a.Slot < b.Slot; });
}

// Leaves this crew unchanged and returns a new one, even if exp is 0 or negative.
std::shared_ptr<CrewItemData> CrewItemData::AddExp(int exp) const {
    protocol::CrewInfo info = *mCrewInfo;
    if (exp > 0) {
        // The sum is made in 64 bits, so stored and added experience can't overflow.
        int64_t total = static_cast<int64_t>(info.exp()) + exp;
        for (const crews_levelup_raw* row : crews_levelup_raw::GetDataList()) {
            if (row->rarity != mCrewsInfoRaw->rarity || row->levelup <= static_cast<int>(mCrewInfo->lv())) continue;
            // Stopping at the first unaffordable level relies on rows of a rarity being in
            // ascending order. With 50 stored, 200 added and costs of 100 and 120, the crew rises
            // two levels and keeps 250 - 100 - 120 = 30.
            if (total < row->levelup_xp || row->levelup > mCrewsInfoRaw->level_max) break;
            total -= row->levelup_xp;
            info.set_lv(row->levelup);
        }
        info.set_exp(static_cast<uint32_t>(total));
    }
    return std::make_shared<CrewItemData>(info);
}

// Needs no loaded item row, unlike the base class, because SetCrewInfo has set the crew row.
int CrewItemData::Rarity() const { return mCrewsInfoRaw->rarity; }

int CrewItemData::Star() const { return mCrewsInfoRaw->star; }

std::string CrewItemData::LocalizationName() const {
    // The name depends only on the slot, so different crews for one slot share it.
    return Loc<l_crew_raw>(fmt::format("LOC_CREW_SLOT_{}", mCrewsInfoRaw->slot));
}

std::string CrewItemData::IconPath() const {
    return fmt::format("{}{}/{}", GlobalDefine::UI_ITEM_ICON_PATH, static_cast<int>(protocol::ITEM_TYPE_Crew),
                       mCrewsInfoRaw->icon);
}

float CrewItemData::GetMainAttributeChange(EnumShipInfoAttr attrType, int valueType) const {
    return Sum(mMainAttrList, attrType, valueType);
}

float CrewItemData::GetMinorAttributeChange(EnumShipInfoAttr attrType, int valueType) const {
    return Sum(mMinorAttrList, attrType, valueType);
}

float CrewItemData::GetEnchantAttributeChange(EnumShipInfoAttr attrType, int valueType) const {
    return Sum(mEnchantAttrList, attrType, valueType);
}

float CrewItemData::GetAttributeChange(EnumShipInfoAttr attrType, int valueType) const {
    return GetMainAttributeChange(attrType, valueType) + GetMinorAttributeChange(attrType, valueType) +
           GetEnchantAttributeChange(attrType, valueType);
}

// Counts entries, so an attribute that was improved several times still counts once.
int CrewItemData::GetMinorAttributeNum(EnumShipInfoAttr attrType, int valueType) const {
    return static_cast<int>(
        std::count_if(mMinorAttrList.begin(), mMinorAttrList.end(), [&](const CrewAttribute& attribute) {
            return attribute.AttrType == attrType && attribute.AttrAddValueType == valueType;
        }));
}

// The result points into this crew's list and is valid only until that list is rebuilt; null means
// no enchantment for the slot.
const CrewAttribute* CrewItemData::GetMinorEnchantAttr(const CrewAttribute& minorAttr) const {
    for (const CrewAttribute& enchant : mEnchantAttrList)
        if (enchant.Slot == minorAttr.Slot) return &enchant;
    return nullptr;
}

// Values of main attributes are ignored, because they follow from the level. Crews of different
// levels can thus be the same if their minor attributes agree. Enchantments aren't compared.
bool CrewItemData::IsSameCrew(const CommonItemData& other) const {
    const auto* crew = dynamic_cast<const CrewItemData*>(&other);
    return crew && crew->CfgId() == CfgId() && crew->mCrewsInfoRaw->id == mCrewsInfoRaw->id &&
           AreSameAttributes(mMainAttrList, crew->mMainAttrList, false) &&
           AreSameAttributes(mMinorAttrList, crew->mMinorAttrList, true);
}

float CrewItemData::GetAttributeChange(EnumShipInfoAttr attrType, int valueType, const CrewList& crews) {
    float sum = 0;
    // The list must not contain null here, whereas CollectAttrModifiers skips null crews.
    for (const auto& crew : crews) sum += crew->GetAttributeChange(attrType, valueType);
    return sum;
}

std::vector<int> CrewItemData::CollectCrewsSetTypes(const CrewList& crews) {
    // The set removes duplicates and sorts, so the bonuses come out in ascending order of set
    // type.
    std::set<int> types;
    for (const auto& crew : crews) types.insert(crew->mCrewsInfoRaw->set_type);
    return {types.begin(), types.end()};
}

std::vector<CrewSetInfo> CrewItemData::GetSetInfos(const CrewList& crews) {
    std::vector<CrewSetInfo> sets;
    for (const int type : CollectCrewsSetTypes(crews)) {
        const auto count = std::count_if(crews.begin(), crews.end(),
                                         [&](const auto& crew) { return crew->mCrewsInfoRaw->set_type == type; });
        // One call handles all crews of a type, so AddEarnedSets can look at the last entry alone
        // to find one of the same set.
        AddEarnedSets(type, static_cast<int>(count), sets);
    }
    return sets;
}

// Adds to what the spans already contain, so the caller must initialise them. The position in a
// span is the number of the attribute.
void CrewItemData::CollectAttrList(std::span<float> fixed, std::span<float> percent,
                                   const std::vector<CrewAttribute>& list) {
    for (const CrewAttribute& attribute : list) {
        const std::span<float> target = attribute.IsPercentAttrAddValue() ? percent : fixed;
        const auto index = static_cast<size_t>(attribute.AttrType);
        // An attribute beyond the end of the span is dropped, so shorter arrays are allowed.
        if (index < target.size()) target[index] += attribute.Value;
    }
}

// Gathers all attributes in one pass, with fixed amounts and percentages kept apart, where
// GetAttributeChange answers for a single attribute and type.
void CrewItemData::CollectAttrModifiers(std::span<float> fixed, std::span<float> percent, const CrewList& crews) {
    for (const auto& crew : crews) {
        if (!crew) continue;
        CollectAttrList(fixed, percent, crew->mMainAttrList);
        CollectAttrList(fixed, percent, crew->mMinorAttrList);
        CollectAttrList(fixed, percent, crew->mEnchantAttrList);
    }
}
