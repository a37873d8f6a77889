// The calendar of the daily check-in. Closing the window first claims today's reward.
#pragma once

#include "base/task.h"
#include "ui/common/items/common_item_view.h"
#include "ui/framework/ui_window.h"

struct checkin_reward_raw;

namespace lobby {
class UI_CheckInReward_Item;
class UI_CheckInReward_Main;
}  // namespace lobby

struct CheckInRewardItem {
    const checkin_reward_raw* RewardRaw = nullptr;
    std::shared_ptr<CommonItemData> RewardItem;  // null if this client does not know the item
    ItemStateType State = ItemStateType::Normal;
};

class UICheckInRewardWindow : public WindowOf<lobby::UI_CheckInReward_Main> {
public:
    void Hide() override;

private:
    void Init() override;
    void OnShow() override;
    void ShowToday();
    void MakeTabs();

    void SetTable(int tab);
    void SetRewardItem(lobby::UI_CheckInReward_Item& item, const CheckInRewardItem& model);
    Task<> Claim(std::shared_ptr<CommonItemData> reward, bool isClosing);

    int mCurrentTab = 0;
    std::shared_ptr<CommonItemData> mAvaClaimReward;  // the reward that the player can claim now, or null
};
