// The player's points and rewards in an event. This includes nation months: events with a bonus for one nation's ships.
#pragma once

#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

struct ActivityInfo;

namespace lobby {
class UI_EventRewardItem;
class UI_Events_Info_Main;
class UI_Events_Info_Main_Layout;
}  // namespace lobby

namespace protocol {
class PointsActivityConfig;
class PointsActivityConfigReward;
}  // namespace protocol

class UIActivityEventInfoMainWindow : public NavigationWindowOf<lobby::UI_Events_Info_Main_Layout>,
                                      public ICommonTopBar {
public:
    void SetActivity(ActivityInfo& activity);
    LobbyCommonTopBar TopBar() override;

private:
    void Init() override;
    void OnShow() override;
    lobby::UI_Events_Info_Main& Page() const;

    void ShowTexts();
    void ShowPoints();
    void ShowRewards();
    void ShowReward(lobby::UI_EventRewardItem& row, const protocol::PointsActivityConfigReward& tier, uint32_t before);
    Task<> OnRewardItemClick(protocol::PointsActivityConfigReward tier);
    Task<bool> Claim(uint32_t points);
    void OnTimerUpdate();

    Ref<ActivityInfo> mActivityInfo;
    std::shared_ptr<const protocol::PointsActivityConfig> mActivityConfig;  // null if none is published
};
