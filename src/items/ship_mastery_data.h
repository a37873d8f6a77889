// The mastery tree of a ship. All ships have the same three branches of six rows; a ship can develop two of them, down
// to the row of its rank.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "items/ship_mastery_info_data.h"

class ShipItemData;
class UniversalItemData;
struct mastery_info_raw;

enum class ShipMasteryType { Attack = 1, Defense, Assist };

enum class MasteryItemState {
    Locked,  // the ship's rank is too low, or no parent node is unlocked
    Unlocked,
    Disable,  // excluded by other nodes that the player has unlocked
    UnlockEnable,
    UnlockDisable,  // could be unlocked, but the ship has not enough scrolls
};

inline constexpr int kMasteryRows = 6;
// Item id of the first kind of scrolls; the other two kinds have the next ids.
inline constexpr int kFirstMasteryScroll = 350;

struct ShipMasteryItemData {
    int ItemId = 0;
    const mastery_info_raw* MasteryItemRaw = nullptr;
    ShipMasteryType MasteryType = ShipMasteryType::Attack;
    MasteryItemState ItemState = MasteryItemState::Disable;
    const mastery_info_raw* UnlockedParent = nullptr;
    std::vector<const mastery_info_raw*> UnlockedSons;

    std::string IconPath() const;
    std::shared_ptr<UniversalItemData> UnlockPriceData() const;
};

// The state of a ship's mastery tree. Only SetMasteryData and RefreshData update it.
class ShipMasteryData {
public:
    using Nodes = std::vector<ShipMasteryItemData>;

    // Updates the nodes. If isJustForHint is set, it stops at the first node that can be unlocked.
    void SetMasteryData(std::shared_ptr<ShipItemData> shipItemData, bool isJustForHint);
    void RefreshData() { SetMasteryData(ShipData, false); }

    std::shared_ptr<ShipItemData> ShipData;
    Nodes AttackMasteryItemDatas, DefenseMasteryItemDatas, AssistMasteryItemDatas;
    Nodes UnlockedMasteryItemDatas;

    const Nodes& NodesOf(ShipMasteryType branch) const;
    // Returns null if there is no such node. The pointer is valid until the nodes are updated.
    const ShipMasteryItemData* GetItemData(int masteryId) const;
    Nodes GetMasteryItemsByRow(int row) const;  // unlocked nodes, then at most one that can be unlocked
    static int RowSort(const ShipMasteryItemData& p1, const ShipMasteryItemData& p2);

    bool IsShowHint() const { return mIsShowHint; }
    bool IsBranchDisable(ShipMasteryType type) const;
    bool IsCanResetBranch(ShipMasteryType type) const { return !mUnlocked.empty() && !IsBranchDisable(type); }
    std::array<ShipMasteryScrollInfo, 3> GetMasteryScrollInfos() const;

    static std::shared_ptr<UniversalItemData> ResetPriceData();  // the first reset is free
    static std::shared_ptr<UniversalItemData> BuyAllResPriceData();

private:
    bool IsUnlocked(int masteryId) const;
    bool IsItemDisable(const mastery_info_raw& node) const;
    bool HasScrollsFor(const mastery_info_raw& node) const;
    MasteryItemState StateOf(const mastery_info_raw& node) const;
    const mastery_info_raw* GetUnlockedParent(const mastery_info_raw& node) const;
    void SetUnlockedSons(Nodes& nodes) const;

    std::vector<const mastery_info_raw*> mUnlocked;
    bool mIsShowHint = false;
};
