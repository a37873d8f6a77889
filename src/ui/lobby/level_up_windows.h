// What celebrates a new level of the player: the level with its gifts, and a tip for each feature that it opens.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"

struct system_unlock_tips_raw;

namespace lobby {
class UI_SystemUnlockTips_Main_Transition;
class UI_UserLvUp_Main;
}  // namespace lobby

void QueueLevelUpPopUps(uint32_t oldLevel, uint32_t newLevel);

// Who has left the game before he was told of a feature reads of it in the port. The server keeps which tips he knows;
// an account that comes for the first time knows those of its level.
Task<> QueueMissedTips();

// A series of battles waits while one of the two is shown, and they close by themselves then.
class UIUserLvUpWindow : public WindowOf<lobby::UI_UserLvUp_Main> {
public:
    void TryClose();  // not during its animation
    void OnClickDeviceBackButton() override;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void ShowRewards(int level);
    Task<> Celebrate();

    bool mIsPlayingAnim = false;
};

class UISystemUnlockTipsWindow : public WindowOf<lobby::UI_SystemUnlockTips_Main_Transition> {
public:
    void SetData(std::any row) override;  // a const system_unlock_tips_raw*
    void OnClickDeviceBackButton() override;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnCloseRequest();
    void OnPanelClick(ui::EventContext& context);
    void OnGoClick();

    const system_unlock_tips_raw* mSystemUnlockTipsRaw = nullptr;
};
