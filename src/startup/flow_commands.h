// The stages from the start to the lobby. Each registers the commands of the next, so that none runs before its time.
#pragma once

#include "framework/my_facade.h"

// Runs when the game starts.
class GameStartCommand : public GameCommand {
public:
    void Execute(const Notification& notification) override;
};

// The connection to the login server stands.
class LoginInitCommand : public GameCommand {
public:
    void Execute(const Notification& notification) override;
};

// The connection to the lobby server stands: binds the services to it and logs the player in.
class LobbyInitCommand : public GameCommand {
public:
    void Execute(const Notification& notification) override;
};
