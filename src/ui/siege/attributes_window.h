// What all towers of this siege do, on one page for the auras and one for the limitations. What no tower has now
// follows at the end. It is shown with a bool: whether it begins with the limitations.
#pragma once

#include "ui/framework/ui_window.h"

namespace siege {
class UI_Component_FleetSiege_Attributes;
}

struct FleetSiegeAttrInfo {
    std::string desc;
    std::string tower;  // which has it, or that none has
};

std::vector<FleetSiegeAttrInfo> GetAttrList(bool isDebuff);

class UIFleetSiegeAttributesWindow : public WindowOf<siege::UI_Component_FleetSiege_Attributes> {
    void Init() override;
    void SetData(std::any data) override;
    void Refresh();
};
