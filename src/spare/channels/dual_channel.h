// A connection to a game server over TCP and UDP at the same time: each message is delivered once, in order, as soon as
// it has arrived over either connection.
//
// A message ends with its serial: 4 bytes, counted from 1. Messages with ids from 60000 on belong to the channel itself
// and have no serial: the server sends a key over TCP that enables UDP, and both sides measure how well UDP works.
#pragma once

#include <memory>
#include <set>
#include <string>

#include "base/task.h"
#include "net/tcp_channel.h"
#include "spare/channels/priority_queue.h"
#include "spare/channels/resend_count.h"
#include "spare/channels/udp_channel.h"

class DualChannel : public Tracked {
public:
    struct Owner {
        Callback<void(bool)> onConnect;  // whether TCP is connected; UDP is optional
        Callback<void(const MessagePacket&)> onReceive;
        Callback<void(int)> onSocketError;
    };

    DualChannel(std::string host, int port, Owner owner);

    bool IsConnected() const { return mTChannel.IsConnected(); }
    bool IsInitialzed() const { return mHandshake == Handshake::RecvDcUdpInitAck; }
    int GetResendCount() const { return mResendCnt.Get(); }
    uint32_t GetInitKey() const { return mInitKey; }

    // Counts packets over both connections, including internal ones and duplicates.
    uint32_t IncomingCnt() const { return mIncomingCnt; }
    uint32_t OutgoCnt() const { return mOutgoCnt; }  // messages sent by the owner
    void ResetTraffic() { mIncomingCnt = mOutgoCnt = 0; }

    void Send(MessagePacket packet);

private:
    enum class Handshake { None, RecvDcInit, RecvDcUdpInitAck };

    struct DcMsgItem {
        uint32_t sn;
        MessagePacket msg;
        bool is_udp;
    };
    struct Later {
        bool operator()(const DcMsgItem& a, const DcMsgItem& b) const { return a.sn > b.sn; }
    };

    void OnTcpConnected(bool success);
    void OnUdpConnected(bool success);
    void OnReceived(std::string_view packets, bool is_udp);
    void OnDualChannelProto(const MessagePacket& packet, bool is_udp);
    void OnMessage(MessagePacket packet, bool is_udp);

    void OnDcInit(uint32_t key);
    void StartUdpInit();
    void SendDcUdpInit();
    Task<> RepeatDcUdpInit();

    void ReportPktStat();
    Task<> RepeatReport();
    void OnReport(uint16_t share, std::string tickAndNumber);
    void OnReportAck(uint32_t tick, uint32_t sn);

    const int mPort;
    const Owner mOwner;
    TChannel mTChannel;
    std::unique_ptr<UChannel> mUChannel;

    uint32_t mInitKey = 0;  // key from the server; 0 before it arrives
    Handshake mHandshake = Handshake::None;

    uint32_t mSendSn = 1;
    uint32_t mRecvSn = 1;
    PriorityQueue<DcMsgItem, Later> mMsgs;  // messages that arrived early

    uint32_t mTcpPktCnt = 1, mUdpPktCnt = 1;  // messages that arrived first over TCP or UDP, since the last report
    uint32_t mIncomingCnt = 0, mOutgoCnt = 0;
    uint32_t mPingSn = 1;
    std::set<uint32_t> mPingRecords;  // serials of unanswered reports
    uint32_t mPing = 0;               // last round trip in milliseconds
    ResendCount mResendCnt;
};
