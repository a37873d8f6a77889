// Which ships may be used up when many rank up at once, and in which order. It works on a copy until that is applied.
#pragma once

#include "ui/framework/ui_window.h"
#include "ui/hangar/upgrade/rank_up_plan.h"

namespace lobby {
class UI_Immdiate_RankUp_FilterPanel_Transition;
}

class UIShipImmediateRankUpFilterWindow : public WindowOf<lobby::UI_Immdiate_RankUp_FilterPanel_Transition> {
public:
    void SetFilterOptions(const RankUpFilterOptions& options);

    void OnClickDeviceBackButton() override;  // closes the picker first

    Callback<void(const RankUpFilterOptions&)> OnFilterOptionsChanged;

private:
    void Init() override;
    void OnHide() override;

    std::vector<std::pair<ui::Button*, bool*>> Checks();
    void RefreshSortDisplay();
    template <class Type, class Picker>
    void OnSortConditionClick(std::vector<Type>& priorities, const ui::Object& entry, Picker& picker, int page);
    void OnNonSortListAreaClick();  // closes the picker
    void OnApplyButtonClick();

    RankUpFilterOptions mFilterOptions;
};
