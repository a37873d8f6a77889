// The tiers of fleets in sieges: the cups that each needs, wins and loses, and what its points bring. The one of the
// player's fleet is marked.
#pragma once

#include "ui/framework/ui_window.h"

namespace siege {
class UI_Component_FleetSiege_FleetRank;
}

class UIFleetSiegeFleetRankWindow : public WindowOf<siege::UI_Component_FleetSiege_FleetRank> {
    void Init() override;
};
