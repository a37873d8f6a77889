// A stand-in for the game servers, on free ports of this machine. It lives on a thread of its own.
#pragma once

#include <functional>
#include <list>
#include <memory>
#include <string>
#include <vector>

#include "sandbox/loop.h"
#include "sandbox/requests.h"

namespace sandbox {

class Sandbox {
public:
    Sandbox();
    ~Sandbox();

    int Port() const { return mPort; }  // of the game servers, at 127.0.0.1 and ::1

    // Runs a function that looks at the players, changes them, sends them notices or makes trouble.
    void Do(const std::function<void()>& call) { mLoop.Do(call); }

    // All this only within Do.
    Player* FindPlayer(const std::string& account);
    void CutAllLines();
    std::list<Player> players;
    Trouble trouble;

private:
    void Listen();
    void Accept(int listener);

    Requests mRequests;
    std::vector<int> mListeners;
    std::vector<std::weak_ptr<Connection>> mConnections;
    int mPort = 0;
    Loop mLoop;
};

}  // namespace sandbox
