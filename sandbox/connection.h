// One client's connection to one of the servers. It has packet code of its own, so that a mistake in the client's
// shows.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "protocol/message_ids.h"
#include "sandbox/loop.h"

namespace sandbox {

struct Player;

struct Packet {
    uint32_t serial;
    uint16_t id;
    std::string body;
};

// How the servers misbehave when a test wants them to.
struct Trouble {
    std::chrono::milliseconds delay{0};  // of everything they send
    bool silent = false;                 // they take requests and send nothing
    bool deaf = false;                   // they do not even read
    bool answerTwice = false;
    std::optional<size_t> cutAfter;  // after so many bytes the line is cut, in the middle of a packet or not
    std::string garbage;             // sent once, in place of the next packet
};

class Connection : public std::enable_shared_from_this<Connection> {
public:
    using OnPacket = std::function<void(Connection&, const Packet&)>;

    Connection(Loop& loop, int socket, Trouble& trouble, OnPacket onPacket);
    ~Connection();
    void Start();
    void Close();
    bool IsOpen() const { return mSocket >= 0; }

    void Send(const Packet& packet);

    // For answers outside of the play: they have no serial of their own and are not sent again.
    template <class Message>
    void Send(const Message& message) {
        Send(Packet{0, kMessageId<Message>, message.SerializeAsString()});
    }

    uint32_t serial = 0;       // of the packet that is being answered
    Player* player = nullptr;  // who has logged in here

private:
    void Write(std::string bytes);
    void WriteNow(const std::string& bytes);
    void OnEvent();
    void Read();
    void Flush();
    void Watch();

    Loop& mLoop;
    int mSocket;
    Trouble& mTrouble;
    const OnPacket mOnPacket;
    std::string mReceived;
    std::string mToSend;
};

}  // namespace sandbox
