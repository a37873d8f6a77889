/*
 * Searches for fleets by name and filter and lists them, with the player's own fleet in a separate
 * row. SetFleetInfo supplies that fleet and starts the first search; later ones come from the
 * search box, the search button or the filter panel. All of them go through SearchFleet, which
 * lets one run at a time and reads the filter object shared with the panel.
 */
#include "ui/fleet/fleet_inner_rankings_view.h"

#include "base/trimmed.h"
#include "engine/ui/touches.h"
#include "protocol/fleet/fleet_joining.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/fleet/fleet_filter_panel_window.h"
#include "ui/fleet/fleet_item_in_fleet.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Fleet_Rank.h"

void UIFleetInnerRankingsView::Init() {
    UIView::Init();
    mFilterInfo->Init();
    common::UI_InputBOX& search = *mMain->m_SearchGroup->m_InputBox_Name;
    search.SetInputTipsLocId("LOC_SERCH");
    // Tapping the search button while typing can trigger both this and the click below.
    // mIsSearching makes the second call return.
    search.m_InputText->onFocusLost.Add(this, [this] { SearchFleet(); });
    mMain->m_Button_Search->onClick.Add(this, [this] { SearchFleet(); });
    mMain->m_Button_Filter->onClick.Add(this, &UIFleetInnerRankingsView::OnButtonFilterClick);
}

void UIFleetInnerRankingsView::OnShow() {
    UIView::OnShow();
    // The next search again ignores the language, and a search that never finished can't block new
    // ones.
    mIsSearching = mHasSearched = false;
}

void UIFleetInnerRankingsView::Back() { mMain->m_SearchGroup->m_InputBox_Name->m_InputText->SetText(""); }

void UIFleetInnerRankingsView::SetFleetInfo(const protocol::FleetInfo& fleet) {
    if (mFleetInfo.id() != fleet.id()) Back();  // the player has changed fleets
    mFleetInfo = fleet;
    mMain->m_MyRank->SetFleetInfo(fleet);
    mMain->m_MyRank->m_FleetItem2_FleetName->m_c1->SetSelectedPage(lobby::UI_FleetItem2_FleetName::Page_c1::own);
    mHasSearched = false;
    mFilterInfo->Init();
    SearchFleet();
}

Task<> UIFleetInnerRankingsView::SearchFleet() {
    if (std::exchange(mIsSearching, true)) co_return;
    // Wait until the current tap has ended, because the busy indicator would cancel it.
    while (ui::Touches::Instance().IsAnyDown()) co_await NextFrame();
    // A copy, so that replacing the language for the first search doesn't change the filter shown
    // in the panel.
    FleetFilterInfo filter = *mFilterInfo;
    if (!std::exchange(mHasSearched, true)) filter.LanguageIndex = -1;
    const std::string name = Trimmed(mMain->m_SearchGroup->m_InputBox_Name->m_InputText->GetText());
    const auto answer = co_await AskServer(Service<FleetService>().SendSearchFleetReqMsg(name, filter));
    // Cleared before the answer is checked, so the player can try again after a failed request.
    mIsSearching = false;
    if (!answer) co_return;
    std::vector<protocol::FleetInfo> fleets(answer->fleet_info().begin(), answer->fleet_info().end());
    const bool wasFound = std::ranges::count(fleets, mFleetInfo.id(), &protocol::FleetInfo::id) > 0;
    // The player's own fleet is added if the server left it out, but only where it fits. With no
    // search text and the filter's language equal to the fleet's, 20 results become 21; with a
    // name typed in, they stay 20.
    if (!wasFound && name.empty() && mFleetInfo.setting().lang() == mFilterInfo->LanguageIndex)
        fleets.push_back(mFleetInfo);
    // Sort after adding the own fleet, so that it lands in its proper place and not at the end.
    SortFleetList(mFilterInfo->SortType, fleets);
    mMain->m_filter->SetSelectedPage(filter.IsOn() ? Layout::Page_filter::on : Layout::Page_filter::off);
    mMain->m_c1->SetSelectedPage(fleets.empty() ? Layout::Page_c1::empty : Layout::Page_c1::list);
    mMain->m_list->Fill<lobby::UI_FleetItem_InFleet>(
        fleets, [](lobby::UI_FleetItem_InFleet& row, const protocol::FleetInfo& fleet) { row.SetFleetInfo(fleet); });
}

void UIFleetInnerRankingsView::OnButtonFilterClick() {
    UIWindowManager::Instance().ShowWindow<UIFleetFilterPanelWindow>(
        Guard(this, [this](UIFleetFilterPanelWindow* window) {
            // The panel gets the same filter object, so its changes are visible here when
            // OnConfirm starts the search.
            window->SetFilterInfo(mFilterInfo);
            window->OnConfirm = Guard(this, [this] { SearchFleet(); });
        }));
}
