// The player's reserve team, which fills slots that the fleet has left empty.
#pragma once

#include <optional>

#include "ui/framework/ui_window.h"
#include "ui/siege/team_builder.h"

namespace siege {
class UI_Component_FleetSiege_SetExtraTeam;
}

struct FleetSiegeSetExtraTeamWindowParam {
    ShipItemList teamList;  // null in free positions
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
