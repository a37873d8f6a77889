// Commands for the stages from the game's start to the lobby. Each stage registers the commands of the next one, so
// that none can run too early.
#pragma once

#include "spare/commands/my_facade.h"

class GameStartCommand : public GameCommand {
public:
    void Execute(const Notification& notification) override;
};

class LoginInitCommand : public GameCommand {
public:
    void Execute(const Notification& notification) override;
};

class LobbyInitCommand : public GameCommand {
public:
    void Execute(const Notification& notification) override;
};

class LoadingCommand : public GameCommand {
public:
    static constexpr const char* HIDE = "LoadingCommander_Hide";
    void Execute(const Notification& notification) override;
};
