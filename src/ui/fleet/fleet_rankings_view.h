// The ranking of fleets, for players without a fleet.
#pragma once

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_Rank_Page;
}

class UIFleetRankingsView : public ViewOf<lobby::UI_Rank_Page> {
private:
    void OnShow() override;
    Task<> RequestFleets();
    void UpdateFleets(const std::vector<protocol::FleetInfo>& fleets);
};
