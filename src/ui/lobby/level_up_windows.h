// Pop-ups for a new player level and for unlocked features.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"

struct system_unlock_tips_raw;

namespace lobby {
class UI_SystemUnlockTips_Main_Transition;
class UI_UserLvUp_Main;
}  // namespace lobby

void QueueLevelUpPopUps(uint32_t oldLevel, uint32_t newLevel);

// Shows tips about unlocked features that the player has missed by leaving the game. The server stores which tips were
// seen. At the first login, all tips up to the player's level count as seen.
Task<> QueueMissedTips();

// While battles are repeated automatically, pauses them, and closes after two seconds.
class UIUserLvUpWindow : public WindowOf<lobby::UI_UserLvUp_Main> {
public:
    void TryClose();  // does nothing during the animation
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
