// Explains how to earn points in the event "ship road".
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_ShipRoad_Tips_Main;
}

namespace protocol {
class ShipRoadActivityInfoConfig;
}

class UIHelpShipRoadWindow : public WindowOf<lobby::UI_ShipRoad_Tips_Main> {
public:
    void SetActivity(const protocol::ShipRoadActivityInfoConfig* activityConfig);  // null shows no pages

private:
    void Init() override;
    void AddPage(uint32_t target, const std::string& icon);
};
