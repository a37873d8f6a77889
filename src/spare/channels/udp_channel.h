// A UDP connection to a game server: uses the same packets as a TCP connection, but some may be lost, duplicated or
// reordered.
#pragma once

#include <memory>
#include <string>

#include "net/channel_owner.h"
#include "net/packet.h"

struct Socket;

class UChannel : public Tracked {
public:
    // Errors don't end the connection.
    UChannel(std::string host, int port, ChannelOwner owner);
    ~UChannel();

    bool IsConnected() const { return mSender != nullptr; }

    // count: number of copies to send; more than one for a packet that must not get lost.
    void Send(const MessagePacket& packet, int count = 1);

private:
    class Connector;
    class Sender;
    class Receiver;

    void OnConnect(const std::shared_ptr<Socket>& socket);

    const ChannelOwner mOwner;
    std::shared_ptr<Connector> mConnector;
    std::shared_ptr<Sender> mSender;
    std::shared_ptr<Receiver> mReceiver;
};
