// A port of this machine, at 127.0.0.1 and ::1, to which the clients of a game server connect.
#pragma once

#include <functional>
#include <vector>

#include "sandbox/loop.h"

namespace sandbox {

class ListeningPort {
public:
    using OnConnect = std::function<void(int socket, int peerPort)>;  // called on the loop's thread

    ListeningPort(Loop& loop, OnConnect onConnect);
    ListeningPort(const ListeningPort&) = delete;
    ~ListeningPort();

    int Number() const { return mNumber; }  // stays reserved after Shut

    // Clients can only connect between Listen and Shut.
    void Listen();
    void Shut();

    // Accepts waiting connections at once, before the loop notices them.
    void AcceptWaiting();

private:
    void Reserve();
    void Accept(int listener);

    Loop& mLoop;
    const OnConnect mOnConnect;
    std::vector<int> mKeepers;  // sockets that reserve the port for IPv4 and IPv6, and never listen
    std::vector<int> mListeners;
    int mNumber = 0;
};

}  // namespace sandbox
