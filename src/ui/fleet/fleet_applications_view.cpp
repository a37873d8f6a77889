/*
 * Lists the fleets to which the player has applied, narrowed by a search text. RequestFleets loads
 * the details of the fleets in the service's apply records and keeps them in mFleets. UpdateFleets
 * redraws from there, so neither searching nor cancelling needs a new query. A flag raised by new
 * apply records and by Back makes the next OnShow load again.
 */
#include "ui/fleet/fleet_applications_view.h"

#include "protocol/fleet/fleet_applications.pb.h"
#include "protocol/fleet/fleet_queries.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/fleet/fleet_item.h"
#include "ui/lobby/UI_MyApply_Page.h"

void UIFleetApplicationsView::Init() {
    UIView::Init();
    // Listen even while this page is hidden, because the player applies to fleets on another page.
    Service<FleetService>().OnPlayerFleetApplyRecordRsp.Add(this, [this] { mNeedRequestFleetList = true; });
}

void UIFleetApplicationsView::OnShow() {
    UIView::OnShow();
    // A redraw is enough after a cancellation, because UpdateFleets leaves out fleets that are no
    // longer in the apply records.
    Listen(Service<FleetService>().OnCancelPlayerApplyInfoAckMsgRsp, &UIFleetApplicationsView::UpdateFleets);
    if (mNeedRequestFleetList) RequestFleets();
    else UpdateFleets();
}

Task<> UIFleetApplicationsView::RequestFleets() {
    mFleets.clear();
    UpdateFleets();
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::list);  // hides the message "no applications" during the request
    std::vector<int> ids;
    for (const auto& record : Service<FleetService>().Data().ApplyRecords.records()) ids.push_back(record.fleet_id());
    const auto answer = co_await AskServer(Service<FleetService>().SendQueryFleetBriefInfoReqMsg(ids));
    if (!answer) co_return;
    // Cleared only after an answer, so when the request fails the next OnShow tries again.
    mNeedRequestFleetList = false;
    mFleets.assign(answer->fleets().begin(), answer->fleets().end());
    UpdateFleets();
}

void UIFleetApplicationsView::SearchTextInputSubmit(const std::string& text) {
    mSearched = text;
    UpdateFleets();
}

void UIFleetApplicationsView::UpdateFleets() {
    std::vector<protocol::FleetInfo> shown;
    for (const protocol::FleetInfo& fleet : mFleets) {
        // The line break stops a search from matching across the end of the name and the start of
        // the tag: "aF" does not find the name "Sea" with the tag "FOX". An empty search matches
        // every fleet.
        const bool isSearched = (fleet.name() + '\n' + fleet.tag()).find(mSearched) != std::string::npos;
        if (isSearched && Service<FleetService>().IsInAppliedRecord(fleet.id())) shown.push_back(fleet);
    }
    mMain->m_c1->SetSelectedPage(shown.empty() ? Layout::Page_c1::empty : Layout::Page_c1::list);
    mMain->m_FleetList->Fill<lobby::UI_FleetItem>(
        shown, Guard(this, [this](lobby::UI_FleetItem& row, const protocol::FleetInfo& fleet) {
            row.SetFleetInfo(fleet);
            row.m_c1->SetSelectedPage(lobby::UI_FleetItem::Page_c1::applied);
            row.m_FleetItem5_Option->m_c1->SetSelectedPage(lobby::UI_FleetItem5_Option::Page_c1::applied);
            // The lambda copies the id, because the click comes after the row's fleet reference
            // has gone.
            row.m_FleetItem5_Option->m_Button_Canncel->onClick.Add(
                this, [id = fleet.id()] { AskServer(Service<FleetService>().SendCancelPlayerApplyInfoReqMsg(id)); });
        }));
}
