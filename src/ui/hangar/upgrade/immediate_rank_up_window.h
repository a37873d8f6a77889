// Ranks up all ships of a rank with one request, except those that the player excludes.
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
        std::shared_ptr<ShipItemData> before;  // copy of the ship before its rank-up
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
    ShipIds mExcludedShips;  // ids of the deselected ships
    std::vector<Row> mRows;
};
