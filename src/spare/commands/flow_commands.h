// Stages from the start to the lobby as named commands. Each registers the commands of the next stage, so that none can
// run too early.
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

// Hides the busy indicator after it has faded in, unless it was shown again meanwhile.
class LoadingCommand : public GameCommand {
public:
    static constexpr const char* HIDE = "LoadingCommander_Hide";
    void Execute(const Notification& notification) override;
};
