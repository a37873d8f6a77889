/*
 * Subscribes the listener to the crew, ship, mastery and login services, whose events its methods
 * pass on to its own subscribers.
 */
#include "services/tasks/task_event_listener.h"

#include "platform/platform_manager.h"
#include "services/account/login_service.h"
#include "services/crews/crew_service.h"
#include "services/hangar/mastery_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"

void TaskEventListener::RegisterEvents() {
    const ServiceManager& services = ServiceManager::Instance();
    services.GetService<CrewService>()->OnUpdateShipCrewNtfMsgRsp.Add(this, &TaskEventListener::OnUpdateShipCrew);
    ShipBagService& ships = *services.GetService<ShipBagService>();
    ships.OnShipAttrChanged.Add(this, &TaskEventListener::OnShipAttrChanged);
    ships.OnShipRemoved.Add(this, &TaskEventListener::OnShipRemoved);
    ships.OnNewShipAdded.Add(this, &TaskEventListener::OnNewShipAdded);
    Service<MasteryService>().OnShipUnlockMasteryListener.Add(this, &TaskEventListener::OnShipUnlockMastery);
    LoginService& login = *services.GetService<LoginService>();
    login.OnBindAccountListener.Add(this, &TaskEventListener::OnBindAccount);
    // Accounts already bound are passed on at once: with three platforms of which two are bound,
    // OnBindAccount runs twice. Subscribers to OnBindAccountListener should therefore be in place
    // before RegisterEvents runs.
    for (const BindPlatformInfo& info : PlatformManager::Instance().BindPlatformInfos())
        if (info.IsBind) OnBindAccount(info.ChannelType);
    login.OnBindEmailListener.Add(this, &TaskEventListener::OnBindEmail);
}
