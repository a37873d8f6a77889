// One UDP connection to a game server: it carries the packets of a TCP connection, but some may get lost, come twice or
// in another order. It lives on the main thread; its threads connect, write and read.
#pragma once

#include <memory>
#include <string>

#include "net/channel_owner.h"
#include "net/packet.h"

struct Socket;

class UChannel : public Tracked {
public:
    // Starts the attempt. After an error the connection goes on.
    UChannel(std::string host, int port, ChannelOwner owner);
    ~UChannel();

    bool IsConnected() const { return mSender != nullptr; }

    // Each packet is a datagram, sent several times for one that must not get lost.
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
