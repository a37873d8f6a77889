// The members' tab of the fleet's window, with the stars that they earned with today's tasks.
#pragma once

#include <optional>

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"
#include "ui/framework/tabs.h"
#include "ui/framework/ui_view.h"
#include "ui/red_point/red_points.h"

struct ItemChange;

namespace lobby {
class UI_Fleet_Member;
}
namespace protocol {
class ItemChgNtfMsg;
}

class UIFleetMemberView : public ViewOf<lobby::UI_Fleet_Member> {
public:
    void SetFleet(const protocol::FleetInfo& fleet, bool selectMemberPage);
    void Back();  // makes the tab reload everything when it is opened again

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void RefreshSubPageFleetInfo();
    void UpdateActivityPoints();
    void RefreshActiveReward();
    Task<> OnActiveRewardButtonClick();
    void OnActivityInfoButtonClick();
    void OnItemChangeNtfRsp(const protocol::ItemChgNtfMsg& notice, const std::vector<ItemChange>& changes);

    std::optional<Tabs> mTabs;
    std::optional<protocol::FleetInfo> mFleetInfo;
    RedPoints mRedPoints;
};
