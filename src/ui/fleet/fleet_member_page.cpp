/*
 * Draws the member list that FleetMemberPageProxy keeps. Each OnUpdateMemberList event refills all
 * rows and then calls OnPlayerMemberUpdate, so the owner of the page can read the player's new
 * state.
 */
#include "ui/fleet/fleet_member_page.h"

#include "ui/fleet/member_item.h"
#include "ui/lobby/UI_MemberItem.h"
#include "ui/lobby/UI_Member_Page.h"
#include "ui/profile/check_user_info_window.h"

void UIFleetMemberPage::Init() {
    UIView::Init();
    mProxy = CreateProxy<FleetMemberPageProxy>();
}

void UIFleetMemberPage::OnShow() {
    UIView::OnShow();
    Listen(mProxy->OnUpdateMemberList, &UIFleetMemberPage::OnUpdateMemberList);
}

void UIFleetMemberPage::OnUpdateMemberList() {
    mMain->m_list->Fill<lobby::UI_MemberItem>(mProxy->MemberList(), Guard(this, &UIFleetMemberPage::SetItem));
    OnPlayerMemberUpdate();
}

void UIFleetMemberPage::SetItem(lobby::UI_MemberItem& item, const Row& row) {
    SetMemberRow(item, *row);
    // The handler shares ownership of the row's model, so its data stays usable even if the proxy
    // has rebuilt the list.
    item.onClick.Add(this, [this, row] {
        UICheckUserInfoWindow::ShowFleetPlayerInfo(mProxy->FleetInfo(), row->MemberInfo, row->PlayerCardInfo);
    });
    item.m_Button_Checkin->onClick.Add(this, [this](ui::EventContext& context) {
        // Without this the click would also reach the row, whose handler opens the player's info
        // window.
        context.StopPropagation();
        mProxy->PlayerCheck();
    });
}
