#include "spare/channels/kcp.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "base/bytes.h"

namespace {

constexpr size_t kMtu = 470;
constexpr size_t kSegmentHeaderSize = 24;
constexpr size_t kMaxSegment = kMtu - kSegmentHeaderSize;
constexpr uint32_t kInterval = 10;
constexpr uint32_t kMinTimeout = 30;
constexpr uint32_t kMaxTimeout = 2000;  // short, to recover quickly after an interruption
constexpr uint32_t kAskWindowPeriod = 7000;

template <class T>
T Read(std::string_view bytes, size_t offset) {
    return ReadFrom<T>(bytes.data() + offset, std::endian::little);
}

}  // namespace

void Kcp::Send(std::string_view message) {
    if (message.size() > kMaxMessage) throw std::length_error("the message is too long");
    auto following = static_cast<uint8_t>(message.empty() ? 0 : (message.size() - 1) / kMaxSegment);
    do {
        mOutgoing.push_back({.bytes = std::string(message.substr(0, kMaxSegment)), .following = following});
        message.remove_prefix(mOutgoing.back().bytes.size());
    } while (following-- > 0);
}

void Kcp::Input(std::string_view datagram, uint32_t now) {
    while (datagram.size() >= kSegmentHeaderSize) {
        const auto conv = Read<uint32_t>(datagram, 0);
        const Header header{Command(Read<uint8_t>(datagram, 4)), Read<uint8_t>(datagram, 5),
                            Read<uint32_t>(datagram, 8), Read<uint32_t>(datagram, 12)};
        const size_t length = Read<uint32_t>(datagram, 20);
        if (conv != mLocalConn && conv != mRemoteConn) return;
        if (header.cmd < kData || header.cmd > kTellWindow || length > datagram.size() - kSegmentHeaderSize) return;

        mRemoteRoom = Read<uint16_t>(datagram, 6);
        if (header.cmd == kData) OnData(header, datagram.substr(kSegmentHeaderSize, length));
        else if (header.cmd == kAcknowledge) OnAcknowledge(header, now);
        else if (header.cmd == kAskWindow) mMustTellWindow = true;
        ForgetArrived(Read<uint32_t>(datagram, 16));
        datagram.remove_prefix(kSegmentHeaderSize + length);
    }
}

void Kcp::OnData(const Header& header, std::string_view bytes) {
    const auto ahead = static_cast<int32_t>(header.sn - mLacking);
    if (ahead >= static_cast<int32_t>(kWindow)) return;
    // Also acknowledge duplicates, because the first acknowledgement may be lost.
    mAcknowledgements.push_back({.cmd = kAcknowledge, .ts = header.ts, .sn = header.sn});
    if (ahead < 0) return;
    mArrived[header.sn % kWindow] = Incoming{std::string(bytes), header.frg};
    JoinArrived();
}

void Kcp::JoinArrived() {
    while (Room() > 0 && mArrived[mLacking % kWindow]) {
        const Incoming next = *std::exchange(mArrived[mLacking++ % kWindow], std::nullopt);
        if (mMessage.size() <= kMaxMessage) mMessage += next.bytes;
        if (next.following > 0) continue;
        if (mMessage.size() <= kMaxMessage) mMessages.push_back(std::move(mMessage));
        else mHasDropped = true;
        mMessage.clear();
    }
}

std::optional<std::string> Kcp::Receive() {
    if (mMessages.empty()) return std::nullopt;
    if (Room() == 0) mMustTellWindow = true;
    std::string message = std::move(mMessages.front());
    mMessages.pop_front();
    JoinArrived();
    return message;
}

void Kcp::OnAcknowledge(const Header& header, uint32_t now) {
    if (static_cast<int32_t>(now - header.ts) >= 0) AddRoundTrip(now - header.ts);
    const uint32_t index = header.sn - mFirstOutgoing;
    if (index >= mOutgoing.size() || mOutgoing[index].sends == 0) return;
    Outgoing& segment = mOutgoing[index];
    segment.arrived = true;
    // Ignore answers to earlier sends of the segment.
    if (header.ts == segment.sentTime) mNewestArrived = std::max(mNewestArrived, segment.order);
}

void Kcp::ForgetArrived(uint32_t lacking) {
    while (!mOutgoing.empty() && mOutgoing.front().sends > 0 &&
           (mOutgoing.front().arrived || static_cast<int32_t>(lacking - mFirstOutgoing) > 0)) {
        mOutgoing.pop_front();
        ++mFirstOutgoing;
    }
}

void Kcp::AddRoundTrip(uint32_t time) {
    const auto sample = static_cast<float>(time);
    if (mRoundTrip == 0) {
        mRoundTrip = sample;
        mDeviation = sample / 2;
    } else {
        mDeviation += (std::abs(sample - mRoundTrip) - mDeviation) / 4;
        mRoundTrip += (sample - mRoundTrip) / 8;
    }
    const float timeout = mRoundTrip + std::max<float>(kInterval, 4 * mDeviation);
    mTimeout = static_cast<uint32_t>(std::clamp<float>(timeout, kMinTimeout, kMaxTimeout));
}

// Returns whether to send the segment: it is new, or counts as lost because a later one has arrived or after a timeout.
bool Kcp::IsDue(const Outgoing& segment, uint32_t now) const {
    if (segment.arrived) return false;
    return segment.sends == 0 || segment.order < mNewestArrived || now - segment.sentTime >= segment.timeout;
}

void Kcp::MarkSent(Outgoing& segment, uint32_t now) {
    if (segment.sends == 0) segment.timeout = mTimeout;
    else if (now - segment.sentTime >= segment.timeout)  // wait longer next time, as the network may be slow
        segment.timeout = std::min(segment.timeout * 3 / 2, kMaxTimeout);
    ++segment.sends;
    segment.order = ++mSends;
    segment.sentTime = now;
}

void Kcp::Update(uint32_t now) {
    if (now - mLastUpdate < kInterval) return;
    mLastUpdate = now;
    for (const Header& acknowledgement : std::exchange(mAcknowledgements, {})) Write(acknowledgement);
    AskForWindow(now);
    if (std::exchange(mMustTellWindow, false)) Write({kTellWindow});
    SendData(now);
    Flush();
}

// Asks the peer for its free space from time to time, because the peer's own report may get lost.
void Kcp::AskForWindow(uint32_t now) {
    if (mRemoteRoom > 0) return mNoRoomSince.reset();
    if (mNoRoomSince && now - *mNoRoomSince < kAskWindowPeriod) return;
    if (mNoRoomSince) Write({kAskWindow});
    mNoRoomSince = now;
}

void Kcp::SendData(uint32_t now) {
    for (uint32_t i = 0; i < std::min(mOutgoing.size(), kWindow); ++i) {
        Outgoing& segment = mOutgoing[i];
        if (segment.sends == 0 && i >= mRemoteRoom) return;
        if (!IsDue(segment, now)) continue;
        Write({kData, segment.following, now, mFirstOutgoing + i}, segment.bytes);
        MarkSent(segment, now);
    }
}

void Kcp::Write(const Header& header, std::string_view bytes) {
    if (mDatagram.size() + kSegmentHeaderSize + bytes.size() > kMtu) Flush();
    const auto append = [this](auto... numbers) { (AppendTo(mDatagram, numbers, std::endian::little), ...); };
    append(mRemoteConn, uint8_t{header.cmd}, header.frg, Room(), header.ts, header.sn, mLacking,
           static_cast<uint32_t>(bytes.size()));
    mDatagram += bytes;
}

void Kcp::Flush() {
    if (!mDatagram.empty()) mOutput(std::exchange(mDatagram, {}));
}
