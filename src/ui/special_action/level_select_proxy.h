// A special action's levels with the player's progress, and its drops.
#pragma once

#include "items/item_list.h"
#include "services/special_action/special_action_service.h"
#include "ui/framework/while_shown.h"

struct SpecialActionLevelItemModel {
    const special_action_level_raw* LevelRaw = nullptr;
    SpecialActionService::LevelStatistics StatisticsInfo;  // empty until the level is won
    bool HasStatistics = false, IsUnlock = false;
    std::string LocName;
    std::shared_ptr<ShipItemData> BossShip;
    std::shared_ptr<UniversalItemData> NeedRes;
    CommonItemList LevelItemDrop;

    int StarNum() const { return static_cast<int>(StatisticsInfo.star()); }
    int BestTime() const { return static_cast<int>(StatisticsInfo.best_time_sec()); }
    int BestTurnCount() const { return static_cast<int>(StatisticsInfo.best_round()); }
    std::shared_ptr<UniversalItemData> CostAtRate() const;  // cost for the selected super raid, or for a single battle
    std::shared_ptr<UniversalItemData> ExtraCost() const;   // null except for the action "iron twins"
    bool HasReceivedFirstWinReward() const;
};

class SpecialActionLevelSelectWindowProxy : public GameProxy {
public:
    using GameProxy::GameProxy;

    void SetAction(const special_action_info_raw& action);
    void Refresh();
    static bool IsCostItemEnough(const SpecialActionLevelItemModel& level);
    static bool IsSpecialCostItemEnough(const SpecialActionLevelItemModel& level);

    // Returns null until SetAction is called.
    const special_action_info_raw* SpecialActionInfoRaw() const { return mSpecialActionInfoRaw; }
    const CommonItemList& DropItems() const { return mDropItems; }
    const CommonItemList& SpecialDropItems() const { return mSpecialDropItems; }
    SpecialActionService::DropFever DropFever() const;
    static ActivityService::SuperRaid SuperRaid();

    Event<const std::vector<SpecialActionLevelItemModel>&> OnUpdateLevelItems;
    Event<> OnUpdateRewardItems;

private:
    const special_action_info_raw* mSpecialActionInfoRaw = nullptr;
    CommonItemList mDropItems, mSpecialDropItems;
};
