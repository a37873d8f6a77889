// The mastery tree of one ship: which nodes it has, and which it may take next. Three branches of six rows are the
// same for all ships; a ship develops two of them, down to the row of its rank.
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
    Locked,  // by the rank, or it hangs from nothing that is unlocked
    Unlocked,
    Disable,  // its branch is closed, or its row is full
    UnlockEnable,
    UnlockDisable,  // for lack of scrolls
};

inline constexpr int kMasteryRows = 6;
inline constexpr int kFirstMasteryScroll = 350;  // the items of the other two kinds follow

struct ShipMasteryItemData {
    int ItemId = 0;
    const mastery_info_raw* MasteryItemRaw = nullptr;
    ShipMasteryType MasteryType = ShipMasteryType::Attack;
    MasteryItemState ItemState = MasteryItemState::Disable;
    const mastery_info_raw* UnlockedParent = nullptr;
    std::vector<const mastery_info_raw*> UnlockedSons;  // where lines lead from here: to the right, or down

    std::string IconPath() const;
    std::shared_ptr<UniversalItemData> UnlockPriceData() const;
};

// As it was when it was set or refreshed.
class ShipMasteryData {
public:
    using Nodes = std::vector<ShipMasteryItemData>;

    // For a hint it stops at the first node that can be unlocked.
    void SetMasteryData(std::shared_ptr<ShipItemData> shipItemData, bool isJustForHint);
    void RefreshData() { SetMasteryData(ShipData, false); }

    std::shared_ptr<ShipItemData> ShipData;
    Nodes AttackMasteryItemDatas, DefenseMasteryItemDatas, AssistMasteryItemDatas;
    Nodes UnlockedMasteryItemDatas;

    const Nodes& NodesOf(ShipMasteryType branch) const;
    const ShipMasteryItemData* GetItemData(int masteryId) const;  // null for none; it goes with the next refresh
    Nodes GetMasteryItemsByRow(int row) const;  // the unlocked ones, then at most one that can be unlocked
    static int RowSort(const ShipMasteryItemData& p1, const ShipMasteryItemData& p2);

    bool IsShowHint() const { return mIsShowHint; }
    bool IsBranchDisable(ShipMasteryType type) const;
    bool IsCanResetBranch(ShipMasteryType type) const { return !mUnlocked.empty() && !IsBranchDisable(type); }
    std::array<ShipMasteryScrollInfo, 3> GetMasteryScrollInfos() const;

    static std::shared_ptr<UniversalItemData> ResetPriceData();  // of all but the first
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
