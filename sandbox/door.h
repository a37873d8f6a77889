// A port of this machine, at 127.0.0.1 and ::1, where clients connect to a game server.
#pragma once

#include <functional>
#include <vector>

#include "sandbox/loop.h"

namespace sandbox {

class Door {
public:
    using OnConnect = std::function<void(int socket, int peerPort)>;  // within the loop

    Door(Loop& loop, OnConnect onConnect);
    Door(const Door&) = delete;
    ~Door();

    int Port() const { return mPort; }  // nobody else gets it, even while the door is shut

    // While it is shut, nobody can connect.
    void Open();
    void Shut();

    // A client is connected as soon as the system has answered it, which may be long before the loop hears of it.
    void AcceptWaiting();

private:
    void Reserve();
    void Accept(int listener);

    Loop& mLoop;
    const OnConnect mOnConnect;
    std::vector<int> mKeepers;  // bound to the port, and never listening: one for each kind of address
    std::vector<int> mListeners;
    int mPort = 0;
};

}  // namespace sandbox
