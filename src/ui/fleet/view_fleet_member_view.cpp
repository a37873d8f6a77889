/*
 * Lists a fleet's members and opens a player's details on a click. The fleet goes to the proxy,
 * which announces a new member list, and the rows are then filled from it.
 */
#include "ui/fleet/view_fleet_member_view.h"

#include "ui/fleet/member_item.h"
#include "ui/lobby/UI_MemberItem.h"
#include "ui/lobby/UI_ViewFleet_Member.h"
#include "ui/profile/check_user_info_window.h"

void UIViewFleetMemberView::Init() {
    UIView::Init();
    mProxy = CreateProxy<FleetMemberPageProxy>();
}

void UIViewFleetMemberView::OnShow() {
    UIView::OnShow();
    mProxy->NeedRefreshMemberList();
    Listen(mProxy->OnUpdateMemberList, &UIViewFleetMemberView::OnUpdateMemberList);
}

// Needs the proxy, so Init must have run.
void UIViewFleetMemberView::SetFleet(const protocol::FleetInfo& fleet) { mProxy->SetFleet(fleet); }

void UIViewFleetMemberView::OnUpdateMemberList() {
    using Row = FleetMemberPageProxy::Row;
    mMain->m_list->Fill<lobby::UI_MemberItem>(
        mProxy->MemberList(), Guard(this, [this](lobby::UI_MemberItem& item, const Row& row) {
            SetMemberRow(item, *row);
            // Must follow SetMemberRow, which sets the same controller from the member's C1Index.
            item.m_c1->SetSelectedPage(lobby::UI_MemberItem::Page_c1::other);
            item.onClick.Add(this, [this, row] {
                UICheckUserInfoWindow::ShowFleetPlayerInfo(mProxy->FleetInfo(), row->MemberInfo, row->PlayerCardInfo);
            });
        }));
}
