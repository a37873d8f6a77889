/*
 * Takes the client from its start to the lobby with three commands. The first only registers
 * others; the second and third also initialise the services of the login and the lobby server. The
 * handlers at the end send these two when the login service reports the matching connection, so
 * the sequence is driven by the network and not by the commands themselves.
 */
#include "startup/flow_commands.h"

#include "framework/time_manager.h"
#include "net/network_manager.h"
#include "protocol/player/connection.pb.h"
#include "services/account/lobby_login_service.h"
#include "services/account/login_service.h"
#include "services/analytics/lobby_events.h"
#include "services/service_manager.h"
#include "ui/campaign/campaign_stories.h"
#include "ui/common/rewards/show_receive_items_command.h"
#include "ui/common/ui_loading.h"
#include "ui/pop_tips/banner_controllers.h"
#include "ui/pop_tips/pop_tips_manager.h"
#include "ui/pop_window/notification_pop_window_manager.h"
#include "ui/special_action/special_action_dialog.h"

void GameStartCommand::Execute(const Notification&) {
    Facade().RegisterCommand<LoadingCommand>();
    Facade().RegisterCommand<LoginInitCommand>();
}

void LoginInitCommand::Execute(const Notification&) {
    ServiceManager::Instance().InitSessionServices(ServerType::LOGIN);
    Facade().RegisterCommand<LobbyInitCommand>();
}

void LobbyInitCommand::Execute(const Notification&) {
    auto& services = ServiceManager::Instance();
    // Must precede the request below, which goes through one of the lobby services.
    services.InitSessionServices(ServerType::LOBBY);
    TimeManager::Instance().SetSocketSession(NetworkManager::Instance().LobbyServer());
    HotfixThinkingAnalyticsHelper::SetSocketSession(NetworkManager::Instance().LobbyServer());
    NotificationPopWindowManager::Instance().Clear();
    PopTipsManager::Instance().Init(MakeTipsControllers());

    Facade().RegisterCommand<ShowReceiveItemsWindowCommand>();
    Facade().RegisterCommand<ShowCampaignDialogCommand>();
    Facade().RegisterCommand<ShowSpecialActionDialogCommand>();

    // The account and the number come from the login server's answers, which the login service
    // still holds. The request goes last, so that the session, the tips and the window commands
    // are ready for its answer.
    const LoginService& login = *services.GetService<LoginService>();
    services.GetService<LobbyLoginService>()->SendLoginLobbyRequest(login.Servers().ServerLoginInfo.Account,
                                                                    login.LoginAuth().magic_num());
}

GATHERED(ServiceManager&) {
    auto& login = Service<LoginService>();
    // Relies on GameStartCommand having registered this command before the connection stands.
    login.onLoginServerConnected.Add(&login, [] { MyFacade::GetInstance().SendCommand<LoginInitCommand>(); });
    login.onLobbyConnected.Add(&login, [] { MyFacade::GetInstance().SendCommand<LobbyInitCommand>(); });
}
