// One TCP connection to a game server, from the attempt to its end. It lives on the main thread; its threads connect,
// write and read.
#pragma once

#include <memory>
#include <string>

#include "base/tracked.h"
#include "net/packet.h"

class TChannel : public Tracked {
public:
    struct Owner {
        Callback<void(bool)> onConnect;              // once, with the outcome of the attempt
        Callback<void(std::string_view)> onReceive;  // whole packets, or none when only a part of one has come
        Callback<void(int)> onSocketError;           // the connection is of no use any more
    };

    // Starts the attempt.
    TChannel(std::string host, int port, Owner owner);
    ~TChannel();

    bool IsConnected() const { return mSender != nullptr; }
    const std::string& Host() const { return mHost; }  // the address itself once a name has been looked up

    void Send(const MessagePacket& packet);

private:
    struct Socket;
    class Connector;
    class Sender;
    class Receiver;

    void OnConnect(const std::shared_ptr<Socket>& socket);

    std::string mHost;
    const int mPort;
    const Owner mOwner;
    std::shared_ptr<Connector> mConnector;
    std::shared_ptr<Sender> mSender;
    std::shared_ptr<Receiver> mReceiver;
};
