/*
 * Lists the players whose invitation to the fleet is still open and lets the user withdraw it.
 * RequestInviteList first has the fleet service load the invitations, then loads the cards of the
 * invited players into mInvited. UpdateInviteList draws the cards that match the search text, and
 * Cancel removes a card before telling the server.
 */
#include "ui/fleet/fleet_member_invitations_view.h"

#include "config/loc.h"
#include "protocol/fleet/fleet_invitations.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/fleet/member_item.h"
#include "ui/lobby/UI_Invite_Page.h"
#include "ui/lobby/UI_MemberItem.h"

// Omits players who can no longer accept.
Task<> UIFleetMemberInvitationsView::RequestInviteList() {
    // Lives until the coroutine ends, so it covers both requests and the early returns.
    const BusyIndicator busy;
    // Hide the message "no invitations" during the request.
    if (mInvited.empty()) mMain->m_c1->SetSelectedPage(Layout::Page_c1::list);
    auto& fleets = Service<FleetService>();
    if (!co_await AskServer(fleets.SendLoadFleetInvitaionsReqMsg())) co_return;
    std::vector<uint64_t> ids;
    // The invitations are read from the service's data, not from the answer. A player is kept only
    // if the invitation is unanswered and IsFleetInvited still confirms it.
    for (const auto& invitation : fleets.Data().InvitationsToOthers)
        if (invitation.be_inviated_player_op_type() == protocol::PbiotNone &&
            fleets.IsFleetInvited(invitation.be_inviated_player()))
            ids.push_back(invitation.be_inviated_player());
    const LocalCacheService::Cards cards = co_await Service<LocalCacheService>().LoadCards(ids);
    // No cards for three ids means that loading failed, so the old list stays and a toast is
    // shown. No cards for no ids is a valid result, which empties the list. If only two of three
    // cards arrive, those two are shown.
    if (cards.empty() && !ids.empty()) co_return Toast::ShowLocId("LOC_NETWORK_UNSTABLE");
    mInvited = cards;
    UpdateInviteList();
}

void UIFleetMemberInvitationsView::SearchInputBoxSubmit(const std::string& text) {
    mSearched = text;
    UpdateInviteList();
}

void UIFleetMemberInvitationsView::UpdateInviteList() {
    // Works on a copy, so mInvited keeps the players that the search hides.
    std::vector<Card> shown = mInvited;
    std::erase_if(shown, [this](const Card& card) {
        return card->CardInfo.brief().role_info().name().find(mSearched) == std::string::npos;
    });
    mMain->m_c1->SetSelectedPage(shown.empty() ? Layout::Page_c1::empty : Layout::Page_c1::list);
    mMain->m_list->Fill<lobby::UI_MemberItem>(shown, Guard(this, &UIFleetMemberInvitationsView::SetItem));
}

void UIFleetMemberInvitationsView::SetItem(lobby::UI_MemberItem& row, const Card& card) {
    SetPlayerOfRow(row, *card);
    row.m_c1->SetSelectedPage(lobby::UI_MemberItem::Page_c1::invited);
    row.m_Button_Cancel->onClick.Add(this, [this, card] { Cancel(card); });
}

Task<> UIFleetMemberInvitationsView::Cancel(Card card) {
    // This reference stays valid after the erase and across the wait because card is a parameter
    // by value and holds the data until the coroutine ends.
    const protocol::PlayerBriefInfo& player = card->CardInfo.brief();
    std::erase(mInvited, card);
    // The row disappears at once, before the server has answered. A later RequestInviteList shows
    // the player again if the invitation is still open.
    UpdateInviteList();
    // The refusal is passed on because one code, an invited player who has already joined, is good
    // news and gets its own toast instead of an error box.
    const auto answer =
        co_await AskServer(Service<FleetService>().SendFleetInvitationsReqMsg(player.id(), false), OnRefusal::PassOn);
    if (!answer) co_return;
    if (answer->ret() == protocol::RcFleetJoinAlready)  // the invited player has accepted
        co_return Toast().Set(Loc("LOC_FLEET_JOIN_SUCCESS", player.role_info().name())).Show();
    CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::FleetInviationsAckMsg>(answer->ret(), "LOC_ERROR");
}
