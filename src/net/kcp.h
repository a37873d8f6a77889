// Messages over datagrams, each once and in order, whatever the network loses, doubles or reorders. It knows no socket
// and no clock, only numbers: times are milliseconds that may wrap around.
//
// A datagram, its numbers little-endian:
//     0  4 bytes  the id by which its receiver knows the connection
//     4  4 bytes  the first segment that its sender still lacks
//     8  1 byte   n
//     9  n bytes  a bit for each segment after that one: whether it has arrived
// and then segments. A message is one of them or several:
//     0  4 bytes  number, counted up from 0
//     4  1 byte   how many more of the same message follow
//     5  2 bytes  length
//     7           the bytes
#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <optional>
#include <string>
#include <string_view>

#include "base/tracked.h"

class Kcp {
public:
    static constexpr size_t kMaxMessage = 65535;

    Kcp(uint32_t localConn, uint32_t remoteConn, Callback<void(std::string_view)> output)
        : mLocalConn(localConn), mRemoteConn(remoteConn), mOutput(std::move(output)) {}

    void Send(std::string_view message);
    size_t WaitingSegments() const { return mOutgoing.size(); }  // not known to have arrived

    void Input(std::string_view datagram, uint32_t now);
    std::optional<std::string> Receive();  // the next whole message

    void AnswerSoon() { mMustAnswer = true; }  // with the next datagram, even if there is nothing to send
    void Update(uint32_t now);                 // called often: this is where datagrams go out

private:
    static constexpr size_t kWindow = 256;  // segments under way, and segments kept that came too early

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

    void OnAnswer(uint32_t lacking, std::string_view arrived, uint32_t now);
    void OnSegment(uint32_t number, Incoming segment);
    void AddRoundTrip(uint32_t time);
    bool IsDue(const Outgoing& segment, uint32_t now) const;
    void MarkSent(Outgoing& segment, uint32_t now);
    std::string Header() const;

    const uint32_t mLocalConn;
    const uint32_t mRemoteConn;
    const Callback<void(std::string_view)> mOutput;

    std::deque<Outgoing> mOutgoing;
    uint32_t mFirstOutgoing = 0;  // number of the first of them
    uint64_t mSends = 0;
    uint64_t mNewestArrived = 0;  // order of the send that arrived last
    uint32_t mLastUpdate = 0;
    bool mMustAnswer = false;

    float mRoundTrip = 0;
    float mDeviation = 0;
    uint32_t mTimeout = 200;

    std::array<std::optional<Incoming>, kWindow> mArrived;  // by number modulo its size
    uint32_t mLacking = 0;                                  // number of the first segment that has not come
    std::string mMessage;                                   // its segments so far
    std::deque<std::string> mMessages;
};
