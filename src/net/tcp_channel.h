// One TCP connection to a game server. Used on the main thread; its own threads connect, write and read.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "net/channel_owner.h"
#include "net/packet.h"

struct Socket;

class TChannel : public Tracked {
public:
    // Starts to connect. After an error the channel is unusable.
    TChannel(std::string host, int port, ChannelOwner owner);
    ~TChannel();

    bool IsConnected() const { return mSender != nullptr; }
    const std::string& Host() const { return mHost; }  // the IP address, once a name has been resolved

    void Send(const MessagePacket& packet);
    // Pauses reading while the owner can't keep up.
    void PauseReading(bool isPaused);

    // Data sent and received so far, to detect data that is still on its way.
    struct Traffic {
        int port = 0, localPort = 0;
        size_t sent = 0, received = 0;  // bytes of complete packets
        bool hasFailed = false;
    };
    const Traffic& TrafficSoFar() const { return mTraffic; }
    static const std::vector<const TChannel*>& All() { return sAll; }

private:
    class Connector;
    class Sender;
    class Receiver;

    void OnConnect(const std::shared_ptr<Socket>& socket);

    std::string mHost;
    const int mPort;
    const ChannelOwner mOwner;
    std::shared_ptr<Connector> mConnector;
    std::shared_ptr<Sender> mSender;
    std::shared_ptr<Receiver> mReceiver;
    Traffic mTraffic;
    static inline std::vector<const TChannel*> sAll;
};
