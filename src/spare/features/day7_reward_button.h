// Lobby button for the seven gifts for new players. Visible until the day after the last one was taken.
#pragma once

#include "spare/features/lobby_button_controller_base.h"

class UIDay7RewardButton : public LobbyButtonControllerBase {
public:
    using LobbyButtonControllerBase::LobbyButtonControllerBase;

    void OnLobbyWindowShow() override;
    void OnLobbyWindowHide() override;

private:
    void ShowUnlocked() override;
};
