/*
 * Lists the players who have applied to the fleet and lets the user accept or refuse them.
 * SetFleet passes the fleet to the proxy and requests the applications if they are out of date;
 * the proxy reports them through OnApplyItemListUpdate, and UpdateMemberApplyList draws those that
 * match the search text. Decisions go back to the proxy's HandleApplyInfo, from the row or from
 * the message window.
 */
#include "ui/fleet/fleet_member_applications_view.h"

#include "config/localized_units.h"
#include "services/fleet/fleet_service.h"
#include "services/profile/player_card_info_data.h"
#include "services/service_manager.h"
#include "ui/fleet/fleet_apply_msg_window.h"
#include "ui/fleet/member_item.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Apply_Page.h"
#include "ui/lobby/UI_MemberItem.h"

void UIFleetMemberApplicationsView::Init() {
    UIView::Init();
    mProxy = CreateProxy<FleetApplyListWindowProxy>();
    // Added once in Init rather than with Listen in OnShow, since it must also act while the view
    // is hidden. A change then only sets mNeedRequest, and the next SetFleet loads the list.
    Service<FleetService>().OnFleetApplyInfoChangeNtfMsgRsp.Add(this, [this] {
        if (VisibleInHierarchy()) mProxy->LoadApplications();
        else mNeedRequest = true;
    });
}

void UIFleetMemberApplicationsView::OnShow() {
    UIView::OnShow();
    Listen(mProxy->OnApplyItemListUpdate, [this](const std::vector<Item>& items) {
        mItems = items;
        UpdateMemberApplyList();
    });
}

void UIFleetMemberApplicationsView::SetFleet(const protocol::FleetInfo& fleet) {
    // The proxy has to know the fleet before RequestApplyPlayers asks it to load the applications.
    mProxy->SetFleet(fleet);
    if (mNeedRequest) RequestApplyPlayers();
}

Task<> UIFleetMemberApplicationsView::RequestApplyPlayers() {
    mItems.clear();
    // Clears the old rows from the screen. With no items this selects the empty page, so the page
    // must be set again afterwards.
    UpdateMemberApplyList();
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::list);  // hides the message "no applications" during the request
    // The result only tells whether loading succeeded; the items come through
    // OnApplyItemListUpdate. A failure leaves the flag true, so the next SetFleet tries again.
    mNeedRequest = !co_await mProxy->LoadApplications();
}

void UIFleetMemberApplicationsView::SearchInputBoxSubmit(const std::string& text) {
    mSearched = text;
    UpdateMemberApplyList();
}

void UIFleetMemberApplicationsView::UpdateMemberApplyList() {
    // Filters a copy, so that a shorter search text can bring rows back from mItems without a
    // request.
    std::vector<Item> shown = mItems;
    std::erase_if(shown, [this](const Item& item) {
        // The match is case-sensitive and may be anywhere in the name: "an" finds "Dana" but not
        // "Anna". An empty text matches every name.
        return item.PlayerCardInfo->CardInfo.brief().role_info().name().find(mSearched) == std::string::npos;
    });
    mMain->m_c1->SetSelectedPage(shown.empty() ? Layout::Page_c1::empty : Layout::Page_c1::list);
    mMain->m_list->Fill<lobby::UI_MemberItem>(shown, Guard(this, &UIFleetMemberApplicationsView::SetItem));
    // Takes the ids from the same filtered list as Fill, so that each id belongs to the row at its
    // position.
    mMain->m_list->SetRowIds(shown, [](const Item& item) { return item.ApplyRecord.apply_id(); });
}

void UIFleetMemberApplicationsView::SetItem(lobby::UI_MemberItem& row, const Item& item) {
    SetPlayerOfRow(row, *item.PlayerCardInfo);
    row.m_c1->SetSelectedPage(lobby::UI_MemberItem::Page_c1::applicant);
    row.m_title->SetText(HotfixUtils::TimeToLocString(FleetApplyListWindowProxy::GetApplyLeftTime(item.ApplyRecord)));
    // The handlers hold their own copy of the item, because mItems may be replaced before the
    // click.
    row.m_Button_Accept->onClick.Add(this, [this, item] { mProxy->HandleApplyInfo(item, true); });
    row.m_Button_Refuse->onClick.Add(this, [this, item] { mProxy->HandleApplyInfo(item, false); });
    row.m_Button_ApplyMessage->onClick.Add(this, [this, item] {
        UIWindowManager::Instance().ShowWindow<UIFleetApplyMsgWindow>(
            Guard(this, [this, item](UIFleetApplyMsgWindow* window) {
                // The message window decides nothing itself: its two callbacks make the same calls
                // as the row's own buttons.
                window->SetPlayer(item);
                window->OnAccept = Guard(this, [this, item] { mProxy->HandleApplyInfo(item, true); });
                window->OnRefuse = Guard(this, [this, item] { mProxy->HandleApplyInfo(item, false); });
            }));
    });
}
