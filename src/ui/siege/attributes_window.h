// The attributes of all towers in this siege: a page for auras, which strengthen ships, and one for limitations, which
// exclude some ships. SetData takes a bool: true to show the limitations first.
#pragma once

#include "ui/framework/ui_window.h"

namespace siege {
class UI_Component_FleetSiege_Attributes;
}

struct FleetSiegeAttrInfo {
    std::string desc;
    std::string tower;  // the tower's name; if no tower has the attribute, a text that says so
};

std::vector<FleetSiegeAttrInfo> GetAttrList(bool isDebuff);

class UIFleetSiegeAttributesWindow : public WindowOf<siege::UI_Component_FleetSiege_Attributes> {
    void Init() override;
    void SetData(std::any data) override;
    void Refresh();
};
