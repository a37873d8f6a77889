#pragma once

#include "services/special_action/special_action_service.h"
#include "ui/framework/while_shown.h"

namespace protocol {
class UnlockTempSpecialActionAckMsg;
}

class BattleModeScenePointConfig;

struct ActionInfoItemModel {
    const special_action_info_raw* ActionInfoRaw = nullptr;
    Ref<BattleModeScenePointConfig> PointConfig;
    std::string ActionName;

    bool IsOpen = false;
    int64_t EndTime = 0;         // UTC seconds; 0 for no end
    std::string OpenLockedTips;  // tells the player when a closed action opens again
    bool IsConditionUnlock = true;
    std::string PreConditionDesc;

    Ref<ActivityInfo> LimitTimeActivityInfo;  // null unless this is a limited-time action that is running
    Ref<ActivityInfo> DropFeverActivityInfo, SuperRaidActivityInfo;
    ActivityService::Config<protocol::ActivityCrewConfig> DropFeverActivityConfig;
    ActivityService::Config<protocol::SuperRaidActivityConfig> SuperRaidActivityConfig;

    bool IsLimitTimeRunning() const;
    bool IsShown() const;
};

class SpecialActionWindowProxy : public GameProxy {
public:
    using GameProxy::GameProxy;

    void InitActionInfos(SpecialActionSubType subType);
    void UpdateSpecialItemModel(ActionInfoItemModel& model) const;
    void OnUnlocked(const protocol::UnlockTempSpecialActionAckMsg& answer);
    std::vector<ActionInfoItemModel>& ActionInfoItemModelList() { return mActionInfoItemModelList; }

    Event<> OnActionItemsUpdate;
    Event<int> OnActionItemUpdate;  // passes the action's index

private:
    ActionInfoItemModel ModelOf(const special_action_info_raw& action, SpecialActionSubType subType) const;

    std::vector<ActionInfoItemModel> mActionInfoItemModelList;
};

// Returns whether the action exists only while its activity runs.
bool IsLimitTimeAction(const special_action_info_raw& action);
ActivityInfo* RunningActivityOf(const special_action_info_raw& action);  // null if no activity is running
bool ChooseAction(const special_action_info_raw& action);  // returns false for a limited-time action that is over
