/*
 * Fills the list of fleets to join, either page by page with recommendations or at once with a
 * search result. Both paths store the fleets in mFleets and draw them through ShowFleets.
 * mIsRecommendList tells whether scrolling may load more, and mNeedsFleets tells whether the next
 * OnShow starts again from page 0. The buttons of a row check what is known locally before they
 * join or open the application window.
 */
#include "ui/fleet/join_fleet_view.h"

#include "config/language_raw.h"
#include "config/system_config.h"
#include "engine/ui/scroll_pane.h"
#include "protocol/fleet/fleet_applications.pb.h"
#include "protocol/fleet/fleet_joining.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/fleet/fleet_item.h"
#include "ui/fleet/fleet_language_select_window.h"
#include "ui/fleet/join_fleet.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Join_Page.h"

namespace {

bool IsFull(const protocol::FleetInfo& fleet) { return fleet.member_cnt() >= SystemConfig::FleetMembersMaxCount; }

// Only the first matching reason is shown: a full fleet is reported as full even if the player has
// already applied to it.
void Join(const protocol::FleetInfo& fleet) {
    if (IsFull(fleet)) Toast::ShowLocId("LOC_FLEET_MEMBER_FULL");
    else if (Service<FleetService>().IsInAppliedRecord(fleet.id())) Toast::ShowLocId("LOC_FLEET_APPLIED_TIPS");
    else JoinFleet(fleet.id(), "");
}

// Without a player card the power check is skipped and the window opens. Power equal to the limit
// is enough: with a limit of 1000, 999 is refused and 1000 passes.
void Apply(const protocol::FleetInfo& fleet) {
    const auto& card = Service<UserService>().PlayerCardInfo();
    if (IsFull(fleet)) Toast::ShowLocId("LOC_FLEET_MEMBER_FULL");
    else if (card && int64_t{card->PlayerPower()} < fleet.setting().power_limit())
        Toast::ShowLocId("LOC_FLEET_INVITE_FAIL_TIPS");
    else WriteApplication(fleet.id());
}

}  // namespace

void UIJoinFleetView::Init() {
    UIView::Init();
    mFilterInfo->Init();
    mMain->m_FleetList->GetScrollPane()->onScroll.Add(this, &UIJoinFleetView::OnFleetListScroll);
    mMain->m_Button_SelectLanguage->onClick.Add(this, &UIJoinFleetView::OnLangButtonClick);
    mMain->m_Button_Join->onClick.Add(this, [this] { QuickJoin(); });
}

void UIJoinFleetView::OnShow() {
    UIView::OnShow();
    auto& fleets = Service<FleetService>();
    // This event and the next concern the player's applications, on which the rows depend, so the
    // list is redrawn without asking for fleets again.
    Listen(fleets.OnPlayerFleetApplyRecordRsp, [this] { mMain->m_FleetList->Refresh(); });
    Listen(fleets.OnCancelPlayerApplyInfoAckMsgRsp, [this] { mMain->m_FleetList->Refresh(); });
    // Fleets that are already loaded, including a search result, stay when the view is shown
    // again.
    if (!mNeedsFleets) return mMain->m_FleetList->Refresh();
    // Starts with the device's language, or with index 0 if the table has no row for it.
    const language_raw* device = language_raw::FindWithLangId(LocalizationManager::Instance().SystemLanguage);
    SetLanguageIndex(device ? device->Index() : 0);
    // LoadRecommended appends to mFleets, so the old fleets must go before page 0 is requested.
    mFleets.clear();
    ShowFleets();
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::list);  // hides the message "no fleets" during the request
    mMain->m_FleetList->GetScrollPane()->SetShareY(0);
    LoadRecommended(0);
}

// Resets the filter and only marks the list as outdated; the request itself is made by the next
// OnShow.
void UIJoinFleetView::Back() {
    mFilterInfo->Init();
    mNeedsFleets = true;
}

// --- The list

Task<> UIJoinFleetView::LoadRecommended(int page) {
    mIsRecommendList = false;  // until the answer, scrolling must not request another page
    const auto answer = co_await AskServer(Service<FleetService>().SendRecommendFleetInfoReqMsg(mLanguageIndex, page));
    // Set before the answer is checked, so that scrolling can try again after a failed request.
    mIsRecommendList = true;
    if (!answer) co_return;
    // Reached only with an answer; after a failure the next OnShow loads the list again.
    mNeedsFleets = false;
    mPage = answer->page();
    // Pages count from 0: with 45 fleets and 20 to a page, 45 / 20 = 2, so the pages are 0, 1 and
    // 2. The max prevents a division by zero.
    mLastPage = answer->total_size() / std::max(SystemConfig::FleetRecommendPageMaxNum, 1);
    mFleets.insert(mFleets.end(), answer->fleet_info().begin(), answer->fleet_info().end());
    ShowFleets();
}

// Loads the next page when the last row is near.
void UIJoinFleetView::OnFleetListScroll() {
    if (mFleets.empty() || !mIsRecommendList || mPage >= mLastPage) return;
    const float rows = static_cast<float>(mFleets.size());
    // The threshold moves down as the list grows: with 20 rows it is 19 / 20 = 0.95, with 40 rows
    // 0.975.
    if (mMain->m_FleetList->GetScrollPane()->ShareY() > (rows - 1) / rows) LoadRecommended(mPage + 1);
}

// Replaces the whole list, unlike LoadRecommended, which appends. Without an answer the list and
// its paging stay as they were.
Task<> UIJoinFleetView::SearchFleet(std::string name) {
    const auto answer =
        co_await AskServer(Service<FleetService>().SendSearchFleetReqMsg(name, *mFilterInfo), OnRefusal::Ignore);
    if (!answer) co_return;
    // A search result has no further pages, so scrolling must not append recommendations to it.
    mIsRecommendList = false;
    mFleets.assign(answer->fleet_info().begin(), answer->fleet_info().end());
    SortFleetList(mFilterInfo->SortType, mFleets);
    ShowFleets();
    mMain->m_FleetList->GetScrollPane()->SetShareY(0);
}

void UIJoinFleetView::ShowFleets() {
    // The player's own fleet is removed from the stored list as well as from the screen. This
    // comes before the choice of page, so a list with nothing but the own fleet counts as empty.
    std::erase_if(mFleets, [own = Service<FleetService>().OwnFleetId()](const protocol::FleetInfo& fleet) {
        return fleet.id() == own;
    });
    using Page = Layout::Page_c1;
    mMain->m_c1->SetSelectedPage(mFleets.empty() ? Page::empty : Page::list);
    mMain->m_FleetList->Fill<lobby::UI_FleetItem>(mFleets, Guard(this, &UIJoinFleetView::SetFleetItem));
}

void UIJoinFleetView::SetFleetItem(lobby::UI_FleetItem& row, const protocol::FleetInfo& fleet) {
    row.SetFleetInfo(fleet);
    row.m_c1->SetSelectedPage(lobby::UI_FleetItem::Page_c1::join);
    lobby::UI_FleetItem5_Option& option = *row.m_FleetItem5_Option;
    // The handlers keep their own copy of the fleet, because mFleets can be replaced or grow while
    // the row is on screen.
    option.m_Btn_Join->onClick.Add(this, [fleet] { Join(fleet); });
    option.m_Button_Apply->onClick.Add(this, [fleet] { Apply(fleet); });
    option.m_Button_Canncel->onClick.Add(
        this, [id = fleet.id()] { AskServer(Service<FleetService>().SendCancelPlayerApplyInfoReqMsg(id)); });
}

// --- Any fleet with the chosen language

Task<> UIJoinFleetView::QuickJoin() {
    co_await AskServer(Service<FleetService>().SendQuickJoinFleetReqMsg(mLanguageIndex));
}

void UIJoinFleetView::SetLanguageIndex(int index) {
    // Negative indices become 0. LoadRecommended and QuickJoin send this value, and an index
    // without a row in the table leaves the button's text blank.
    mLanguageIndex = std::max(index, 0);
    const language_raw* row = language_raw::FindWithIndex(mLanguageIndex);
    mMain->m_Button_SelectLanguage->m_LanguageName->SetText(row ? row->primary_language : "");
}

void UIJoinFleetView::OnLangButtonClick() {
    UIWindowManager::Instance().ShowWindow<UIFleetLanguageSelectWindow>(
        Guard(this, [this](UIFleetLanguageSelectWindow* window) {
            // Preselects the current language; confirming passes the new index to
            // SetLanguageIndex.
            window->SetSelectLang(mLanguageIndex);
            window->OnConfirm = Guard(this, &UIJoinFleetView::SetLanguageIndex);
        }));
}
