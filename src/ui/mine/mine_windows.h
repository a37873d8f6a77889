// Windows to build and upgrade the mine. The player collects its yield by tapping its label in the port.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_navigation_window.h"

struct mine_info_raw;

namespace lobby {
class UI_MineInfo_Main;
class UI_Mine_Upgrade_Main;
}  // namespace lobby

class UIMineWindow : public NavigationWindowOf<lobby::UI_MineInfo_Main> {
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void SetPanelInfo();
    void UpdateCapacityFullLeftTime();
    void FocusMine();
    void OnUpgradeButtonClick();
    void ShowUnlockMessageBox();
    Task<> LevelUp();

    const mine_info_raw* mMineInfoRaw = nullptr;  // the first level if the mine is not built yet
};

// Asks for confirmation. UIMineWindow sends the request, because this window is destroyed before the answer arrives.
class UIMineUpgradeWindow : public WindowOf<lobby::UI_Mine_Upgrade_Main> {
public:
    void SetLv(int currLv);
    Callback<void()> onUpgrade;

private:
    void Init() override;
    void OnUpgradeButtonClick();
};
