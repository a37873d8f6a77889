// Selects the order of the ships in a siege's team window.
#pragma once

#include "services/hangar/ship_order.h"
#include "ui/framework/ui_window.h"

namespace siege {
class UI_Component_FleetSiege_OrderPanel;
}

struct UIFleetSiegeChooseSortWindowParam {
    std::vector<ShipsOrderType> orderTypes;
    int selected = 0;  // index in orderTypes
    Ref<ui::Object> target;
    Callback<void(const UIFleetSiegeChooseSortWindowParam&)> callback;
};

class UIFleetSiegeChooseSortWindow : public WindowOf<siege::UI_Component_FleetSiege_OrderPanel> {
    void Init() override;
    void SetData(std::any data) override;
    void AlignTarget();
    void OnClickItemFunc();

    UIFleetSiegeChooseSortWindowParam mParam;
};
