// The tiers of fleets in sieges, with their required cups and rewards.
#pragma once

#include "ui/framework/ui_window.h"

namespace siege {
class UI_Component_FleetSiege_FleetRank;
}

class UIFleetSiegeFleetRankWindow : public WindowOf<siege::UI_Component_FleetSiege_FleetRank> {
    void Init() override;
};
