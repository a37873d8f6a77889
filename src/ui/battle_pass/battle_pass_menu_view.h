// The list of active passes, a page of the task window.
#pragma once

#include "ui/framework/ui_view.h"

struct BattlePassActivityModel;

namespace lobby {
class UI_BattlePass_Menu;
class UI_BattlePass_MenuItem;
}  // namespace lobby

class UIBattlePassMenuView : public ViewOf<lobby::UI_BattlePass_Menu> {
public:
    UIBattlePassMenuView();

private:
    void OnShow() override;
    void OnRefreshMenuView();
    void FillItem(lobby::UI_BattlePass_MenuItem& row, const Ref<BattlePassActivityModel>& pass);
    void OpenPass(int activityId);
    void OnTimerUpdate();

    std::vector<Ref<BattlePassActivityModel>> mPasses;
};
