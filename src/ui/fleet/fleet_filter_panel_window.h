#pragma once

#include "services/fleet/fleet_filter_info.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_FleetFilter_Item;
class UI_Search_Panel;
class UI_Search_Panel_Transition;
}  // namespace lobby

class UIFleetFilterPanelWindow : public WindowOf<lobby::UI_Search_Panel_Transition> {
public:
    // A new sort order changes `filter` immediately; all other values change it when the player confirms.
    void SetFilterInfo(std::shared_ptr<FleetFilterInfo> filter);
    Callback<void()> OnConfirm;

private:
    void Init() override;
    void SetFilterPanel();
    void SetValueRow(lobby::UI_FleetFilter_Item& row, const char* titleKey, int& value, int min, int max);
    static void SetValue(lobby::UI_FleetFilter_Item& row, int& value, int wanted);
    void OnOrderTypeChanged();
    void OnConfirmButtonClick();
    lobby::UI_Search_Panel& Panel() const;

    std::shared_ptr<FleetFilterInfo> mFilterInfo;
    FleetFilterInfo mChosen;
};
