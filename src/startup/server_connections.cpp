/*
 * Reacts to the two connections of a login: each one initialises the session services of its
 * server type. The lobby connection also hands its session to the clock and analytics, resets the
 * notifications and tips, and finally sends the lobby login.
 */
#include "startup/server_connections.h"

#include "framework/time_manager.h"
#include "net/network_manager.h"
#include "protocol/player/connection.pb.h"
#include "services/account/lobby_login_service.h"
#include "services/account/login_service.h"
#include "services/analytics/lobby_events.h"
#include "services/service_manager.h"
#include "ui/pop_tips/banner_controllers.h"
#include "ui/pop_tips/pop_tips_manager.h"
#include "ui/pop_window/notification_pop_window_manager.h"

void OnLoginServerConnected() { ServiceManager::Instance().InitSessionServices(ServerType::LOGIN); }

void OnLobbyConnected() {
    auto& services = ServiceManager::Instance();
    services.InitSessionServices(ServerType::LOBBY);
    TimeManager::Instance().SetSocketSession(NetworkManager::Instance().LobbyServer());
    HotfixThinkingAnalyticsHelper::SetSocketSession(NetworkManager::Instance().LobbyServer());
    NotificationPopWindowManager::Instance().Clear();
    PopTipsManager::Instance().Init(MakeTipsControllers());

    // The account and the magic number come from the earlier login, so LoginService must already
    // hold its results when the lobby connects.
    const LoginService& login = *services.GetService<LoginService>();
    services.GetService<LobbyLoginService>()->SendLoginLobbyRequest(login.Servers().ServerLoginInfo.Account,
                                                                    login.LoginAuth().magic_num());
}

// Subscribes both handlers when the service manager is set up, with the login service itself as
// the owner of the subscriptions.
GATHERED(ServiceManager&) {
    auto& login = Service<LoginService>();
    login.onLoginServerConnected.Add(&login, OnLoginServerConnected);
    login.onLobbyConnected.Add(&login, OnLobbyConnected);
}
