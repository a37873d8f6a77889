// The ship road: a map with positions that the player unlocks in order, using points and keys.
#pragma once

#include "services/activities/ship_road_point_state.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

class CommonItemData;

namespace lobby {
class UI_ShipRoad_Main;
class UI_ShipRoad_Rewards_Item;
}  // namespace lobby

namespace protocol {
class ShipRoadActivityInfoConfig;
}

class UIActivityEventInfoShipRoadWindows : public NavigationWindowOf<lobby::UI_ShipRoad_Main>, public ICommonTopBar {
public:
    using Position = protocol::ShipRoadActivityInfoRewardRaw;
    using Item = std::shared_ptr<CommonItemData>;

    void SetActivity(ActivityInfo& activityInfo);  // shows the story first if this device has not shown it yet
    void Refresh();
    EPointState GetPointRewardState(const Position& configReward) const;
    LobbyCommonTopBar TopBar() override { return mTopBar; }

private:
    void Init() override;
    void OnShow() override;
    void TryShowStory();
    void ShowHelp() const;
    void OnTimerUpdate();

    // --- Content
    void ShowTimeLeft();
    void ShowAmounts();
    void ShowTargets();
    void ShowMap();
    void ShowPositions();
    void ShowPosition(lobby::UI_ShipRoad_Rewards_Item& item, const Position& position);
    Item RewardOf(const Position& position) const;  // null if the position has no reward
    void ScrollToNextPosition();

    // --- Taps. Positions are owned by the configuration.
    void OnRewardPointClick(ui::EventContext& context);
    void HandleShipPointClicked(const Item& item, const Position& configReward, EPointState state);
    void HandlerNonShipItemPointClicked(const Item& item, const Position& configReward, EPointState state);
    void HandleNonItemPointClicked(const Position& configReward);
    void OnMissingTokens(Callback<void()> beforeJump);
    bool TryOfferBundle();
    void OnPointsClick();
    void Unlock(const Position& position, Callback<void(bool isUnlocked)> onAnswer);

    Ref<ActivityInfo> mActivityInfo;
    std::shared_ptr<const protocol::ShipRoadActivityInfoConfig> mActivityConfig;  // null if none is published
    std::vector<lobby::UI_ShipRoad_Rewards_Item*> mPointRewardItems;              // in the order of the configuration
    LobbyCommonTopBar mTopBar;
    Tracked mUnlocking;  // owns the unlock request, which continues while another window covers this one
};
