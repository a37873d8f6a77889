/*
 * Registers a handler in the pop-up's name that hides it on SHOW_SHIPINFO_WINDOW if visible.
 */
#include "ui/hangar/give_way.h"

#include "net/system_event_manager.h"
#include "ui/framework/ui_window.h"

void GiveWayToShipWindow(UIWindow& popUp) {
    SystemEventManager::Instance().RegisterEvent(EventType::SHOW_SHIPINFO_WINDOW, &popUp, [&popUp](const SystemEvent&) {
        if (popUp.Visible()) popUp.Hide();
    });
}
