/*
 * Starts the game in stages: the first three commands register what may run after them, and
 * LoadingCommand hides the loading screen on request.
 */
#include "spare/commands/flow_commands.h"

#include "spare/commands/show_commands.h"
#include "startup/server_connections.h"
#include "ui/common/ui_loading.h"

void GameStartCommand::Execute(const Notification&) {
    Facade().RegisterCommand<LoadingCommand>();
    Facade().RegisterCommand<LoginInitCommand>();
}

void LoginInitCommand::Execute(const Notification&) {
    OnLoginServerConnected();
    Facade().RegisterCommand<LobbyInitCommand>();
}

void LobbyInitCommand::Execute(const Notification&) {
    Facade().RegisterCommand<ShowReceiveItemsWindowCommand>();
    Facade().RegisterCommand<ShowCampaignDialogCommand>();
    Facade().RegisterCommand<ShowSpecialActionDialogCommand>();
    // Comes after the registrations, so that notifications sent during this call already find the
    // window commands.
    OnLobbyConnected();
}

void LoadingCommand::Execute(const Notification& notification) {
    if (notification.type == HIDE) UILoading::HideWhenReady();
}
