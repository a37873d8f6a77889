// One connection to a game server over TCP and UDP at once: a message is handed on when it has come on either road,
// each once and in the order in which it was sent.
//
// A message ends with its number, 4 bytes that count up from 1. Messages with ids from 60000 on are the channel's own
// and have none: the server hands out a key over TCP, which opens the UDP road, and both sides measure how well it
// does.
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
        Callback<void(bool)> onConnect;  // over TCP, which is enough to begin with
        Callback<void(const MessagePacket&)> onReceive;
        Callback<void(int)> onSocketError;  // of either road
    };

    // Starts the attempt.
    DualChannel(std::string host, int port, Owner owner);

    bool IsConnected() const { return mTChannel.IsConnected(); }
    bool IsInitialzed() const { return mHandshake == Handshake::RecvDcUdpInitAck; }  // the UDP road is open
    int GetResendCount() const { return mResendCnt.Get(); }
    uint32_t GetInitKey() const { return mInitKey; }

    uint32_t IncomingCnt() const { return mIncomingCnt; }  // packets on either road, its own and doubles too
    uint32_t OutgoCnt() const { return mOutgoCnt; }        // messages of the owner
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
    std::unique_ptr<UChannel> mUChannel;  // once TCP is connected

    uint32_t mInitKey = 0;  // 0: none yet
    Handshake mHandshake = Handshake::None;

    uint32_t mSendSn = 1;
    uint32_t mRecvSn = 1;                   // of the next message to hand on
    PriorityQueue<DcMsgItem, Later> mMsgs;  // that have come before their turn

    uint32_t mTcpPktCnt = 1, mUdpPktCnt = 1;  // by the road that was faster, since the last report
    uint32_t mIncomingCnt = 0, mOutgoCnt = 0;
    uint32_t mPingSn = 1;
    std::set<uint32_t> mPingRecords;  // numbers of the reports without an answer
    uint32_t mPing = 0;               // milliseconds of the last round trip
    ResendCount mResendCnt;
};
