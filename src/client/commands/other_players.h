// For commands that let another player do something.
#pragma once

#include <stdexcept>
#include <string>

#include "base/log.h"
#include "client/game.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"

// Runs the function for this player, saves its changes, and sends its notifications.
template <class Function>
sandbox::Player& WithPlayer(const std::string& account, Function function) {
    sandbox::Sandbox& servers = Need(Game::Current(), "game").Sandbox();
    sandbox::Player* player = nullptr;
    servers.Do([&] {
        player = servers.FindPlayer(account);
        if (!player) throw std::runtime_error("there is no player " + account);
        function(*player);
    });
    return *player;
}

template <class Request>
sandbox::Player& LetPlayerAsk(const std::string& account, const Request& request) {
    return WithPlayer(account, [&](sandbox::Player& player) { player.world.Act(player, request); });
}
