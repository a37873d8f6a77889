// Reliable, ordered messages over datagrams that may be lost, duplicated or reordered. Independent of sockets and
// clocks: times are milliseconds passed by the caller and may wrap around.
//
// A datagram contains one or more segments, and a message consists of one or more segments. All numbers are
// little-endian:
//     0  4 bytes  conv  id of the conversation
//     4  1 byte   cmd   data, acknowledge, ask window or tell window
//     5  1 byte   frg   number of further segments of the same message
//     6  2 bytes  wnd   number of further segments that the sender can receive
//     8  4 bytes  ts    time of sending; repeated by an acknowledgement
//    12  4 bytes  sn    serial of the data, from 0; repeated by an acknowledgement
//    16  4 bytes  una   first serial that the sender hasn't received
//    20  4 bytes  len   number of bytes that follow
#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/tracked.h"

class Kcp {
public:
    static constexpr size_t kMaxMessage = 65535;

    // Segments are sent with remoteConn as the conversation id, and accepted with either of the two ids.
    Kcp(uint32_t localConn, uint32_t remoteConn, Callback<void(std::string_view)> output)
        : mLocalConn(localConn), mRemoteConn(remoteConn), mOutput(std::move(output)) {}

    void Send(std::string_view message);
    size_t WaitingSegments() const { return mOutgoing.size(); }

    void Input(std::string_view datagram, uint32_t now);
    std::optional<std::string> Receive();
    // Returns whether a message has been dropped since the last call, because it was too long.
    bool TakeDropped() { return std::exchange(mHasDropped, false); }

    void AnswerSoon() { mMustTellWindow = true; }  // makes the next Update send a datagram, even without data
    void Update(uint32_t now);                     // sends datagrams; must be called often

private:
    static constexpr size_t kWindow = 256;  // limit for unacknowledged segments, and for segments that arrive early

    enum Command : uint8_t { kData = 81, kAcknowledge, kAskWindow, kTellWindow };

    struct Header {
        Command cmd;
        uint8_t frg = 0;
        uint32_t ts = 0, sn = 0;
    };
    struct Outgoing {
        std::string bytes;
        uint8_t following;
        bool arrived = false;
        int sends = 0;
        uint64_t order = 0;  // position of the segment's last send in the sequence of all sends
        uint32_t sentTime = 0;
        uint32_t timeout = 0;
    };
    struct Incoming {
        std::string bytes;
        uint8_t following;
    };

    void OnData(const Header& header, std::string_view bytes);
    void JoinArrived();
    uint16_t Room() const { return static_cast<uint16_t>(kWindow - mMessages.size()); }

    void OnAcknowledge(const Header& header, uint32_t now);
    void ForgetArrived(uint32_t lacking);
    void AddRoundTrip(uint32_t time);

    void SendData(uint32_t now);
    void AskForWindow(uint32_t now);
    bool IsDue(const Outgoing& segment, uint32_t now) const;
    void MarkSent(Outgoing& segment, uint32_t now);
    void Write(const Header& header, std::string_view bytes = {});
    void Flush();

    const uint32_t mLocalConn;
    const uint32_t mRemoteConn;
    const Callback<void(std::string_view)> mOutput;
    std::string mDatagram;
    uint32_t mLastUpdate = 0;

    std::deque<Outgoing> mOutgoing;
    uint32_t mFirstOutgoing = 0;
    uint64_t mSends = 0;
    uint64_t mNewestArrived = 0;           // highest Outgoing::order of the segments known to have arrived
    size_t mRemoteRoom = 128;              // segments that the peer can receive; 128 until it reports the number
    std::optional<uint32_t> mNoRoomSince;  // when the peer reported no free space, or was last asked for it

    float mRoundTrip = 0;
    float mDeviation = 0;
    uint32_t mTimeout = 200;

    std::array<std::optional<Incoming>, kWindow> mArrived;  // by serial modulo kWindow
    uint32_t mLacking = 0;                                  // serial of the first missing segment
    std::string mMessage;
    std::deque<std::string> mMessages;  // at most kWindow
    std::vector<Header> mAcknowledgements;
    bool mMustTellWindow = false;
    bool mHasDropped = false;
};
