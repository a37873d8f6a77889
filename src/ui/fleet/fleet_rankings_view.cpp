/*
 * Loads the fleets from the server each time the view is shown, keeps those with a rank and lists
 * them from the best rank down. If the request fails, the view stays as it was.
 */
#include "ui/fleet/fleet_rankings_view.h"

#include <algorithm>

#include "protocol/fleet/fleet_joining.pb.h"
#include "services/fleet/fleet_filter_info.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/fleet/fleet_item.h"
#include "ui/lobby/UI_Rank_Page.h"

void UIFleetRankingsView::OnShow() {
    UIView::OnShow();
    RequestFleets();
}

Task<> UIFleetRankingsView::RequestFleets() {
    FleetFilterInfo all;
    all.LanguageIndex = -1;
    const auto answer = co_await AskServer(Service<FleetService>().SendSearchFleetReqMsg("", all));
    if (!answer) co_return;
    std::vector<protocol::FleetInfo> fleets(answer->fleet_info().begin(), answer->fleet_info().end());
    // A rank of 0 or less means that the fleet isn't ranked. Such fleets must go before the
    // ascending sort, which would put them on top: ranks 3, 0, 1 become 1, 3.
    std::erase_if(fleets, [](const protocol::FleetInfo& fleet) { return fleet.rank() <= 0; });
    std::ranges::sort(fleets, {}, &protocol::FleetInfo::rank);
    UpdateFleets(fleets);
}

void UIFleetRankingsView::UpdateFleets(const std::vector<protocol::FleetInfo>& fleets) {
    // The list can be empty even after a successful answer, if none of the fleets found has a
    // rank.
    mMain->m_c1->SetSelectedPage(fleets.empty() ? Layout::Page_c1::empty : Layout::Page_c1::list);
    const auto render = [](lobby::UI_FleetItem& row, const protocol::FleetInfo& fleet) {
        row.SetFleetInfo(fleet);
        row.m_c1->SetSelectedPage(lobby::UI_FleetItem::Page_c1::rankings);
    };
    mMain->m_FleetList->Fill<lobby::UI_FleetItem>(fleets, render);
}
