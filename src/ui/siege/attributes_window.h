// The attributes of all towers in this siege: auras, which strengthen ships, and limitations, which exclude some ships.
// SetData takes a bool: true to show the limitations first.
#pragma once

#include "ui/framework/ui_window.h"

namespace siege {
class UI_Component_FleetSiege_Attributes;
}

struct FleetSiegeAttrInfo {
    std::string desc;
    // the tower's name, or a text that says that no tower has this attribute
    std::string tower;
};

std::vector<FleetSiegeAttrInfo> GetAttrList(bool isDebuff);

class UIFleetSiegeAttributesWindow : public WindowOf<siege::UI_Component_FleetSiege_Attributes> {
    void Init() override;
    void SetData(std::any data) override;
    void Refresh();
};
