// The result of a battle against the computer. A view for the battle's mode (pve_result_view.h) fills it.
#pragma once

#include "ui/battle/result/battle_result_window.h"

namespace battle {
class UI_Campaign_Result;
}

class UIPveBattleResultWindow : public WindowOf<battle::UI_Campaign_Result, UIBattleResultWindow> {
public:
    class ViewImpl;

    UIPveBattleResultWindow();
    ~UIPveBattleResultWindow() override;

    Callback<void()> OnClickNextLevel;

    void OnNextLevelBtnClick();
    void OnRetryBtnClick() override;
    void OnEditTeamBtnClick() override;
    void OnClickDeviceBackButton() override;

private:
    static std::unique_ptr<ViewImpl> GetViewImpl();

    void OnShow() override;
    void OnHide() override;
    void OnDestroy() override;

    std::unique_ptr<ViewImpl> mViewImpl;  // null while the window is hidden
};
