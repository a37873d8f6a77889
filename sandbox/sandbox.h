// A stand-in for the game servers, on free ports of this machine. It lives on a thread of its own.
#pragma once

#include <functional>
#include <list>
#include <memory>
#include <string>
#include <vector>

#include "sandbox/account_server.h"
#include "sandbox/data_host.h"
#include "sandbox/door.h"
#include "sandbox/loop.h"
#include "sandbox/requests.h"

namespace sandbox {

class Sandbox {
    Loop mLoop;

public:
    Sandbox();
    ~Sandbox();

    int Port() const { return loginDoor.Port(); }

    // Runs a function that looks at the players, changes them, sends them notices or makes trouble.
    void Do(const std::function<void()>& call) { mLoop.Do(call); }

    // All this only within Do.
    Player* FindPlayer(const std::string& account);
    Player* FindPlayerByOpenId(const std::string& openId);
    Player& AddPlayer(const std::string& openId);  // with an account, but without a role
    void CutAllLines();
    std::list<Player> players;
    Trouble trouble;
    struct {
        protocol::RetCode login = protocol::RcOk, newRole = protocol::RcOk, lobby = protocol::RcOk;
    } refusals;  // what everybody gets to hear there, whoever he is

    // The login server sends players on to the lobby's. Both serve whatever they are asked.
    Door loginDoor{mLoop, [this](int socket) { Accept(socket); }};
    Door lobbyDoor{mLoop, [this](int socket) { Accept(socket); }};
    AccountServer accounts{*this};
    DataHost dataHost;

private:
    void AddStoredPlayers();
    void Accept(int socket);

    Requests mRequests;
    std::vector<std::weak_ptr<Connection>> mConnections;
};

}  // namespace sandbox
