// The levels of one special action with what the player has reached in each, and what the action drops.
#pragma once

#include "items/item_list.h"
#include "services/special_action/special_action_service.h"
#include "ui/framework/while_shown.h"

struct SpecialActionLevelItemModel {
    const special_action_level_raw* LevelRaw = nullptr;
    SpecialActionService::LevelStatistics StatisticsInfo;  // empty until he has won there
    bool HasStatistics = false, IsUnlock = false;
    std::string LocName;
    std::shared_ptr<ShipItemData> BossShip;
    std::shared_ptr<UniversalItemData> NeedRes;
    CommonItemList LevelItemDrop;

    int StarNum() const { return static_cast<int>(StatisticsInfo.star()); }
    int BestTime() const { return static_cast<int>(StatisticsInfo.best_time_sec()); }
    int BestTurnCount() const { return static_cast<int>(StatisticsInfo.best_round()); }
    std::shared_ptr<UniversalItemData> CostAtRate() const;  // of a super raid, if he has chosen one
    std::shared_ptr<UniversalItemData> ExtraCost() const;   // null but for the iron twins
    bool HasReceivedFirstWinReward() const;
};

class SpecialActionLevelSelectWindowProxy : public GameProxy {
public:
    using GameProxy::GameProxy;

    void SetAction(const special_action_info_raw& action);
    void Refresh();
    static bool IsCostItemEnough(const SpecialActionLevelItemModel& level);
    static bool IsSpecialCostItemEnough(const SpecialActionLevelItemModel& level);

    const special_action_info_raw* SpecialActionInfoRaw() const { return mSpecialActionInfoRaw; }  // null at first
    const CommonItemList& DropItems() const { return mDropItems; }
    const CommonItemList& SpecialDropItems() const { return mSpecialDropItems; }
    SpecialActionService::DropFever DropFever() const;  // both as of now
    static ActivityService::SuperRaid SuperRaid();

    Event<const std::vector<SpecialActionLevelItemModel>&> OnUpdateLevelItems;
    Event<> OnUpdateRewardItems;

private:
    const special_action_info_raw* mSpecialActionInfoRaw = nullptr;
    CommonItemList mDropItems, mSpecialDropItems;
};
