// A battle pass: each level has a free reward, and one for owners of the pass.
#pragma once

#include "protocol/activity/activity_types.pb.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

struct BattlePassActivityModel;

namespace lobby {
class UI_BattlePass_Level;
class UI_BattlePass_Main;
class UI_BattlePass_Reward;
}  // namespace lobby

namespace protocol {
class BattlePassActivityInfoRewardRaw;
}

// Used for one pass at a time, chosen by SetData. The claim methods identify a level by the points
// it needs, while the methods for rows use its index.
class UIBattlePassWindow : public NavigationWindowOf<lobby::UI_BattlePass_Main>, public ICommonTopBar {
public:
    using Level = protocol::BattlePassActivityInfoRewardRaw;

    void SetData(std::any activityId) override;  // `activityId` is an int
    void RefreshView();
    LobbyCommonTopBar TopBar() override;

    // Raised when the window hides and after an advanced pass or levels are bought. The menu of
    // passes listens to it to redraw its rows.
    Event<> OnRefreshMenuView;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnTimerUpdate();

    void ScrollLevels(ui::EventContext& context) const;
    void FillLevel(lobby::UI_BattlePass_Level& row, int index);
    void ShowReward(lobby::UI_BattlePass_Reward& reward, uint32_t itemId, uint32_t count, const Level& level,
                    protocol::ActivityBattlePassPointAwardType type);
    void OnRewardClick(protocol::ActivityBattlePassPointAwardType type, uint32_t neededPoints);
    void OnAward(protocol::ActivityBattlePassPointAwardType type, int neededPoints);
    // Requires a model. Returns a pointer into the model's own levels, or null if no level needs
    // exactly these points.
    const Level* FindLevel(uint32_t neededPoints) const;

    void BuyPass();
    void BuyLevels();
    void Jump();

    Ref<BattlePassActivityModel> mBattlePassModel;
    // Counts from 1, unlike the indexes of Levels(). Updated only by RefreshView.
    int currentLevel = 0;
};
