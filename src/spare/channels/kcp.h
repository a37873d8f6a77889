// Messages over datagrams, each once and in order, whatever the network loses, doubles or reorders. It knows no socket
// and no clock, only numbers: times are milliseconds that may wrap around.
//
// A datagram holds one or more segments, and a message is one segment or several. The numbers are little-endian:
//     0  4 bytes  conv  the conversation
//     4  1 byte   cmd   data, acknowledge, ask window or tell window
//     5  1 byte   frg   how many more of the same message follow
//     6  2 bytes  wnd   how many more segments its sender has room for
//     8  4 bytes  ts    when it was sent; an acknowledgement repeats it
//    12  4 bytes  sn    number of the data, counted up from 0; an acknowledgement repeats it
//    16  4 bytes  una   the first number that its sender still lacks
//    20  4 bytes  len   how many bytes follow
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

    // The conversation bears the other side's id. That side may answer under either id.
    Kcp(uint32_t localConn, uint32_t remoteConn, Callback<void(std::string_view)> output)
        : mLocalConn(localConn), mRemoteConn(remoteConn), mOutput(std::move(output)) {}

    void Send(std::string_view message);
    size_t WaitingSegments() const { return mOutgoing.size(); }  // not known to have arrived

    void Input(std::string_view datagram, uint32_t now);
    std::optional<std::string> Receive();                             // the next whole message
    bool TakeDropped() { return std::exchange(mHasDropped, false); }  // one was too long since the last call

    void AnswerSoon() { mMustTellWindow = true; }  // with the next datagram, even if there is nothing to send
    void Update(uint32_t now);                     // called often: this is where datagrams go out

private:
    static constexpr size_t kWindow = 256;  // segments under way, and segments kept that came too early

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
        uint64_t order = 0;  // of the last send among all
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
    std::string mDatagram;  // that is being filled
    uint32_t mLastUpdate = 0;

    std::deque<Outgoing> mOutgoing;
    uint32_t mFirstOutgoing = 0;  // number of the first of them
    uint64_t mSends = 0;
    uint64_t mNewestArrived = 0;           // order of the send that arrived last
    size_t mRemoteRoom = 128;              // until the other side has told
    std::optional<uint32_t> mNoRoomSince;  // or since it was last asked

    float mRoundTrip = 0;
    float mDeviation = 0;
    uint32_t mTimeout = 200;

    std::array<std::optional<Incoming>, kWindow> mArrived;  // by number modulo its size
    uint32_t mLacking = 0;                                  // number of the first segment that has not come
    std::string mMessage;                                   // its segments so far
    std::deque<std::string> mMessages;                      // at most as many as the window
    std::vector<Header> mAcknowledgements;                  // to send
    bool mMustTellWindow = false;
    bool mHasDropped = false;
};
