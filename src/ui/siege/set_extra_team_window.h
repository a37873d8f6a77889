// The player's reserve, which steps in where his fleet has left a place free. It can be changed while the fleets
// prepare.
#pragma once

#include <optional>

#include "ui/framework/ui_window.h"
#include "ui/siege/team_builder.h"

namespace siege {
class UI_Component_FleetSiege_SetExtraTeam;
}

struct FleetSiegeSetExtraTeamWindowParam {
    ShipItemList teamList;  // a place for each position, and a null in those that are free
    Callback<void(ShipItemList)> onCommit;
};

class FleetSiegeSetExtraTeamWindow : public WindowOf<siege::UI_Component_FleetSiege_SetExtraTeam> {
    void Init() override;
    void SetData(std::any data) override;
    void RefreshTeam();
    void CommitFunc();

    FleetSiegeSetExtraTeamWindowParam mParam;
    std::optional<SiegeTeamBuilder> mBuilder;
};
