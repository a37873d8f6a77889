// Ranks up all ships of a rank with one request. The game selects the ships to consume, and the player can exclude
// ships from ranking up.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"
#include "ui/hangar/upgrade/rank_up_plan.h"

namespace lobby {
class UI_Immdiate_RankUp_Panel_Transition;
}  // namespace lobby

class UIShipImmediateRankUpWindow : public WindowOf<lobby::UI_Immdiate_RankUp_Panel_Transition> {
    struct Row {
        PlannedRankUp plan;
        std::shared_ptr<ShipItemData> before;  // copy of the ship before its rank-up, which the row displays
    };

    void Init() override;
    void OnShow() override;
    void OnHide() override;

    Task<> ShowPlans();
    void RefreshTabs();
    int SelectedRank() const;
    void OnClickTabItem();
    void ShipListRenderer(int index, ui::Object& item);
    void SetRankUpButton();
    Task<> OnClickRankUpBtn();
    void OnShipImmediateRankUpSuccess();
    void OnFilterBtnClick();

    RankUpFilterOptions mFilterOptions;
    ShipIds mShipsInTeams;
    ShipItemList mCanRankUpShips, mEatableShips;
    ShipIds mExcludedShips;  // not to be ranked up; forgotten when the window closes
    std::vector<Row> mRows;  // created when a tab is selected
};
