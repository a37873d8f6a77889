/*
 * Shows the events as a sorted list and sends a click on to the event's own window.
 * UpdateActivityEventsList rebuilds everything; it runs on showing, after a reload, when the
 * watched value changes, and when the timer finds an event lost or expired. Otherwise the timer
 * only rewrites the phase and countdown of the rows. It matches rows to mActivityInfos by index,
 * so both must keep the same order.
 */
#include "ui/activities/events_list_window.h"

#include <algorithm>

#include "config/loc.h"
#include "config/localized_units.h"
#include "engine/ui/scroll_pane.h"
#include "framework/text/number_text.h"
#include "framework/time_manager.h"
#include "items/common_item_data.h"
#include "protocol/operator_data/event_config.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "services/activities/activity_service.h"
#include "services/service_manager.h"
#include "ui/activities/event_times.h"
#include "ui/activities/event_ways.h"
#include "ui/common/toast.h"
#include "ui/common/widgets/public_ui_background.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Events_List_Main.h"
#include "ui/lobby/UI_Events_List_item.h"
#include "ui/lobby/lobby_window.h"

namespace {

using EventRow = lobby::UI_Events_List_item;

void ShowPointsEvent(EventRow& row, const ActivityInfo& event) {
    const int type = event.GetActivityType();
    row.m_isShipRoad->SetSelectedPage(EventRow::Page_isShipRoad::no);
    row.m_EventsName->SetText(Loc(fmt::format("LOC_ACTIVITY_NAME_{}", type)));
    row.m_EventsDesc->SetText(Loc(fmt::format("LOC_ACTIVITY_DESC_{}", type)));
    row.m_EarnedPointTips->SetText(Loc("LOC_EVENT_POINTS"));
    const auto config = ActivityService::GetEventActivityInfoConfig(event.GetActivityType(), event.Id());
    // The texts above need only the activity type; the pictures and the goal come from the config.
    if (!config) return;
    row.m_Bg->m_BgLoader->SetUrl(config->bg());
    row.m_IconLoader->SetUrl(config->icon());
    // Takes the last tier as the goal, which relies on tiers in ascending order.
    const uint32_t last = config->datas().empty() ? 0 : config->datas().rbegin()->point();
    row.m_TodayEarnedPoint->SetText(fmt::format(
        "{}/{}", Utils::ToThousand(event.Body().activity_points_detail().total_get_points()), Utils::ToThousand(last)));
}

void ShowShipRoad(EventRow& row, const ActivityInfo& event) {
    row.m_isShipRoad->SetSelectedPage(EventRow::Page_isShipRoad::yes);
    row.m_TodayEarnedPoint->SetText(LongAmount(event.Body().ship_road_detail().total_points()));
    const auto config = ActivityService::GetShipRoadActivityInfoConfig(event.Id());
    // A ship road has its name and description in the config, not under text keys, so without one
    // only the points are set.
    if (!config) return;
    row.m_EventsName->SetText(config->name());
    row.m_EventsDesc->SetText(config->desc());
    row.m_Bg->m_BgLoader->SetUrl(config->bg());
    row.m_IconLoader->SetUrl(config->icon());
    // A temporary item, made just to look up the icon and name of the points that this road needs.
    const CommonItemData point(0, static_cast<int>(config->need_point_id()), 1);
    // An id without item data leaves the icon and the tip unset, as both would need that data.
    if (!point.ItemBaseData()) return;
    row.m_ShipRoadIcon->SetUrl(point.IconPath());
    row.m_EarnedPointTips->SetText(Loc("LOC_HAS_SHIP_ROAD_POINTS_TIPS", point.LocalizationName()));
}

}  // namespace

void UIActivityEventsListMainWindow::Init() {
    UINavigationWindow::Init();
    mMain->m_Bg->Load();
}

void UIActivityEventsListMainWindow::OnShow() {
    UINavigationWindow::OnShow();
    Listen(Service<ActivityService>().OnReloadActivityDataAckMsgRsp,
           &UIActivityEventsListMainWindow::UpdateActivityEventsList);
    UpdateActivityEventsList();
    mMain->m_list->GetScrollPane()->SetShareY(0);
    Every(1000, &UIActivityEventsListMainWindow::OnTimerUpdate);
    Watch([] { return RoundsOf(Service<ActivityService>().GetEventsActivityInfos()); },
          &UIActivityEventsListMainWindow::UpdateActivityEventsList);
}

LobbyCommonTopBar UIActivityEventsListMainWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_EVENTS", Guard(this, &UIActivityEventsListMainWindow::Back));
}

std::string UIActivityEventsListMainWindow::BackPageUrl() const {
    return UIWindowManager::Instance().GetUrl<UILobbyWindow>();
}

void UIActivityEventsListMainWindow::UpdateActivityEventsList() {
    auto events = Service<ActivityService>().GetEventsActivityInfos();
    // Keys are compared by group first, then by time. Running events that started at 200 and 100
    // get {0, -200} and {0, -100}, and one announced for 900 gets {1, 900}, so they appear in that
    // order. Equal keys keep the service's order.
    std::ranges::stable_sort(events, {}, PlaceAmongEvents);
    // Kept as Refs because the timer and the click handlers use the events later, when some may be
    // gone.
    mActivityInfos.assign(events.begin(), events.end());
    mMain->m_list->Fill<EventRow>(mActivityInfos, Guard(this, &UIActivityEventsListMainWindow::FillItem));
    mMain->m_Empty->SetVisible(mActivityInfos.empty());
}

void UIActivityEventsListMainWindow::FillItem(EventRow& row, const Ref<ActivityInfo>& event) {
    if (!event) return;
    if (event->GetActivityType() == protocol::AtShipRoad) ShowShipRoad(row, *event);
    else ShowPointsEvent(row, *event);
    row.m_c2->SetSelectedIndex(Service<ActivityService>().IsHasNewActivityEventRedDot(*event) ||
                               ActivityService::IsHasActivityEventRewardReceive(event));
    UpdateEventListItemCountTime(row, *event);
    // Captures the Ref and tests it again at the click, so a row whose event has gone in the
    // meantime does nothing.
    row.onClick.Add(this, [event] {
        if (event) OnListItemClick(*event);
    });
}

void UIActivityEventsListMainWindow::UpdateEventListItemCountTime(EventRow& row, const ActivityInfo& event) {
    using Phase = EventRow::Page_c1;
    // An event that is not valid is taken as announced here. IsActive then splits the valid ones
    // into running events and closed ones with rewards left.
    const Phase phase = !event.IsValid() ? Phase::announced : event.IsActive() ? Phase::running : Phase::closed;
    // Each phase counts down to its own end. For a start at 5000 and a server time of 4400, an
    // announced event shows 600.
    const int64_t left = phase == Phase::announced ? event.record.activity_head().start_time() - ServerNow()
                         : phase == Phase::running ? event.CloseLeftTime()
                                                   : event.EndLeftTime();
    row.m_c1->SetSelectedPage(phase);
    row.m_CountDown->SetText(HotfixUtils::TimeToLocString(left));
}

void UIActivityEventsListMainWindow::OnListItemClick(ActivityInfo& event) {
    // An announced event is listed but cannot be opened yet, so the player only gets a message.
    if (event.IsValid()) OpenEvent(event);
    else Toast::ShowLocId("LOC_ACTIVITY_UNOPEN_TIPS");
}

void UIActivityEventsListMainWindow::OnTimerUpdate() {
    // Checked before any row is touched. Returning here is what allows the loop below to
    // dereference each Ref without a test.
    if (std::ranges::any_of(mActivityInfos, [](const auto& event) { return !event || event->isExpired; }))
        return UpdateActivityEventsList();
    // Row i shows mActivityInfos[i], because Fill made the rows from that vector. Positions that
    // hold no EventRow are skipped.
    for (int i = 0; i < std::ssize(mActivityInfos); ++i)
        if (auto* row = dynamic_cast<EventRow*>(mMain->m_list->ItemAt(i)))
            UpdateEventListItemCountTime(*row, *mActivityInfos[i]);
}

WINDOW(UIActivityEventsListMainWindow, .fullScreen = true)
