// The counters at the top of the siege's screens: the teams that the player can still place, and the attacks left.
// Tapping one explains it. Create it when a window is shown:
//
//     mResBar.emplace(*mMain->m_resBarList);  // in SetData; a list of Component_FleetSiege_TopRes
#pragma once

#include "base/task.h"
#include "protocol/fleet_battle/fleet_battle_types.pb.h"
#include "ui/siege/siege_state.h"

namespace siege {
class UI_Component_FleetSiege_TopRes;
}
namespace ui {
class List;
}

class FleetSiegeResBarCrontroller : public Tracked {
public:
    explicit FleetSiegeResBarCrontroller(ui::List& list);
    void Refresh();
    Task<> DelayRefresh();  // combines all changes within 0.1 seconds

private:
    void ShowResource(siege::UI_Component_FleetSiege_TopRes& item, FleetSiegeResource resource);

    Ref<ui::List> mList;
    const protocol::FleetBattleStageType mStage;
    bool mIsRefreshDue = false;
};
