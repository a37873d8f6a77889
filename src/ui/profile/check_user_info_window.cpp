/*
 * Shows another player's card and the fleet actions the viewer may take on that player. The static
 * Show methods gather the data, open the window and hand the data to one of three setters.
 * SetPlayerData fills in the common part and clears the action buttons; the chat and fleet setters
 * call it first and then pick the page of buttons. Button handlers work on the stored card and
 * member, and answers from the fleet service close or redraw the window.
 */
#include "ui/profile/check_user_info_window.h"

#include "config/fleet_authority_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/system_config.h"
#include "framework/assets/asset_paths.h"
#include "framework/text/number_text.h"
#include "framework/time_manager.h"
#include "items/ship_item_data.h"
#include "protocol/fleet/fleet_invitations.pb.h"
#include "protocol/fleet/fleet_members.pb.h"
#include "protocol/fleet/fleet_queries.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/profile/local_cache_service.h"
#include "services/profile/own_player.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/fill_items.h"
#include "ui/common/toast.h"
#include "ui/fleet/fleet_close_window.h"
#include "ui/fleet/fleet_remove_or_change_leader_window.h"
#include "ui/fleet/fleet_texts.h"
#include "ui/fleet/leave_fleet.h"
#include "ui/fleet/promotion_panel_window.h"
#include "ui/fleet/view_fleet.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_View_UserInfo_Main_Transition.h"

void UICheckUserInfoWindow::ShowPlayerInfo(Card card) {
    if (card->CardInfo.brief().id() == OwnPlayerId()) return;
    UIWindowManager::Instance().ShowWindow<UICheckUserInfoWindow>(
        Unguarded([card](UICheckUserInfoWindow* window) { window->SetPlayerData(card); }));
}

Task<> UICheckUserInfoWindow::ShowChatPlayerInfo(uint64_t playerId) {
    // Lives until the coroutine ends, so it covers the whole wait for the card.
    const BusyIndicator busy;
    const LocalCacheService::Cards cards = co_await Service<LocalCacheService>().LoadCards({playerId});
    if (cards.empty()) co_return Toast::ShowLocId("LOC_NETWORK_UNSTABLE");
    UIWindowManager::Instance().ShowWindow<UICheckUserInfoWindow>(
        Unguarded([card = cards.front()](UICheckUserInfoWindow* window) { window->SetChatPlayerInfo(card); }));
}

// The parameters are taken by value because the coroutine suspends while loading, and references
// to the caller's objects might not last that long.
Task<> UICheckUserInfoWindow::ShowFleetPlayerInfo(protocol::FleetInfo fleet, protocol::FleetMemberInfo member,
                                                  Card card) {
    // The detailed copy replaces the fleet that was passed in. If it can't be loaded, no window
    // opens.
    const auto detailed = co_await WithDetails(fleet);
    if (!detailed) co_return;
    UIWindowManager::Instance().ShowWindow<UICheckUserInfoWindow>(
        Unguarded([fleet = *detailed, member, card](UICheckUserInfoWindow* window) {
            window->SetFleetPlayerInfo(fleet, member, card);
        }));
}

void UICheckUserInfoWindow::Init() {
    UIWindow::Init();
    lobby::UI_View_UserInfo_Main& box = *mMain->m_View_UserInfo_Main;
    HideOnClick({mMain->m_Bg, box.m_WindowFrame->m_Button_Close});
    box.m_Button_Invite->onClick.Add(this, [this] { OnFleetInviteButtonClick(); });
    box.m_Button_Leave->onClick.Add(this, &UICheckUserInfoWindow::OnFleetLeaveButtonClick);
    box.m_Button_CancelClose->onClick.Add(this, [this] { OnFleetCancelCloseButtonClick(); });
    box.m_Button_Position->onClick.Add(this, &UICheckUserInfoWindow::OnFleetChangePosButtonClick);
    box.m_Button_KickOut->onClick.Add(this, &UICheckUserInfoWindow::OnFleetRemoveMemberButtonClick);
    // The height is worked out from the source size, not the current one, so repeated page changes
    // don't add up: it is the source height with no buttons and 100 more with them.
    box.m_c3->OnChanged().Add(this, [&box] {
        const bool hasButtons = box.m_c3->SelectedPage() != lobby::UI_View_UserInfo_Main::Page_c3::nothing;
        box.SetHeight(box.SourceSize().y + (hasButtons ? 100.0f : 0));
    });
}

void UICheckUserInfoWindow::OnShow() {
    UIWindow::OnShow();
    auto& fleets = Service<FleetService>();
    Listen(fleets.OnHandleFleetPosAckMsgRsp, &UICheckUserInfoWindow::HideAfterSuccess<protocol::HandleFleetPosAckMsg>);
    Listen(fleets.OnKickFleetMemberAckMsgRsp,
           &UICheckUserInfoWindow::HideAfterSuccess<protocol::KickFleetMemberAckMsg>);
    Listen(fleets.OnFleetCancelDismissAckMsgRsp,
           &UICheckUserInfoWindow::HideAfterSuccess<protocol::FleetCancelDismissAckMsg>);
    // A change of leader alters what the viewer may do but keeps the window open, so the card is
    // filled in again instead of hidden. The arguments are the window's own fields; copying a
    // protobuf message onto itself changes nothing.
    Listen(fleets.OnFleetChangeLeaderAckMsgRsp, [this](const protocol::FleetChangeLeaderAckMsg& answer) {
        if (answer.ret() == protocol::RcOk) SetFleetPlayerInfo(mFleetInfo, mFleetMemberInfo, mPlayerCardInfoData);
    });
}

// Must run before a page of m_c3 is chosen, because it resets that page. It also stores the card
// that ShowDefenceTeam, MayInvite and the button handlers read.
void UICheckUserInfoWindow::SetPlayerData(Card card) {
    using Box = lobby::UI_View_UserInfo_Main;
    Box& box = *mMain->m_View_UserInfo_Main;
    mPlayerCardInfoData = card;
    const protocol::PlayerBriefInfo& brief = card->CardInfo.brief();
    box.m_UserAvatar->SetData(brief);
    box.m_UserName->SetText(brief.role_info().name());
    box.m_PlayerPowerNum->SetText(ShortAmount(card->PlayerPower()));
    const raid_rank_info_raw* rank = card->RaidRankInfoRaw;
    // Without a rank row the URL is set to empty, so the icon of a previously shown player doesn't
    // stay.
    box.m_RankIcon->SetUrl(rank ? GlobalDefine::UI_RAID_RANK_ICON_PATH + rank->rank_icon : "");

    box.m_c1->SetSelectedPage(brief.fleet_id() == 0 ? Box::Page_c1::no_fleet : Box::Page_c1::fleet);
    box.m_FleetName->SetText(brief.fleet());
    box.m_FleetTag->SetText(FleetTexts::Tag(brief.fleet_tag()));
    const int position = brief.fleet_pos();
    // The position is part of the text key, so 2 gives LOC_FLEET_POSITION_2. Zero or less shows no
    // text.
    box.m_FleetPosition->SetText(position > 0 ? Loc(fmt::format("LOC_FLEET_POSITION_{}", position)) : "");
    ShowDefenceTeam();

    // Starts with no buttons, so that actions offered for an earlier player can't remain when the
    // caller selects no page.
    box.m_c3->SetSelectedPage(Box::Page_c3::nothing);
    const bool isInvited = Service<FleetService>().IsFleetInvited(brief.id());
    box.m_Button_Invite->SetText(Loc(isInvited ? "LOC_CARD_INVITED" : "LOC_CARD_INVITE"));
    box.m_Button_Invite->SetTouchable(!isInvited);
    // A player who refuses invitations gets a grey button that can still be touched, so the click
    // reaches OnFleetInviteButtonClick and its toast explains why. An already invited player's
    // button is grey and can't be touched.
    box.m_Button_Invite->SetGrayed(isInvited || brief.role_info().refuse_inviate());
}

void UICheckUserInfoWindow::ShowDefenceTeam() {
    using Box = lobby::UI_View_UserInfo_Main;
    Box& box = *mMain->m_View_UserInfo_Main;
    const PvpDefenceTeamData& team = mPlayerCardInfoData->DefenceTeamData;
    CommonItemList ships;
    float powerOfShips = 0;
    for (const FormationSlotModel& slot : team.Formation) {
        // A formation can hold empty slots; they add neither power nor an icon.
        if (!slot.Ship) continue;
        powerOfShips += slot.Ship->TotalPower();
        ships.push_back(slot.Ship);
    }
    // Depends on the slots, not the ships: a formation whose slots are all empty still shows the
    // team page, with an empty list.
    box.m_c2->SetSelectedPage(team.Formation.empty() ? Box::Page_c2::no_team : Box::Page_c2::team);
    // The stored team power wins unless it is zero; then the sum of the ships is used. With a
    // stored 0 and ships of 1200 and 800, the total shown is 2000.
    box.m_TeamPower->m_title->SetText(Utils::ToThousand(team.TeamPower != 0 ? team.TeamPower : double{powerOfShips}));
    FillItems(*box.m_DefenceTeamList, ships, ItemStyleType::Normal, CommonItemTipsType::None);
}

// --- Available actions

bool UICheckUserInfoWindow::MayInvite() const {
    // No row for the viewer's position means no right to invite. A player whose position is
    // FleetPos1 is never offered an invitation.
    const fleet_authority_raw* own = fleet_authority_raw::GetData(Service<FleetService>().OwnPosition());
    return own && own->can_invite && mPlayerCardInfoData->CardInfo.brief().fleet_pos() != protocol::FleetPos1;
}

// Returns true if the member has a lower position than the player, and has not led the fleet in the last 24 hours.
// The first call after the player has handed over the leadership returns false.
bool UICheckUserInfoWindow::MayManage(const protocol::FleetMemberInfo& member) {
    constexpr int64_t kSecondsAfterLeading = 24 * 60 * 60;
    const int position = Service<FleetService>().OwnPosition();
    // This call has a side effect: it stores the current position for the next comparison. Calling
    // it twice for one refresh would lose the handover, since the second call would already find
    // the new position.
    const int before = std::exchange(mPlayerCurrentPos, position);
    const bool hasHandedOver = before == protocol::FleetPos1 && position > before;
    const int64_t sinceLeading = ServerNow() - member.last_leader_ts();
    // A smaller number is a higher position, so members of equal position can't manage each other.
    // A member who last led 86399 seconds ago is still protected; at 86400 the protection ends.
    return !hasHandedOver && position < member.pos() && sinceLeading >= kSecondsAfterLeading;
}

void UICheckUserInfoWindow::SetChatPlayerInfo(Card card) {
    SetPlayerData(std::move(card));
    const protocol::PlayerBriefInfo& brief = mPlayerCardInfoData->CardInfo.brief();
    const bool isOwn = brief.id() == OwnPlayerId();
    const bool isOfOtherFleet = static_cast<int64_t>(brief.fleet_id()) != Service<FleetService>().OwnFleetId();
    // From chat, inviting is the only action on offer. In each other case the page stays as
    // SetPlayerData left it, without buttons.
    if (!isOwn && isOfOtherFleet && MayInvite())
        mMain->m_View_UserInfo_Main->m_c3->SetSelectedPage(lobby::UI_View_UserInfo_Main::Page_c3::invite);
}

void UICheckUserInfoWindow::SetFleetPlayerInfo(const protocol::FleetInfo& fleet,
                                               const protocol::FleetMemberInfo& member, Card card) {
    using Page = lobby::UI_View_UserInfo_Main::Page_c3;
    // The fleet and member are kept because the position window needs the member later, and a
    // change of leader calls this method again with both.
    mFleetInfo = fleet;
    mFleetMemberInfo = member;
    SetPlayerData(std::move(card));
    const auto& fleets = Service<FleetService>();
    const bool isOwn = mPlayerCardInfoData->CardInfo.brief().id() == OwnPlayerId();
    Page page = Page::nothing;
    // The order of the cases matters. Another fleet's member can at most be invited, and the
    // player's own entry is handled before MayManage, so MayManage and its stored position are
    // only touched for fellow members.
    if (fleet.id() != fleets.OwnFleetId()) page = MayInvite() ? Page::invite : Page::nothing;
    else if (isOwn) page = fleets.IsInDismissTime() ? Page::dismissing : Page::leave;
    else if (MayManage(member))
        page = fleets.OwnPosition() == protocol::FleetPos1   ? Page::leader
               : fleets.OwnPosition() == protocol::FleetPos2 ? Page::deputy
                                                             : Page::nothing;
    mMain->m_View_UserInfo_Main->m_c3->SetSelectedPage(page);
}

Task<> UICheckUserInfoWindow::OnFleetInviteButtonClick() {
    // Holding the shared pointer keeps this card, and the brief that refers into it, alive and
    // unchanged across the waits, even if the window is given another player meanwhile.
    const Card card = mPlayerCardInfoData;
    const protocol::PlayerBriefInfo& brief = card->CardInfo.brief();
    if (brief.role_info().refuse_inviate()) co_return Toast::ShowLocId("LOC_FLEET_REFUSE_INVITE_TIPS");
    auto& fleets = Service<FleetService>();
    // The player's own fleet is loaded on demand. The data is read again afterwards, and if there
    // is still no fleet the click ends without a message.
    if (!Service<UserService>().Data().FleetInfo) co_await AskServer(fleets.SendLoadPlayerFleetInfoReqMsg());
    const auto& own = Service<UserService>().Data().FleetInfo;
    if (!own || own->id() == 0) co_return;
    if (own->member_cnt() >= SystemConfig::FleetMembersMaxCount) co_return Toast::ShowLocId("LOC_FLEET_MEMBER_FULL");
    // A player exactly at the power limit passes; with a limit of 5000, a power of 4999 is
    // refused.
    if (int64_t{card->PlayerPower()} < own->setting().power_limit())
        co_return Toast::ShowLocId("LOC_FLEET_INVITE_FAIL_TIPS");
    // Asked again here because the button's state dates from when the card was filled in, and an
    // invitation may have been sent since.
    if (fleets.IsFleetInvited(brief.id())) co_return Toast::ShowLocId("LOC_FLEET_INVITED_TIPS");

    // Refusals are passed on because two of the codes below get their own toast. The remaining
    // errors go to the common message box, and each of these paths leaves the window open.
    const auto answer = co_await AskServer(fleets.SendFleetInvitationsReqMsg(brief.id(), true), OnRefusal::PassOn);
    if (!answer) co_return;
    if (answer->ret() == protocol::RcFleetDismissing) co_return Toast::ShowLocId("LOC_FLEET_CLOSED_TIPS");
    if (answer->ret() == protocol::RcFleetJoinAlready)
        co_return Toast().Set(Loc("LOC_FLEET_JOIN_SUCCESS", brief.role_info().name())).Show();
    using Answer = protocol::FleetInviationsAckMsg;
    if (CommonMessageBoxData::TryShowServerErrorMessageBox<Answer>(answer->ret(), "LOC_ERROR")) co_return;
    // Asks for a newer card of the invited player after success, so the cached one doesn't go on
    // being used as it was before the invitation.
    Service<LocalCacheService>().SendLoadNewestPlayerCardReqMsg(brief.id(), {});
    Hide();
}

Task<> UICheckUserInfoWindow::OnFleetCancelCloseButtonClick() {
    auto& fleets = Service<FleetService>();
    // Loads the fleet afresh for the closing window instead of using mFleetInfo, which dates from
    // when this card was opened.
    const auto answer = co_await AskServer(fleets.GetFleetInfo(fleets.OwnFleetId(), false));
    if (!answer) co_return;
    UIWindowManager::Instance().ShowWindow<UIFleetCloseWindow>(
        Unguarded([fleet = answer->fleet_info()](UIFleetCloseWindow* window) { window->SetFleetInfo(fleet, false); }));
}

void UICheckUserInfoWindow::OnFleetChangePosButtonClick() {
    UIWindowManager::Instance().ShowWindow<UIPromotionPanelWindow>(
        Unguarded([member = mFleetMemberInfo, card = mPlayerCardInfoData](UIPromotionPanelWindow* window) {
            window->SetMember(member, card);
        }));
}

void UICheckUserInfoWindow::OnFleetRemoveMemberButtonClick() {
    UIWindowManager::Instance().ShowWindow<UIFleetRemoveOrChangeLeaderWindow>(
        Unguarded([card = mPlayerCardInfoData](UIFleetRemoveOrChangeLeaderWindow* window) {
            window->SetRemoveFleetMember(card);
        }));
}

void UICheckUserInfoWindow::OnFleetLeaveButtonClick() {
    Hide();
    LeaveFleet();
}

WINDOW(UICheckUserInfoWindow, .layer = UILayerOrder::POP, .blurred = true)
