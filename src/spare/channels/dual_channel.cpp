#include "spare/channels/dual_channel.h"

#include "base/bytes.h"
#include "base/log.h"
#include "framework/time_manager.h"
#include "net/socket_errors.h"

namespace {

constexpr uint16_t MSGID_SYS_BASE = 60000;
constexpr uint16_t MSGID_DC_INIT = 60010;          // the server sends the key that enables UDP, over TCP
constexpr uint16_t MSGID_DC_UDP_INIT = 60011;      // the client returns the server's key over UDP
constexpr uint16_t MSGID_DC_UDP_INIT_ACK = 60012;  // the server confirms over UDP that the key is correct
constexpr uint16_t MSGID_DC_REPORT = 60013;        // share of messages that arrived first over UDP, time, serial
constexpr uint16_t MSGID_DC_REPORT_ACK = 60014;    // returns the time and the serial of a report
constexpr uint16_t MSGID_DC_TEST_ACK = 60018;      // the server sends the number of received test packets over TCP

constexpr int kUdpInitRetries = 5;
constexpr float kUdpInitPeriod = 3;    // seconds
constexpr float kReportPeriod = 3;     // seconds
constexpr size_t kMaxDatagram = 1200;  // fits unfragmented into every network
constexpr size_t kMaxWaitingMessages = 1024;

uint32_t Tick() { return static_cast<uint32_t>(TimeManager::CurrentSystemMilliseconds()); }

template <class... Numbers>
std::string Body(Numbers... numbers) {
    std::string body;
    (AppendTo(body, numbers), ...);
    return body;
}

size_t BodySize(uint16_t id) {
    switch (id) {
        case MSGID_DC_INIT: return 4;
        case MSGID_DC_REPORT: return 10;
        case MSGID_DC_REPORT_ACK: return 8;
        case MSGID_DC_TEST_ACK: return 2;
        default: return id < MSGID_SYS_BASE ? 4 : 0;
    }
}

}  // namespace

DualChannel::DualChannel(std::string host, int port, Owner owner)
    : mPort(port),
      mOwner(std::move(owner)),
      mTChannel(std::move(host), port,
                {Guard(this, &DualChannel::OnTcpConnected),
                 Guard(this, [this](std::string_view packets) { OnReceived(packets, false); }), mOwner.onSocketError}) {
}

void DualChannel::OnTcpConnected(bool success) {
    // Use the IP address of the TCP connection, because a host name may have several.
    if (success)
        mUChannel = std::make_unique<UChannel>(
            mTChannel.Host(), mPort,
            ChannelOwner{Guard(this, &DualChannel::OnUdpConnected),
                         Guard(this, [this](std::string_view packets) { OnReceived(packets, true); }),
                         mOwner.onSocketError});
    mOwner.onConnect(success);
}

void DualChannel::Send(MessagePacket packet) {
    if (!IsConnected()) return;
    ++mOutgoCnt;
    AppendTo(packet.MsgBody, mSendSn++);
    if (IsInitialzed() && kPacketHeaderSize + packet.MsgBody.size() <= kMaxDatagram) mUChannel->Send(packet);
    mTChannel.Send(packet);
}

void DualChannel::OnReceived(std::string_view packets, bool is_udp) {
    for (const Ref<DualChannel> alive = this; alive && !packets.empty();) {
        MessagePacket packet = TakePacket(packets);
        ++mIncomingCnt;
        if (packet.MsgBody.size() < BodySize(packet.MsgId))
            LogError("A message {} of the dual channel is too short.", packet.MsgId);
        else if (packet.MsgId < MSGID_SYS_BASE) OnMessage(std::move(packet), is_udp);
        else OnDualChannelProto(packet, is_udp);
    }
}

void DualChannel::OnMessage(MessagePacket packet, bool is_udp) {
    const size_t size = packet.MsgBody.size() - sizeof(uint32_t);
    const auto sn = ReadFrom<uint32_t>(packet.MsgBody.data() + size);
    packet.MsgBody.resize(size);
    if (sn < mRecvSn) return;  // duplicate
    if (sn != mRecvSn && mMsgs.Count() == kMaxWaitingMessages) {
        // Too many messages are waiting for an earlier one. A message from UDP can be ignored, because it will also
        // arrive over TCP. TCP keeps the order, so the earlier message must be lost.
        if (!is_udp) mOwner.onSocketError(kSocketNoBufferSpace);
        return;
    }
    mMsgs.Push({sn, std::move(packet), is_udp});
    for (const Ref<DualChannel> alive = this; alive && mMsgs.Count() > 0 && mMsgs.Top()->sn == mRecvSn;) {
        const auto next = mMsgs.Pop();
        ++mRecvSn;
        ++(next->is_udp ? mUdpPktCnt : mTcpPktCnt);
        mOwner.onReceive(next->msg);
    }
}

void DualChannel::OnDualChannelProto(const MessagePacket& packet, bool is_udp) {
    const char* body = packet.MsgBody.data();
    switch (packet.MsgId) {
        case MSGID_DC_INIT:
            if (!is_udp && mHandshake == Handshake::None) OnDcInit(ReadFrom<uint32_t>(body));
            break;
        case MSGID_DC_UDP_INIT_ACK:
            if (is_udp) mHandshake = Handshake::RecvDcUdpInitAck;
            break;
        case MSGID_DC_TEST_ACK:
            if (!is_udp) mResendCnt.AutoParam(ReadFrom<uint16_t>(body));
            break;
        case MSGID_DC_REPORT: OnReport(ReadFrom<uint16_t>(body), packet.MsgBody.substr(2, 8)); break;
        case MSGID_DC_REPORT_ACK: OnReportAck(ReadFrom<uint32_t>(body), ReadFrom<uint32_t>(body + 4)); break;
    }
}

void DualChannel::OnDcInit(uint32_t key) {
    const bool isFirst = mInitKey == 0;
    mInitKey = key;
    if (isFirst && key != 0) {
        RepeatDcUdpInit();
        RepeatReport();
    }
    if (mUChannel && mUChannel->IsConnected()) StartUdpInit();
}

void DualChannel::OnUdpConnected(bool success) {
    if (success) StartUdpInit();
}

void DualChannel::StartUdpInit() {
    if (mInitKey == 0) return;
    mHandshake = Handshake::RecvDcInit;
    SendDcUdpInit();
}

void DualChannel::SendDcUdpInit() {
    if (mUChannel) mUChannel->Send({0, MSGID_DC_UDP_INIT, Body(mInitKey)}, kUdpInitRetries);
}

Task<> DualChannel::RepeatDcUdpInit() {
    for (co_await RealSeconds(kUdpInitPeriod); !IsInitialzed(); co_await RealSeconds(kUdpInitPeriod)) SendDcUdpInit();
}

Task<> DualChannel::RepeatReport() {
    for (;; co_await RealSeconds(kReportPeriod)) ReportPktStat();
}

void DualChannel::ReportPktStat() {
    const auto share = static_cast<uint16_t>(static_cast<float>(mUdpPktCnt) / (mTcpPktCnt + mUdpPktCnt) * 10000);
    mTcpPktCnt = mUdpPktCnt = 1;
    mPingRecords.insert(mPingSn);
    mTChannel.Send({0, MSGID_DC_REPORT, Body(share, Tick(), mPingSn++)});
    LogInfo("ReportPktStat(): {}", share);
}

void DualChannel::OnReport(uint16_t share, std::string tickAndNumber) {
    LogInfo("UpdateResendCount(): {}, mResendCnt = {}, mPing = {}", share, GetResendCount(), mPing);
    const MessagePacket answer{0, MSGID_DC_REPORT_ACK, std::move(tickAndNumber)};
    if (mUChannel && mInitKey != 0) mUChannel->Send(answer, GetResendCount());
    mTChannel.Send(answer);
}

void DualChannel::OnReportAck(uint32_t tick, uint32_t sn) {
    if (mPingRecords.erase(sn) == 0) return;  // already answered
    mPing = Tick() - tick;
    mResendCnt.OnPing(mPing);
}
