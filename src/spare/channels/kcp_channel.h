// A connection over UDP that loses nothing: a small handshake, then messages through Kcp. Its owner has the socket,
// which all its channels share, hands each channel the datagrams for it and calls Update every frame.
//
// The kind of a datagram is its first byte; then come, little-endian, the id that its sender has given the connection
// and, in an answer or an end, the id of the other side.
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
    SYN = 1,  // asks for a connection
    ACK = 2,  // grants it
    FIN = 3,  // ends it; with an error number
    MSG = 4,  // carries a datagram of Kcp
};

class KChannel : public Tracked {
public:
    struct Owner {
        Callback<void(std::string_view)> onReceive;  // a message
        Callback<void(int)> onError;                 // an ErrorCode, or the number of a socket error
    };

    // Asks the other side for a connection.
    KChannel(uint32_t localConn, int socket, const Address& remote, Owner owner);
    // Accepts the connection that the other side has asked for.
    KChannel(uint32_t localConn, uint32_t remoteConn, int socket, const Address& remote, Owner owner);
    ~KChannel();

    uint32_t LocalConn() const { return mLocalConn; }
    uint32_t RemoteConn() const { return mRemoteConn; }
    bool IsConnected() const { return mIsConnected; }
    int Error() const { return mError; }  // the last one, 0 for none

    void Send(std::string_view message);  // waits until there is a connection
    void Update();

    // For the owner, when such a datagram has come.
    void HandleConnnect(uint32_t remoteConn);       // ACK
    void HandleRecv(std::string_view datagram);     // MSG, what follows the id
    void Disconnect(int error) { OnError(error); }  // FIN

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

    std::optional<Kcp> mKcp;  // once both ids are known
    bool mIsConnected = false;
    std::deque<std::string> mSendBuffer;  // messages that wait for the connection
    std::vector<std::string> mDatagrams;  // to send at the end of the update
    uint32_t mCreateTime;
    uint32_t mHandshakeTime = mCreateTime;  // of the last attempt
    int mError = 0;
};
