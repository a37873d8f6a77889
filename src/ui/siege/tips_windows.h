// Tooltips beside the tapped element in the siege's windows.
#pragma once

#include "ui/framework/ui_window.h"
#include "ui/siege/siege_state.h"

namespace siege {
class UI_Component_FleetSiege_ResTips;
class UI_Component_FleetSiege_TagTips;
}  // namespace siege

// Moves the panel to this point of the target, or as close as possible without leaving the screen.
void PlaceBeside(ui::Object& panel, const ui::Object& target, const Vector2& point);

struct UIFleetSiegeResBarTipsWindowParam {
    FleetSiegeResource resource = FleetSiegeResource::Defence;
    Ref<ui::Object> target;
};

class UIFleetSiegeResBarTipsWindow : public WindowOf<siege::UI_Component_FleetSiege_ResTips> {
    void Init() override;
    void SetData(std::any data) override;
};

struct UIFleetSiegeTagTipsWindowParam {
    std::string title, desc, desc2;  // already localised
    Ref<ui::Object> target;
};

class UIFleetSiegeTagTipsWindow : public WindowOf<siege::UI_Component_FleetSiege_TagTips> {
    void Init() override;
    void SetData(std::any data) override;
};
