/*
 * Shows two tabs of fleets, those the player has applied to and those that have invited the
 * player. SetFleet shows the applications tab at once and starts LoadFleets, which takes the ids
 * from the fleet service's data, asks the server for the fleets and fills both lists.
 * UpdateFleetList then draws the list of the selected tab. Cancelling an application or answering
 * an invitation removes the fleet from its list and redraws, without loading again.
 */
#include "ui/fleet/fleet_manager_offers_window.h"

#include <algorithm>

#include "config/system_config.h"
#include "protocol/fleet/fleet_applications.pb.h"
#include "protocol/fleet/fleet_invitations.pb.h"
#include "protocol/fleet/fleet_joining.pb.h"
#include "protocol/fleet/fleet_queries.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/player_agrees.h"
#include "ui/common/toast.h"
#include "ui/fleet/fleet_invitations_view.h"
#include "ui/fleet/fleet_item.h"
#include "ui/fleet/leave_fleet.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_MemberApplyManagement_Main_Transition.h"

namespace {

// Returns the fleets with these ids that still exist.
std::vector<protocol::FleetInfo> FleetsOf(const protocol::QueryFleetBriefInfoAckMsg& answer,
                                          const std::vector<int>& ids) {
    std::vector<protocol::FleetInfo> fleets;
    // The result keeps the order of the answer, not of ids. An id that the answer lacks is simply
    // left out.
    for (const protocol::FleetInfo& fleet : answer.fleets())
        if (std::ranges::count(ids, fleet.id()) > 0) fleets.push_back(fleet);
    return fleets;
}

}  // namespace

lobby::UI_MemberApplyManagement_Main& UIFleetManagerOffersWindow::Panel() const {
    return *mMain->m_MemberApplyManagement_Main;
}

void UIFleetManagerOffersWindow::Init() {
    UIWindow::Init();
    HideOnClick({Panel().m_Bg_Panel->m_Button_Close, mMain->m_Bg});
    Panel().m_Button_Apply->onClick.Add(this, [this] { SelectTab(false); });
    Panel().m_Button_Invite->onClick.Add(this, [this] { SelectTab(true); });
    Panel().m_Button_RefuseAll->onClick.Add(this, [this] { OnRefuseInviteButtonClick(); });
    Panel().m_Button_Leave->onClick.Add(this, [] { LeaveFleet(); });
}

void UIFleetManagerOffersWindow::OnShow() {
    UIWindow::OnShow();
    auto& fleets = Service<FleetService>();
    Listen(fleets.OnPlayerLeaveFleetNtfMsgRsp, [this] { Hide(); });
    // A join that the server refuses leaves the window open, so the player can still use the other
    // offers.
    Listen(fleets.OnPlayerJoinFleetRsp, [this](const protocol::JoinFleetAckMsg& answer) {
        if (answer.ret() == protocol::RcOk) Hide();
    });
    Listen(fleets.OnJoinFleetNtfMsgRsp, [this] { Hide(); });
}

void UIFleetManagerOffersWindow::SetFleet() {
    const auto& card = Service<UserService>().PlayerCardInfo();
    // Without a loaded player card the button is shown as not selected.
    Panel().m_Button_RefuseAll->SetSelected(card && card->CardInfo.brief().role_info().refuse_inviate());
    // Draws the tab before the request, so the window has a defined page while LoadFleets waits.
    // LoadFleets redraws it when the answer comes.
    SelectTab(false);
    LoadFleets();
}

// --- The lists

bool UIFleetManagerOffersWindow::ShowsInvitations() const {
    return Panel().m_c1->SelectedPage() == lobby::UI_MemberApplyManagement_Main::Page_c1::invitations;
}

void UIFleetManagerOffersWindow::SelectTab(bool invitations) {
    using Page = lobby::UI_MemberApplyManagement_Main::Page_c1;
    // The page of c1 is the only record of the current tab. It must be set before UpdateFleetList,
    // which reads it through ShowsInvitations to pick the list.
    Panel().m_c1->SetSelectedPage(invitations ? Page::invitations : Page::applications);
    Panel().m_Button_Apply->SetSelected(!invitations);
    Panel().m_Button_Invite->SetSelected(invitations);
    UpdateFleetList();
}

Task<> UIFleetManagerOffersWindow::LoadFleets() {
    const FleetServiceData& data = Service<FleetService>().Data();
    std::vector<int> applied, invited, all;
    for (const auto& record : data.ApplyRecords.records()) applied.push_back(record.fleet_id());
    // An invitation with another operation type than PbiotNone has already been dealt with, so it
    // is not offered again.
    for (const auto& invitation : data.InvitationsForMe)
        if (invitation->be_inviated_player_op_type() == protocol::PbiotNone) invited.push_back(invitation->fleet_id());
    // set_union needs sorted input, which the temporary sets provide while also removing
    // duplicates. Applications to 5 and 2 with invitations from 9 and 2 give 2, 5, 9, so a fleet
    // on both lists is requested once.
    std::ranges::set_union(std::set(applied.begin(), applied.end()), std::set(invited.begin(), invited.end()),
                           std::back_inserter(all));
    const auto answer = co_await AskServer(Service<FleetService>().SendQueryFleetBriefInfoReqMsg(all));
    // After a failed request both lists and mAreFleetsKnown stay as they were. If it was the first
    // request, the empty list page remains instead of a message that there are no offers.
    if (!answer) co_return;
    mAreFleetsKnown = true;
    mApplyFleetList = FleetsOf(*answer, applied);
    mInviteFleetList = FleetsOf(*answer, invited);
    UpdateFleetList();
}

void UIFleetManagerOffersWindow::UpdateFleetList() {
    using Page = lobby::UI_MemberApplyManagement_Main::Page_c2;
    const auto& fleets = ShowsInvitations() ? mInviteFleetList : mApplyFleetList;
    // An empty list counts as "none" only once the server has answered. Before that the list page
    // is shown, so the player does not briefly read that there are no applications or invitations.
    Panel().m_c2->SetSelectedPage(!fleets.empty() || !mAreFleetsKnown ? Page::list
                                  : ShowsInvitations()                ? Page::no_invitations
                                                                      : Page::no_applications);
    Panel().m_list->Fill<lobby::UI_FleetItem>(fleets, Guard(this, &UIFleetManagerOffersWindow::ItemRenderer));
}

void UIFleetManagerOffersWindow::ItemRenderer(lobby::UI_FleetItem& row, const protocol::FleetInfo& fleet) {
    using Option = lobby::UI_FleetItem5_Option::Page_c1;
    row.SetFleetInfo(fleet);
    row.m_c1->SetSelectedPage(lobby::UI_FleetItem::Page_c1::join);
    row.m_FleetItem2_FleetName->m_Button_I->onClick.Add(this, [this] { Hide(); });
    lobby::UI_FleetItem5_Option& option = *row.m_FleetItem5_Option;
    option.m_c1->SetSelectedPage(ShowsInvitations() ? Option::invited : Option::applied);
    // The handlers copy the id or the whole fleet because they run long after this call, when the
    // entry that fleet refers to may have been erased or moved within its list.
    option.m_Button_Canncel->onClick.Add(this, [this, id = fleet.id()] { CancelApply(id); });
    for (const auto& invitation : Service<FleetService>().Data().InvitationsForMe)
        if (invitation->fleet_id() == fleet.id()) SetInvitation(*option.m_Button_Refuse, *invitation);
    // Must come after SetInvitation and before the two Add calls. It drops any handlers already on
    // the buttons, so that one click gives one answer, and that answer goes through this window
    // and updates its list.
    option.m_Button_Refuse->m_buttonApprove->onClick.Clear();
    option.m_Button_Refuse->m_buttonDecline->onClick.Clear();
    option.m_Button_Refuse->m_buttonApprove->onClick.Add(this, [this, fleet] { AcceptInvitation(fleet); });
    option.m_Button_Refuse->m_buttonDecline->onClick.Add(this,
                                                         [this, id = fleet.id()] { AnswerInvitation(id, false); });
}

// --- Actions

Task<> UIFleetManagerOffersWindow::CancelApply(int fleetId) {
    // PassOn hands a refusal back to this method, which needs the code to tell a missing
    // application from other errors.
    const auto answer =
        co_await AskServer(Service<FleetService>().SendCancelPlayerApplyInfoReqMsg(fleetId), OnRefusal::PassOn);
    if (!answer) co_return;
    using Answer = protocol::CancelPlayerApplyInfoAckMsg;
    // If the application no longer exists, the player gets a hint and the row is still removed
    // below, because there is nothing left to cancel. For another error that shows a message box,
    // the row stays.
    if (answer->ret() == protocol::RcFleetApplyNotFound) Toast::ShowLocId("LOC_FLEET_APPLY_CANCEL_TIPS");
    else if (CommonMessageBoxData::TryShowServerErrorMessageBox<Answer>(answer->ret(), "LOC_ERROR")) co_return;
    std::erase_if(mApplyFleetList, [&](const protocol::FleetInfo& fleet) { return fleet.id() == fleetId; });
    UpdateFleetList();
}

Task<> UIFleetManagerOffersWindow::AcceptInvitation(protocol::FleetInfo fleet) {
    const auto& card = Service<UserService>().PlayerCardInfo();
    // The member count and the power limit are those of the last LoadFleets and may have changed
    // since. Checking them first spares the player the confirmation question when the fleet is
    // already known to be full or out of reach.
    if (fleet.member_cnt() >= SystemConfig::FleetMembersMaxCount) co_return Toast::ShowLocId("LOC_FLEET_MEMBER_FULL");
    // Power equal to the limit is enough: with a limit of 50000, 49999 is turned down and 50000
    // passes. Without a player card this check is skipped.
    if (card && int64_t{card->PlayerPower()} < fleet.setting().power_limit())
        co_return Toast::ShowLocId("LOC_FLEET_INVITE_FAIL_TIPS");
    if (co_await PlayerAgrees("LOC_FLEET_ACCEPT_OTHER_INVITE_TIPS")) co_await AnswerInvitation(fleet.id(), true);
}

Task<> UIFleetManagerOffersWindow::AnswerInvitation(int fleetId, bool accepts) {
    // Shared by accepting and declining. The row is removed only if AnswerFleetInvitation reports
    // success, so after a failure the player can answer again.
    if (!co_await AnswerFleetInvitation(fleetId, accepts)) co_return;
    std::erase_if(mInviteFleetList, [&](const protocol::FleetInfo& fleet) { return fleet.id() == fleetId; });
    UpdateFleetList();
}

Task<> UIFleetManagerOffersWindow::OnRefuseInviteButtonClick() {
    // The button's state at the time of the click is taken as the player's new wish. If the
    // request fails, the button is set back to the opposite, so that it keeps showing the setting
    // the server has.
    const bool refuses = Panel().m_Button_RefuseAll->Selected();
    if (!co_await AskServer(Service<FleetService>().SendPlayerRefuseInviationReqMsg(refuses)))
        Panel().m_Button_RefuseAll->SetSelected(!refuses);
}

WINDOW(UIFleetManagerOffersWindow, .layer = UILayerOrder::POP, .blurred = true)
