// A member's applications to other fleets, and invitations from them.
#pragma once

#include <map>
#include <vector>

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_FleetItem;
class UI_MemberApplyManagement_Main;
class UI_MemberApplyManagement_Main_Transition;
}  // namespace lobby

class UIFleetManagerOffersWindow : public WindowOf<lobby::UI_MemberApplyManagement_Main_Transition> {
public:
    void SetFleet();  // call after the answer to SendLoadPlayerFleetInfoReqMsg

private:
    void Init() override;
    void OnShow() override;
    lobby::UI_MemberApplyManagement_Main& Panel() const;
    // Asks the panel's controller, so there is no separate field to keep in step with the visible
    // tab.
    bool ShowsInvitations() const;

    void SelectTab(bool invitations);
    Task<> LoadFleets();
    void UpdateFleetList();
    void ItemRenderer(lobby::UI_FleetItem& row, const protocol::FleetInfo& fleet);

    Task<> CancelApply(int fleetId);
    // Takes a copy of the fleet, because it is still used after the player has answered the
    // question.
    Task<> AcceptInvitation(protocol::FleetInfo fleet);
    Task<> AnswerInvitation(int fleetId, bool accepts);
    Task<> OnRefuseInviteButtonClick();

    // Both are replaced together by LoadFleets. One fleet can be in both lists, and removing it
    // from one leaves the other alone.
    std::vector<protocol::FleetInfo> mApplyFleetList, mInviteFleetList;
    // Set by the first successful answer and not reset afterwards.
    bool mAreFleetsKnown = false;
};
