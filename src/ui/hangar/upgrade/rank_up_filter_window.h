// Sets which ships a bulk rank-up may consume, and in which order.
#pragma once

#include "ui/framework/ui_window.h"
#include "ui/hangar/upgrade/rank_up_plan.h"

namespace lobby {
class UI_Immdiate_RankUp_FilterPanel_Transition;
}

class UIShipImmediateRankUpFilterWindow : public WindowOf<lobby::UI_Immdiate_RankUp_FilterPanel_Transition> {
public:
    void SetFilterOptions(const RankUpFilterOptions& options);

    void OnClickDeviceBackButton() override;  // closes the list of priorities if it is open, otherwise the window

    Callback<void(const RankUpFilterOptions&)> OnFilterOptionsChanged;

private:
    void Init() override;
    void OnHide() override;

    std::vector<std::pair<ui::Button*, bool*>> Checks();
    void RefreshSortDisplay();
    template <class Type, class Picker>
    void OnSortConditionClick(std::vector<Type>& priorities, const ui::Object& entry, Picker& picker, int page);
    void OnNonSortListAreaClick();
    void OnApplyButtonClick();

    RankUpFilterOptions mFilterOptions;
};
