/*
 * Declares the help page, which keeps no state of its own.
 */
#pragma once

#include "ui/framework/ui_window.h"

namespace siege {
class UI_Component_FleetSiege_Help;
}

class UIFleetSiegeHelpWindow : public WindowOf<siege::UI_Component_FleetSiege_Help> {
    void Init() override;
};
