// The stages from the start to the lobby, for who leads the game through them by name. Each registers the commands of
// the next, so that none runs before its time.
#pragma once

#include "spare/commands/my_facade.h"

class GameStartCommand : public GameCommand {
public:
    void Execute(const Notification& notification) override;
};

// The connection to the login server stands.
class LoginInitCommand : public GameCommand {
public:
    void Execute(const Notification& notification) override;
};

// The connection to the lobby server stands.
class LobbyInitCommand : public GameCommand {
public:
    void Execute(const Notification& notification) override;
};

// Hides the busy indicator once it has faded in, unless somebody has raised it again by then.
class LoadingCommand : public GameCommand {
public:
    static constexpr const char* HIDE = "LoadingCommander_Hide";
    void Execute(const Notification& notification) override;
};
