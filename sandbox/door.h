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

    int Port() const { return mPort; }  // free when it was found, and always the same from then on

    // While it is shut, nobody can connect.
    void Open();
    void Shut();

private:
    void Listen();
    void Accept(int listener);

    Loop& mLoop;
    const OnConnect mOnConnect;
    std::vector<int> mListeners;
    int mPort = 0;
};

}  // namespace sandbox
