// The attributes of all towers in this siege, with a page for auras and one for limitations. SetData takes a bool:
// whether to show the latter first.
#pragma once

#include "ui/framework/ui_window.h"

namespace siege {
class UI_Component_FleetSiege_Attributes;
}

struct FleetSiegeAttrInfo {
    std::string desc;
    std::string tower;  // the tower's name, or a text that no tower has the attribute
};

std::vector<FleetSiegeAttrInfo> GetAttrList(bool isDebuff);

class UIFleetSiegeAttributesWindow : public WindowOf<siege::UI_Component_FleetSiege_Attributes> {
    void Init() override;
    void SetData(std::any data) override;
    void Refresh();
};
