// Gifts for seven days of check-ins, for new players or during an event. Missed days only delay the next gift. Closing
// the window first claims an available gift.
#pragma once

#include "base/task.h"
#include "protocol/operator_data/login_reward_config.pb.h"
#include "services/activities/activity_info.h"
#include "ui/common/items/common_item_view.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_Day7Reward_Item;
class UI_Day7Reward_Main;
}  // namespace lobby

struct Day7RewardItem {
    int Day = 0;
    std::shared_ptr<CommonItemData> RewardItem;
    ItemStateType State = ItemStateType::Normal;
};

class UIDay7RewardWindow : public WindowOf<lobby::UI_Day7Reward_Main> {
public:
    void SetData(std::any data) override;  // a Day7RewardWindowData
    void Hide() override;

private:
    void Init() override;
    void OnShow() override;

    void SetRewardList(protocol::ActivityType type);
    void SetRewardItem(lobby::UI_Day7Reward_Item& item, const Day7RewardItem& model);
    void ShowHeader();
    void ShowShip(int shipItemId);
    void UpdateCountDown();
    Task<> Claim(std::shared_ptr<CommonItemData> reward, bool isClosing);

    protocol::ActivityType mType = protocol::AtLogin;
    Ref<ActivityInfo> mActivity;
    std::shared_ptr<const protocol::LoginRewardActivityConfig> mConfig;  // null if the server has published none
    std::shared_ptr<CommonItemData> mAvaClaimReward;  // the gift that the player can claim now, or null
};
