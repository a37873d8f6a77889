/*
 * Declares the treasure box window, which needs no parameter to open.
 */
#pragma once

#include "ui/framework/ui_window.h"

namespace siege {
class UI_Component_FleetSiege_TreasureBox;
}

class UIFleetSiegeTreasureBoxWindow : public WindowOf<siege::UI_Component_FleetSiege_TreasureBox> {
    void Init() override;
};
