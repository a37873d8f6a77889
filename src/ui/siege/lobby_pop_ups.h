// What the lobby tells of a siege by itself: that one is under way, and how it has ended. Both lead to its map. Who has
// seen one of them is not shown another.
#pragma once

#include "ui/framework/ui_window.h"

namespace siege {
class UI_FleetSiege_Close_Transition;
class UI_FleetSiege_Open_Transition;
}  // namespace siege

class UIFleetSiegeOpenWindow : public WindowOf<siege::UI_FleetSiege_Open_Transition> {
    void Init() override;
    void OnHide() override;
    void Go();
};

class UIFleetSiegeCloseWindow : public WindowOf<siege::UI_FleetSiege_Close_Transition> {
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void Go(ui::EventContext& context);
};
