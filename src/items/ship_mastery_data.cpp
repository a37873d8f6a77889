/*
 * Derives the state of the mastery nodes from the config table and from the ship's record of
 * unlocked ids. SetMasteryData first turns those ids into rows, then the rules read these rows for
 * one node after another, and a last pass links parents to their sons. The stored nodes are a
 * snapshot: after a change to the ship's rank, scrolls or unlocked ids, they stay as they were
 * until the next update, while GetMasteryScrollInfos reads the ship's record on each call.
 */
#include "items/ship_mastery_data.h"

#include <fmt/format.h>

#include <algorithm>

#include "config/mastery_info_raw.h"
#include "config/system_config.h"
#include "framework/assets/asset_paths.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"

namespace {

constexpr ShipMasteryType kBranches[] = {ShipMasteryType::Attack, ShipMasteryType::Defense, ShipMasteryType::Assist};

struct ScrollCost {
    int kind = 0;  // one of the three kinds of scrolls, counted from 0
    int count = 0;
};

// A node is paid with a single kind of scroll, the first one with a count of at least 1. Counts of
// 0, 2, 0 give kind 1 and count 2. If there is no price, the count is 0, and callers must test it
// because kind 0 is also a valid kind.
ScrollCost ScrollCostOf(const mastery_info_raw& node) {
    const int counts[] = {node.consume_mastery1_num, node.consume_mastery2_num, node.consume_mastery3_num};
    for (int kind = 0; kind < 3; ++kind)
        if (counts[kind] >= 1) return {kind, counts[kind]};
    return {};
}

}  // namespace

// Branch, row and column are joined without a separator, so branch 2, row 3, column 1 ends in
// "231".
std::string ShipMasteryItemData::IconPath() const {
    return fmt::format("{}{}{}{}", GlobalDefine::UI_SHIP_MASTERY_ICON, MasteryItemRaw->branch, MasteryItemRaw->row,
                       MasteryItemRaw->column);
}

std::shared_ptr<UniversalItemData> ShipMasteryItemData::UnlockPriceData() const {
    const ScrollCost cost = ScrollCostOf(*MasteryItemRaw);
    // The kind is an offset from the first scroll's item id: kind 1 gives 350 + 1 = 351. Without a
    // price, both id and count are 0.
    return std::make_shared<UniversalItemData>(cost.count > 0 ? kFirstMasteryScroll + cost.kind : 0, cost.count);
}

void ShipMasteryData::SetMasteryData(std::shared_ptr<ShipItemData> shipItemData, bool isJustForHint) {
    // The parameter is a copy of the pointer, so RefreshData can pass ShipData itself here.
    ShipData = std::move(shipItemData);
    // The order must follow the values of ShipMasteryType, because the loop below finds the list
    // with branch - 1.
    Nodes* const branches[] = {&AttackMasteryItemDatas, &DefenseMasteryItemDatas, &AssistMasteryItemDatas};
    for (Nodes* nodes : branches) nodes->clear();
    UnlockedMasteryItemDatas.clear();
    mIsShowHint = false;
    // Must be complete before the first call of StateOf or GetUnlockedParent, which both search
    // it. Ids without a config row are dropped, so the rules can use each entry without a null
    // check.
    mUnlocked.clear();
    if (const ShipMasteryInfoData* record = ShipData->MasteryInfoData())
        for (const int id : record->UnlockedMasterys())
            if (const mastery_info_raw* row = mastery_info_raw::GetData(id)) mUnlocked.push_back(row);

    for (const mastery_info_raw* row : mastery_info_raw::GetDataList()) {
        const ShipMasteryItemData node{
            row->id, row, static_cast<ShipMasteryType>(row->branch), StateOf(*row), GetUnlockedParent(*row), {}};
        mIsShowHint |= node.ItemState == MasteryItemState::UnlockEnable;
        // From here on, a hint-only update leaves the lists incomplete and without sons; only
        // IsShowHint() is meaningful then. If no node can be unlocked, the update runs to its end.
        if (mIsShowHint && isJustForHint) return;
        if (row->branch >= 1 && row->branch <= 3) branches[row->branch - 1]->push_back(node);
        if (node.ItemState == MasteryItemState::Unlocked) UnlockedMasteryItemDatas.push_back(node);
    }
    // Runs after the loop because a son is entered at its parent, and either can come first in the
    // table.
    for (Nodes* nodes : branches) SetUnlockedSons(*nodes);
    SetUnlockedSons(UnlockedMasteryItemDatas);
}

// --- Rules

MasteryItemState ShipMasteryData::StateOf(const mastery_info_raw& node) const {
    // The order of these checks matters. An unlocked node counts towards the limits of its own
    // row, so IsItemDisable would report a taken node of row 1 as excluded if it were asked before
    // IsUnlocked.
    if (IsBranchDisable(static_cast<ShipMasteryType>(node.branch))) return MasteryItemState::Disable;
    if (IsUnlocked(node.id)) return MasteryItemState::Unlocked;
    if (IsItemDisable(node)) return MasteryItemState::Disable;
    // The rank must reach the node's row: at rank 2, row 3 stays locked. A node with an empty
    // pre_mastery needs no parent.
    if (ShipData->LevelRankAttribute().Rank() < node.row || !(node.pre_mastery.empty() || GetUnlockedParent(node)))
        return MasteryItemState::Locked;
    return HasScrollsFor(node) ? MasteryItemState::UnlockEnable : MasteryItemState::UnlockDisable;
}

bool ShipMasteryData::IsUnlocked(int masteryId) const {
    return std::ranges::find(mUnlocked, masteryId, &mastery_info_raw::id) != mUnlocked.end();
}

bool ShipMasteryData::IsBranchDisable(ShipMasteryType type) const {
    const auto isBegun = [this](ShipMasteryType branch) {
        return std::ranges::find(mUnlocked, static_cast<int>(branch), &mastery_info_raw::branch) != mUnlocked.end();
    };
    // A branch is closed once the two others have an unlocked node. With nodes in Attack and
    // Defense, Assist is closed; with nodes in Attack alone, all three stay open. A branch that
    // has been begun is never closed.
    return !isBegun(type) && std::ranges::count_if(kBranches, isBegun) == 2;
}

bool ShipMasteryData::IsItemDisable(const mastery_info_raw& node) const {
    int inRow = 0, inBranch = 0;
    for (const mastery_info_raw* taken : mUnlocked) {
        inRow += taken->row == node.row;
        inBranch += taken->row == node.row && taken->branch == node.branch;
    }
    // A branch can take one node in row 1 and two in each later row, all branches together three
    // per row, and the last row a single node. If row 3 has two nodes from Attack and one from
    // Defense, inRow is 3 and its other nodes are excluded, also those in Defense, where inBranch
    // is only 1.
    return inBranch >= (node.row == 1 ? 1 : 2) || inRow == 3 || (node.row == kMasteryRows && inRow > 0);
}

bool ShipMasteryData::HasScrollsFor(const mastery_info_raw& node) const {
    const ScrollCost cost = ScrollCostOf(node);
    // A node without a price counts as not affordable, so StateOf gives UnlockDisable for it.
    return cost.count > 0 && GetMasteryScrollInfos()[cost.kind].LeftCount >= cost.count;
}

// --- Connecting lines

// Returns an unlocked parent of the node, if possible from the row above. Null if there is none.
const mastery_info_raw* ShipMasteryData::GetUnlockedParent(const mastery_info_raw& node) const {
    const mastery_info_raw* first = nullptr;
    for (const int id : node.pre_mastery) {
        if (!IsUnlocked(id)) continue;
        // Can't be null here, because mUnlocked only holds ids whose row was found.
        const mastery_info_raw* parent = mastery_info_raw::GetData(id);
        // Parents can be in the node's own row or above it. The first unlocked one is kept unless
        // a later one is in a smaller row: rows 3 and then 2 give the parent in row 2.
        if (!first) first = parent;
        else if (parent->row < first->row) return parent;
    }
    return first;
}

void ShipMasteryData::SetUnlockedSons(Nodes& nodes) const {
    // For the last call, this is the same vector as `nodes`. That works because only the
    // UnlockedSons inside the elements grow, not the vector being iterated.
    for (const ShipMasteryItemData& son : UnlockedMasteryItemDatas) {
        const mastery_info_raw *from = son.UnlockedParent, *to = son.MasteryItemRaw;
        if (!from) continue;
        // Within a row, the link is stored at the node with the smaller column, whichever is the
        // parent. A parent in column 2 with a son in column 1 is entered at column 1.
        if (from->row == to->row && from->column > to->column) std::swap(from, to);
        // With the list of a single branch, links that start in another branch aren't found and
        // are skipped.
        const auto start = std::ranges::find(nodes, from->id, &ShipMasteryItemData::ItemId);
        if (start != nodes.end() && start->ItemState == MasteryItemState::Unlocked) start->UnlockedSons.push_back(to);
    }
}

// --- Queries

const ShipMasteryData::Nodes& ShipMasteryData::NodesOf(ShipMasteryType branch) const {
    if (branch == ShipMasteryType::Attack) return AttackMasteryItemDatas;
    return branch == ShipMasteryType::Defense ? DefenseMasteryItemDatas : AssistMasteryItemDatas;
}

const ShipMasteryItemData* ShipMasteryData::GetItemData(int masteryId) const {
    for (const ShipMasteryType branch : kBranches)
        for (const ShipMasteryItemData& node : NodesOf(branch))
            if (node.ItemId == masteryId) return &node;
    return nullptr;
}

ShipMasteryData::Nodes ShipMasteryData::GetMasteryItemsByRow(int row) const {
    Nodes nodes;
    bool hasNext = false;
    for (const ShipMasteryType branch : kBranches)
        for (const ShipMasteryItemData& node : NodesOf(branch)) {
            if (node.MasteryItemRaw->row != row) continue;
            // `hasNext` is only touched for nodes that can be unlocked, so the first of them in
            // the order Attack, Defense, Assist is taken and the others are left out.
            if (node.ItemState == MasteryItemState::Unlocked ||
                (node.ItemState == MasteryItemState::UnlockEnable && !std::exchange(hasNext, true)))
                nodes.push_back(node);
        }
    // The sort is stable, so unlocked nodes keep the order of their branches.
    std::stable_sort(nodes.begin(), nodes.end(), [](const auto& a, const auto& b) { return RowSort(a, b) < 0; });
    return nodes;
}

int ShipMasteryData::RowSort(const ShipMasteryItemData& p1, const ShipMasteryItemData& p2) {
    // Relies on the order of the enum: Unlocked (1) minus UnlockEnable (3) is -2, which puts
    // unlocked nodes first. Reordering MasteryItemState would change the lists of
    // GetMasteryItemsByRow.
    return static_cast<int>(p1.ItemState) - static_cast<int>(p2.ItemState);
}

std::array<ShipMasteryScrollInfo, 3> ShipMasteryData::GetMasteryScrollInfos() const {
    const ShipMasteryInfoData* record = ShipData->MasteryInfoData();
    // A ship without a record has zero scrolls of each kind.
    return record ? record->MasteryScrollInfos() : std::array<ShipMasteryScrollInfo, 3>{};
}

std::shared_ptr<UniversalItemData> ShipMasteryData::ResetPriceData() {
    return std::make_shared<UniversalItemData>(SystemConfig::ShipMasteryResetResItemId,
                                               SystemConfig::ShipMasteryResetResItemNum);
}

std::shared_ptr<UniversalItemData> ShipMasteryData::BuyAllResPriceData() {
    return std::make_shared<UniversalItemData>(SystemConfig::BuyAllShipMasteryScrollResItemId,
                                               SystemConfig::BuyAllShipMasteryScrollResItemNum);
}
