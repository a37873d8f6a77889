/*
 * Opens the window that fits an event's type and hands it the event in a callback, or opens the
 * list if there are several events to choose from.
 */
#include "ui/activities/event_ways.h"

#include "services/activities/activity_service.h"
#include "services/service_manager.h"
#include "ui/activities/event_info_window.h"
#include "ui/activities/events_list_window.h"
#include "ui/activities/ship_road_window.h"
#include "ui/framework/ui_window_manager.h"

namespace {

template <class Window>
void OpenWith(ActivityInfo& event) {
    const auto onShown = Guard(&event, [&event](Window* window) {
        if (window) window->SetActivity(event);
    });
    UIWindowManager::Instance().NavToShowWindow<Window>(onShown);
}

}  // namespace

void OpenEvent(ActivityInfo& event) {
    if (event.GetActivityType() == protocol::AtShipRoad) OpenWith<UIActivityEventInfoShipRoadWindows>(event);
    else OpenWith<UIActivityEventInfoMainWindow>(event);
}

void OpenEvents() {
    const auto events = Service<ActivityService>().GetEventsActivityInfos();
    // Announced events count too: one running and one announced event open the list, while a
    // single announced event opens nothing.
    if (events.size() > 1) UIWindowManager::Instance().NavToShowWindow<UIActivityEventsListMainWindow>();
    else if (!events.empty() && events[0]->IsValid()) OpenEvent(*events[0]);
}
