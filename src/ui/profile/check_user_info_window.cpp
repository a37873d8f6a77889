#include "ui/profile/check_user_info_window.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "framework/asset_paths.h"
#include "items/ship_item_data.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/items/fill_items.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_View_UserInfo_Main_Transition.h"

void UICheckUserInfoWindow::ShowPlayerInfo(Card card) {
    const UserData& user = Service<UserService>().Data();
    if (card->CardInfo.brief().id() == user.UserInfo.player_id()) return;
    UIWindowManager::Instance().ShowWindow<UICheckUserInfoWindow>(
        {}, Unguarded([card](UICheckUserInfoWindow* window) { window->SetPlayerData(card); }));
}

void UICheckUserInfoWindow::ShowChatPlayerInfo(Card card) {
    UIWindowManager::Instance().ShowWindow<UICheckUserInfoWindow>(
        {}, Unguarded([card](UICheckUserInfoWindow* window) { window->SetChatPlayerInfo(card); }));
}

void UICheckUserInfoWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_View_UserInfo_Main->m_WindowFrame->m_Button_Close});
    // TODO(FleetService): OnFleetInviteButtonClick. It refuses, in this order, who wants no invitations, a full fleet,
    // too little power and who is in invitedList. OnFleetInviationsAckMsgRsp takes him out of that after a refusal.
    // TODO(FleetService): while it is shown, OnHandleFleetPosAckMsgRsp, OnKickFleetMemberAckMsgRsp and
    // OnFleetCancelDismissAckMsgRsp close it on success, and OnFleetChangeLeaderAckMsgRsp fills it again.
    // TODO(UIFleetCloseWindow): OnFleetLeaveButtonClick and OnFleetCancelCloseButtonClick.
    // TODO(UIPromotionPanelWindow): OnFleetChangePosButtonClick.
    // TODO(UIFleetRemoveOrChangeLeaderWindow): OnFleetRemoveMemberButtonClick.
}

void UICheckUserInfoWindow::SetPlayerData(Card card) {
    using Box = lobby::UI_View_UserInfo_Main;
    Box& box = *mMain->m_View_UserInfo_Main;
    mPlayerCardInfoData = card;
    const protocol::PlayerBriefInfo& brief = card->CardInfo.brief();
    box.m_UserAvatar->SetData(brief);
    box.m_UserName->SetText(brief.role_info().name());
    box.m_PlayerPowerNum->SetText(HotfixUtils::ToKiloOrMillion(card->PlayerPower(), 10'000, 10'000'000));
    const raid_rank_info_raw* rank = card->RaidRankInfoRaw;
    box.m_RankIcon->SetUrl(rank ? GlobalDefine::UI_RAID_RANK_ICON_PATH + rank->rank_icon : "");

    box.m_c1->SetSelectedPage(brief.fleet_id() == 0 ? Box::Page_c1::no_fleet : Box::Page_c1::fleet);
    box.m_FleetName->SetText(brief.fleet());
    box.m_FleetTag->SetText("[" + brief.fleet_tag() + "]");
    const int position = brief.fleet_pos();
    box.m_FleetPosition->SetText(position > 0 ? Loc(fmt::format("LOC_FLEET_POSITION_{}", position)) : "");
    ShowDefenceTeam();

    box.m_c3->SetSelectedPage(Box::Page_c3::nothing);
    // TODO(FleetService): m_Button_Invite is disabled while IsFleetInvited(brief.id()); else as follows.
    box.m_Button_Invite->SetGrayed(brief.role_info().refuse_inviate());
}

void UICheckUserInfoWindow::SetChatPlayerInfo(Card card) {
    SetPlayerData(std::move(card));
    // TODO(FleetService): the page invite, if the player has a PlayerFleetInfo and his position can_invite, and the
    // card is another player's, who is in another fleet or none and does not lead one.
}

void UICheckUserInfoWindow::ShowDefenceTeam() {
    using Box = lobby::UI_View_UserInfo_Main;
    Box& box = *mMain->m_View_UserInfo_Main;
    const PvpDefenceTeamData& team = mPlayerCardInfoData->DefenceTeamData;
    CommonItemList ships;
    float powerOfShips = 0;
    for (const FormationSlotModel& slot : team.Formation) {
        if (!slot.Ship) continue;
        powerOfShips += slot.Ship->TotalPower();
        ships.push_back(slot.Ship);
    }
    box.m_c2->SetSelectedPage(team.Formation.empty() ? Box::Page_c2::no_team : Box::Page_c2::team);
    box.m_TeamPower->m_title->SetText(Utils::ToThousand(team.TeamPower != 0 ? team.TeamPower : double{powerOfShips}));
    FillItems(*box.m_DefenceTeamList, ships, ItemStyleType::Normal, CommonItemTipsType::None);
}

WINDOW(UICheckUserInfoWindow, .layer = UILayerOrder::POP, .blurred = true)
