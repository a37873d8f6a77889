// The player sets, changes or clears the team that defends a place at a tower of his fleet. Nothing changes until he
// saves. A place that was free is his for three minutes; then the window closes.
#pragma once

#include <optional>

#include "ui/framework/ui_window.h"
#include "ui/siege/team_builder.h"

namespace siege {
class UI_Component_FleetSiege_SetTeam;
}

struct FleetSiegeSetTeamWindowParam {
    int towerCid = 0;
    int slot = 0;
    int64_t cntDownStartTime = 0;  // the server's UTC second at which he got the place
    ShipItemList teamList;         // a place for each position, and a null in those that are free
    Callback<void(ShipItemList)> onCommit;
};

class FleetSiegeSetTeamWindow : public WindowOf<siege::UI_Component_FleetSiege_SetTeam> {
    void Init() override;
    void SetData(std::any data) override;
    void RefreshBuildingTips();
    void RefreshTeam();
    void StartCountDown();
    void UpdateCountDown();
    void CommitFunc();

    FleetSiegeSetTeamWindowParam mParam;
    std::optional<SiegeTeamBuilder> mBuilder;
};
