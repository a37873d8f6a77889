// The list of fleets for members of a fleet, with their own below.
#pragma once

#include <vector>

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"
#include "services/fleet/fleet_filter_info.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_Fleet_Rank;
}

class UIFleetInnerRankingsView : public ViewOf<lobby::UI_Fleet_Rank> {
public:
    void SetFleetInfo(const protocol::FleetInfo& fleet);
    void Back();  // clears the search text

private:
    void Init() override;
    void OnShow() override;
    Task<> SearchFleet();
    void OnButtonFilterClick();

    std::shared_ptr<FleetFilterInfo> mFilterInfo = std::make_shared<FleetFilterInfo>();
    protocol::FleetInfo mFleetInfo;
    bool mIsSearching = false;
    bool mHasSearched = false;
};
