// The boss of the player's fleet at all difficulties, with the members' ranking by damage. The player attacks from
// here, and opens the boxes earned with the previous boss.
#pragma once

#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

namespace lobby {
class UI_FleetBoss_HP_Item;
class UI_FleetBoss_Main;
}  // namespace lobby

class UIFleetBossWindow : public NavigationWindowOf<lobby::UI_FleetBoss_Main>, public ICommonTopBar {
public:
    static void BackShow();  // returns to the window on the back stack, or opens a new one

    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;

    Task<> ClaimRewards(int difficulty);

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    Task<> LoadBossInfo();
    Task<> LoadNewBosses();
    void OnTimerUpdate();
    void UpdateCountDown();

    void ShowBosses();
    void SelectBoss(lobby::UI_FleetBoss_HP_Item& boss);
    Task<> ShowRank(int difficulty);
    void UpdateClaimStates();
    void UpdateCurrentClaimState();
    void OnAttackClick();

    Ref<lobby::UI_FleetBoss_HP_Item> mCurrentSelectedBossItem;
    bool mIsLoading = false;
};
