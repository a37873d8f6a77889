// A reliable connection over UDP: a short handshake, then messages through Kcp. The owner provides the socket, which
// all its channels share, passes each channel its datagrams and calls Update every frame.
//
// The first byte of a datagram is its type. The sender's connection id follows (little-endian), and in ACK and FIN
// datagrams also the receiver's.
#pragma once

#include <cstdint>
#include <deque>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/tracked.h"
#include "net/socket.h"
#include "spare/channels/error_code.h"
#include "spare/channels/kcp.h"

enum class KcpProtocalType : char {
    SYN = 1,  // requests a connection
    ACK = 2,  // accepts a connection
    FIN = 3,  // closes a connection, with an error number
    MSG = 4,  // contains a datagram of Kcp
};

class KChannel : public Tracked {
public:
    struct Owner {
        Callback<void(std::string_view)> onReceive;
        Callback<void(int)> onError;  // an ErrorCode or a socket error number
    };

    // Requests a connection.
    KChannel(uint32_t localConn, int socket, const Address& remote, Owner owner);
    // Accepts a connection requested by the peer.
    KChannel(uint32_t localConn, uint32_t remoteConn, int socket, const Address& remote, Owner owner);
    ~KChannel();

    uint32_t LocalConn() const { return mLocalConn; }
    uint32_t RemoteConn() const { return mRemoteConn; }
    bool IsConnected() const { return mIsConnected; }
    int Error() const { return mError; }

    void Send(std::string_view message);  // queued until connected
    void Update();

    void HandleConnnect(uint32_t remoteConn);       // call this for an ACK datagram
    void HandleRecv(std::string_view datagram);     // call this for a MSG datagram, without its type and connection id
    void Disconnect(int error) { OnError(error); }  // call this for a FIN datagram

private:
    void StartKcp(uint32_t remoteConn);
    void HandleSend();
    std::string Handshake() const;
    bool TrySend(const std::string& datagram) const;
    void OnError(int error);

    const uint32_t mLocalConn;
    uint32_t mRemoteConn = 0;
    const int mSocket;
    const Address mRemote;
    const Owner mOwner;

    std::optional<Kcp> mKcp;  // created once both connection ids are known
    bool mIsConnected = false;
    std::deque<std::string> mSendBuffer;
    std::vector<std::string> mDatagrams;
    uint32_t mCreateTime;
    uint32_t mHandshakeTime = mCreateTime;
    int mError = 0;
};
