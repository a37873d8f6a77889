#pragma once

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"
#include "protocol/fleet/fleet_invitations_data.pb.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_FleetItem;
class UI_FleetOption_Invite;
class UI_InviteMe_Page;
}  // namespace lobby

// Call this function again to update the time left.
void SetInvitation(lobby::UI_FleetOption_Invite& option, const protocol::FleetInviateInfo& invitation);
// Returns true if the invitation was answered or has expired.
Task<bool> AnswerFleetInvitation(int fleetId, bool accepts);

class UIFleetInvitationsView : public ViewOf<lobby::UI_InviteMe_Page> {
private:
    using Invitation = std::shared_ptr<protocol::FleetInviateInfo>;

    void OnShow() override;
    Task<> ShowInvitations();
    Task<> RefreshFleetInfos();
    void RefreshCountDown();
    void SetItem(lobby::UI_FleetItem& row, const Invitation& invitation);

    std::vector<Invitation> mInvitations;
    std::map<int, protocol::FleetInfo> mFleetInfoMap;
};
