// A client's connection to a server. Shares no packet code with the client, to reveal the client's mistakes.
#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>

#include "sandbox/packet.h"

namespace sandbox {

class Loop;
struct Player;
struct Trouble;

class Connection : public std::enable_shared_from_this<Connection> {
public:
    static constexpr size_t kHeaderSize = 12;
    using OnPacket = std::function<void(Connection&, Packet)>;

    // --- Within the loop, which also calls onPacket
    Connection(Loop& loop, int socket, int peerPort, Trouble& trouble, OnPacket onPacket);
    void Watch();
    void Read();

    // --- On the game's thread
    void Send(const Packet& packet);
    void Close();  // after everything is sent
    bool IsOpen() const { return mIsOpen; }

    const int peerPort;
    Player* player = nullptr;
    size_t received = 0, sent = 0;  // number of bytes

private:
    void TakePackets();
    void Flush();
    void CloseSocket();

    Loop& mLoop;
    Trouble& mTrouble;
    const OnPacket mOnPacket;
    std::atomic<bool> mIsOpen = true;
    int mSocket;
    std::string mReceived;
    std::string mToSend;
};

}  // namespace sandbox
