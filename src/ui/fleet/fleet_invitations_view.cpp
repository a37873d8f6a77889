/*
 * Lists the invitations the player has received and sends the answers to them. Showing the view
 * copies and sorts the invitations, requests the fleets' details, fills the rows and then
 * refreshes them repeatedly so that the time left stays current. SetInvitation and
 * AnswerFleetInvitation are free functions that need nothing from the view.
 */
#include "ui/fleet/fleet_invitations_view.h"

#include <algorithm>
#include <tuple>

#include "config/loc.h"
#include "config/localized_units.h"
#include "config/system_config.h"
#include "framework/time_manager.h"
#include "protocol/fleet/fleet_invitations.pb.h"
#include "protocol/fleet/fleet_queries.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/fleet/fleet_item.h"
#include "ui/lobby/UI_InviteMe_Page.h"

namespace {

using State = lobby::UI_FleetOption_Invite::Page_c_state;

// For an invitation sent at 1000 with a lifetime of 600, the result at 1500 is 100. It turns
// negative once the invitation has expired.
int64_t SecondsLeft(const protocol::FleetInviateInfo& invitation) {
    return int64_t{invitation.inviate_ts()} + SystemConfig::FleetInviteExpireTime - ServerNow();
}

// The player's answer takes precedence over the time, so an accepted invitation never turns into
// an expired one. With exactly 0 seconds left it is still waiting.
State StateOf(const protocol::FleetInviateInfo& invitation) {
    if (invitation.be_inviated_player_op_type() == protocol::PbiotAgree) return State::accepted;
    if (invitation.be_inviated_player_op_type() != protocol::PbiotNone) return State::declined;
    return SecondsLeft(invitation) >= 0 ? State::waiting : State::expired;
}

}  // namespace

void SetInvitation(lobby::UI_FleetOption_Invite& option, const protocol::FleetInviateInfo& invitation) {
    option.m_c_state->SetSelectedPage(StateOf(invitation));
    option.m_countDown->SetText(Loc("LOC_TIME_LEFT", HotfixUtils::TimeToLocString(SecondsLeft(invitation))));
    // The handlers copy the fleet id, so they don't depend on the invitation staying alive.
    option.m_buttonApprove->onClick.Add(&option, [id = invitation.fleet_id()] { AnswerFleetInvitation(id, true); });
    option.m_buttonDecline->onClick.Add(&option, [id = invitation.fleet_id()] { AnswerFleetInvitation(id, false); });
}

// Refusals are passed on so that they can be explained here. No answer at all gives false, and so
// does a full fleet, whose invitation stays open. An expired invitation gives true, because
// nothing is left to answer.
Task<bool> AnswerFleetInvitation(int fleetId, bool accepts) {
    const auto answer = co_await AskServer(Service<FleetService>().SendPlayerFleetInviationsReqMsg(fleetId, accepts),
                                           OnRefusal::PassOn);
    if (!answer) co_return false;
    if (answer->ret() == protocol::RcTime) Toast::ShowLocId("LOC_FLEET_INVITATION_OVER");
    else if (answer->ret() == protocol::RcFleetFull) Toast::ShowLocId("LOC_FLEET_JOIN_TIPS2");
    else
        CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::PlayerFleetInviationsAckMsg>(answer->ret(),
                                                                                                  "LOC_ERROR");
    co_return answer->ret() == protocol::RcOk || answer->ret() == protocol::RcTime;
}

void UIFleetInvitationsView::OnShow() {
    UIView::OnShow();
    ShowInvitations();
}

Task<> UIFleetInvitationsView::ShowInvitations() {
    // Copies the list of pointers, so sorting doesn't change the order in the service.
    mInvitations = Service<FleetService>().Data().InvitationsForMe;
    std::ranges::sort(mInvitations, {}, [](const Invitation& one) {
        // Groups by answer, then puts the newest first: times 1000 and 2000 become -1000 and
        // -2000, so 2000 leads. The widening to 64 bits keeps the negation from wrapping. The
        // fleet id settles ties.
        return std::tuple(one->be_inviated_player_op_type(), -int64_t{one->inviate_ts()}, one->fleet_id());
    });
    mMain->m_c1->SetSelectedPage(mInvitations.empty() ? Layout::Page_c1::empty : Layout::Page_c1::list);
    // SetItem reads mFleetInfoMap, so the details must be in place before the list is filled.
    co_await RefreshFleetInfos();
    mMain->m_FleetList->Fill<lobby::UI_FleetItem>(mInvitations, Guard(this, &UIFleetInvitationsView::SetItem));
    Every(1000, &UIFleetInvitationsView::RefreshCountDown);
}

// Requests the fleets' details. If that fails, the rows show only the data in the invitations.
Task<> UIFleetInvitationsView::RefreshFleetInfos() {
    std::vector<int> ids;
    // Several invitations can name the same fleet, and each id is requested once: 4, 7, 4 becomes
    // 4, 7.
    for (const Invitation& invitation : mInvitations)
        if (std::ranges::count(ids, invitation->fleet_id()) == 0) ids.push_back(invitation->fleet_id());
    const auto answer = co_await AskServer(Service<FleetService>().SendQueryFleetBriefInfoReqMsg(ids));
    // Cleared even if the request failed, so no details from an earlier visit remain.
    mFleetInfoMap.clear();
    if (answer)
        for (const protocol::FleetInfo& fleet : answer->fleets()) mFleetInfoMap[fleet.id()] = fleet;
}

void UIFleetInvitationsView::RefreshCountDown() { mMain->m_FleetList->Refresh(); }

void UIFleetInvitationsView::SetItem(lobby::UI_FleetItem& row, const Invitation& invitation) {
    const auto known = mFleetInfoMap.find(invitation->fleet_id());
    protocol::FleetInfo fleet;
    if (known != mFleetInfoMap.end()) fleet = known->second;
    else {
        // Only these fields are known from the invitation. The others keep their protobuf
        // defaults, so the score, for example, reads 0.
        fleet.set_id(invitation->fleet_id());
        fleet.set_name(invitation->fleet_name());
        fleet.set_tag(invitation->fleet_tag());
        fleet.mutable_setting()->set_lang(invitation->fleet_lang());
    }
    row.SetFleetInfo(fleet);
    row.m_c1->SetSelectedPage(lobby::UI_FleetItem::Page_c1::invited);
    // This must follow SetFleetInfo, which selects a page for joining or applying on the same
    // controller.
    row.m_FleetItem5_Option->m_c1->SetSelectedPage(lobby::UI_FleetItem5_Option::Page_c1::invited);
    SetInvitation(*row.m_FleetItem5_Option->m_Button_Refuse, *invitation);
}
