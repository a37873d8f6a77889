// The tiers of fleets in sieges, with the required cups, the cups for victories and defeats, and the rewards.
#pragma once

#include "ui/framework/ui_window.h"

namespace siege {
class UI_Component_FleetSiege_FleetRank;
}

class UIFleetSiegeFleetRankWindow : public WindowOf<siege::UI_Component_FleetSiege_FleetRank> {
    void Init() override;
};
