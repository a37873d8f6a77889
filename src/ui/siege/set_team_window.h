// Sets, changes or removes the team that defends a slot at a tower. An empty slot is reserved for three minutes; then
// the window closes.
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
    int64_t cntDownStartTime = 0;  // UTC second on the server when the slot was reserved
    ShipItemList teamList;         // null in free positions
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
