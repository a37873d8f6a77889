/*
 * Cuts messages into numbered segments and repeats them until the other side confirms them. Send
 * only queues; Update packs the segments that are due into datagrams. Input first takes the peer's
 * confirmations, which free the queue and measure the round trip, and then stores the segments,
 * which become messages for Receive as soon as there is no gap before them. Each datagram starts
 * with a header that confirms what has arrived, so answers travel along with data.
 */
#include "net/kcp.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "base/bytes.h"

namespace {

constexpr size_t kMtu = 470;
constexpr size_t kHeaderSize = 9;
constexpr size_t kSegmentHeaderSize = 7;
// The longest header has 9 + 32 bytes, since 255 flags need 32; with 7 for the segment header and
// 400 of data that is 448, below kMtu. A message of 65535 bytes makes 164 segments, fewer than the
// window of 256, and the count of those following fits into a byte.
constexpr size_t kMaxSegment = 400;  // fits with the longest header; the longest message fits into the window
constexpr uint32_t kInterval = 10;
constexpr uint32_t kMinTimeout = 30;
constexpr uint32_t kMaxTimeout = 2000;  // soon after a tunnel things go on

template <class T>
T Read(std::string_view bytes, size_t offset) {
    return ReadFrom<T>(bytes.data() + offset, std::endian::little);
}

}  // namespace

void Kcp::Send(std::string_view message) {
    if (message.size() > kMaxMessage) throw std::length_error("the message is too long");
    // 401 bytes give 400 / 400 = 1, so two segments, marked 1 and 0. An empty message still needs
    // one segment, or the peer would never see it.
    auto following = static_cast<uint8_t>(message.empty() ? 0 : (message.size() - 1) / kMaxSegment);
    do {
        mOutgoing.push_back({.bytes = std::string(message.substr(0, kMaxSegment)), .following = following});
        message.remove_prefix(mOutgoing.back().bytes.size());
    } while (following-- > 0);
}

void Kcp::Input(std::string_view datagram, uint32_t now) {
    if (datagram.size() < kHeaderSize || Read<uint32_t>(datagram, 0) != mLocalConn) return;
    const auto lacking = Read<uint32_t>(datagram, 4);
    const size_t flags = Read<uint8_t>(datagram, 8);
    datagram.remove_prefix(kHeaderSize);
    if (datagram.size() < flags) return;
    OnAnswer(lacking, datagram.substr(0, flags), now);
    datagram.remove_prefix(flags);

    while (datagram.size() >= kSegmentHeaderSize) {
        const size_t length = Read<uint16_t>(datagram, 5);
        // A segment that is cut off ends the reading, but those before it are kept.
        if (datagram.size() < kSegmentHeaderSize + length) return;
        OnSegment(Read<uint32_t>(datagram, 0),
                  {std::string(datagram.substr(kSegmentHeaderSize, length)), Read<uint8_t>(datagram, 4)});
        datagram.remove_prefix(kSegmentHeaderSize + length);
    }
}

void Kcp::OnSegment(uint32_t number, Incoming segment) {
    mMustAnswer = true;  // also for one that has come before: the answer may be lost
    // The unsigned difference rejects old segments as well as those too far ahead: if 10 is
    // lacking, 9 gives 4294967295.
    if (number - mLacking >= kWindow) return;
    mArrived[number % kWindow] = std::move(segment);
    // Takes all that is now without a gap: if 6 and 7 were waiting, the arrival of 5 releases all
    // three. Emptying the slot makes room for the number 256 higher.
    while (auto& next = mArrived[mLacking % kWindow]) {
        mMessage += next->bytes;
        if (next->following == 0) mMessages.push_back(std::exchange(mMessage, {}));
        else if (mMessage.size() > kMaxMessage) mMessage.clear();  // no peer of ours sends that
        next.reset();
        ++mLacking;
    }
}

std::optional<std::string> Kcp::Receive() {
    if (mMessages.empty()) return std::nullopt;
    std::string message = std::move(mMessages.front());
    mMessages.pop_front();
    return message;
}

void Kcp::OnAnswer(uint32_t lacking, std::string_view arrived, uint32_t now) {
    std::optional<uint32_t> roundTrip;
    for (size_t i = 0; i < std::min(mOutgoing.size(), kWindow); ++i) {
        Outgoing& segment = mOutgoing[i];
        // The signed difference survives the wrap of the numbers. Below 0 the segment lies before
        // the first lacking one and has arrived; 0 is the lacking one itself; 2 is found in bit 1.
        const auto ahead = static_cast<int32_t>(mFirstOutgoing + static_cast<uint32_t>(i) - lacking);
        const size_t bit = ahead - 1;
        const bool hasArrived =
            ahead < 0 || (ahead > 0 && bit / 8 < arrived.size() && (arrived[bit / 8] >> bit % 8 & 1));
        if (!hasArrived || segment.arrived || segment.sends == 0) continue;
        segment.arrived = true;
        if (segment.sends > 1) continue;  // nobody knows which of them has arrived
        mNewestArrived = std::max(mNewestArrived, segment.order);
        roundTrip = now - segment.sentTime;
    }
    if (roundTrip) AddRoundTrip(*roundTrip);
    // Only the front is removed, because a segment's number is mFirstOutgoing plus its index.
    // Those confirmed behind a gap stay, marked as arrived.
    while (!mOutgoing.empty() && mOutgoing.front().arrived) {
        mOutgoing.pop_front();
        ++mFirstOutgoing;
    }
}

void Kcp::AddRoundTrip(uint32_t time) {
    const auto sample = static_cast<float>(time);
    // A first sample of 100 gives a deviation of 50 and a timeout of 100 + 4 * 50 = 300. A second
    // of 180 gives 57.5 and 110, so 340. The deviation goes first, as it needs the old mean.
    if (mRoundTrip == 0) {
        mRoundTrip = sample;
        mDeviation = sample / 2;
    } else {
        mDeviation += (std::abs(sample - mRoundTrip) - mDeviation) / 4;
        mRoundTrip += (sample - mRoundTrip) / 8;
    }
    mTimeout = std::clamp(static_cast<uint32_t>(mRoundTrip + std::max<float>(kInterval, 4 * mDeviation)), kMinTimeout,
                          kMaxTimeout);
}

// A segment is lost when one that was sent after it has arrived, or when there was no answer for long.
bool Kcp::IsDue(const Outgoing& segment, uint32_t now) const {
    if (segment.arrived) return false;
    // Sending again gives the segment a higher order, so the same arrival can't make it due twice.
    return segment.sends == 0 || segment.order < mNewestArrived || now - segment.sentTime >= segment.timeout;
}

void Kcp::MarkSent(Outgoing& segment, uint32_t now) {
    // Each repeat waits half as long again, such as 300, 450 and 675, up to kMaxTimeout.
    segment.timeout = segment.sends == 0 ? mTimeout : std::min(segment.timeout * 3 / 2, kMaxTimeout);
    ++segment.sends;
    segment.order = ++mSends;
    segment.sentTime = now;
}

std::string Kcp::Header() const {
    std::string flags;
    // Starts after mLacking, whose own slot is empty. The flags end with the last byte that has a
    // bit set; the peer takes the rest as not arrived.
    for (size_t i = 0; i + 1 < kWindow; ++i)
        if (mArrived[(mLacking + 1 + i) % kWindow]) {
            flags.resize(i / 8 + 1);
            flags[i / 8] = static_cast<char>(flags[i / 8] | 1 << i % 8);
        }
    std::string header;
    AppendTo(header, mRemoteConn, std::endian::little);
    AppendTo(header, mLacking, std::endian::little);
    AppendTo(header, static_cast<uint8_t>(flags.size()), std::endian::little);
    return header + flags;
}

void Kcp::Update(uint32_t now) {
    if (now - mLastUpdate < kInterval) return;
    mLastUpdate = now;
    std::string datagram = Header();
    const size_t headerSize = datagram.size();
    for (size_t i = 0; i < std::min(mOutgoing.size(), kWindow); ++i) {
        Outgoing& segment = mOutgoing[i];
        if (!IsDue(segment, now)) continue;
        if (datagram.size() + kSegmentHeaderSize + segment.bytes.size() > kMtu) {
            // The buffer is reused right after the call, so the receiver of the output must not
            // keep the view.
            mOutput(datagram);
            datagram.resize(headerSize);
        }
        AppendTo(datagram, mFirstOutgoing + static_cast<uint32_t>(i), std::endian::little);
        AppendTo(datagram, segment.following, std::endian::little);
        AppendTo(datagram, static_cast<uint16_t>(segment.bytes.size()), std::endian::little);
        datagram += segment.bytes;
        MarkSent(segment, now);
    }
    // A header alone goes out only if an answer is owed.
    if (datagram.size() > headerSize || mMustAnswer) mOutput(datagram);
    mMustAnswer = false;
}
