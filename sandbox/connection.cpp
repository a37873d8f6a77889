/*
 * Frames packets with a header and carries them over a socket, with the faults that Trouble asks
 * for, such as cut, doubled or garbled answers. Send and Close run on the game's thread and queue
 * their work to the loop, which alone touches the socket and both buffers. Incoming bytes gather
 * in mReceived until TakePackets finds whole packets and hands them to the callback.
 */
#include "sandbox/connection.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>
#include <utility>

#include "sandbox/loop.h"
#include "sandbox/trouble.h"

namespace sandbox {

namespace {

struct Header {
    // Includes the header, so a body of 8 bytes gives 20.
    uint32_t length;
    uint32_t serial;
    uint16_t id;
    uint16_t zero;
};
static_assert(sizeof(Header) == Connection::kHeaderSize);

std::string WithHeader(const Packet& packet) {
    const Header header{htonl(static_cast<uint32_t>(sizeof(Header) + packet.body.size())), htonl(packet.serial),
                        htons(packet.id), 0};
    return std::string(reinterpret_cast<const char*>(&header), sizeof header) + packet.body;
}

}  // namespace

Connection::Connection(Loop& loop, int socket, int peerPort, Trouble& trouble, OnPacket onPacket)
    : peerPort(peerPort), mLoop(loop), mTrouble(trouble), mOnPacket(std::move(onPacket)), mSocket(socket) {}

void Connection::Send(const Packet& packet) {
    if (!IsOpen() || mTrouble.silent) return;
    std::string bytes = WithHeader(packet);
    if (mTrouble.answerTwice) bytes += bytes;
    if (!mTrouble.garbage.empty()) bytes = std::exchange(mTrouble.garbage, {});
    // cutAfter counts across packets. With 30 and packets of 20 bytes, the first leaves 10, and
    // the second is cut to 10 bytes before the connection closes.
    const bool isCut = mTrouble.cutAfter && *mTrouble.cutAfter < bytes.size();
    if (isCut) bytes.resize(*std::exchange(mTrouble.cutAfter, {}));
    if (mTrouble.cutAfter) *mTrouble.cutAfter -= bytes.size();
    sent += bytes.size();
    mLoop.Queue([self = shared_from_this(), bytes = std::move(bytes)] {
        self->mToSend += bytes;
        self->Flush();
        self->Watch();
    });
    if (isCut) Close();
}

void Connection::Close() {
    if (mIsOpen.exchange(false)) mLoop.Queue([self = shared_from_this()] { self->CloseSocket(); });
}

void Connection::CloseSocket() {
    if (mSocket < 0) return;
    mIsOpen = false;
    // Comes before close, after which the system can give the same number to a new socket.
    mLoop.Unwatch(mSocket);
    close(std::exchange(mSocket, -1));
}

void Connection::Watch() {
    if (mSocket < 0) return;
    // POLLOUT is only requested while bytes are waiting, because a writable socket would otherwise
    // wake the loop all the time.
    const int events = (mTrouble.deaf ? 0 : POLLIN) | (mToSend.empty() ? 0 : POLLOUT);
    mLoop.Watch(mSocket, static_cast<short>(events), [self = shared_from_this()] {
        self->Flush();
        self->Read();
        self->Watch();
    });
}

void Connection::Flush() {
    if (mSocket < 0 || mToSend.empty()) return;
    const ssize_t count = send(mSocket, mToSend.data(), mToSend.size(), MSG_DONTWAIT | MSG_NOSIGNAL);
    if (count > 0) mToSend.erase(0, static_cast<size_t>(count));
}

void Connection::Read() {
    while (mSocket >= 0 && !mTrouble.deaf) {
        char bytes[65536];
        const ssize_t count = recv(mSocket, bytes, sizeof bytes, MSG_DONTWAIT);
        if (count < 0 && errno == EAGAIN) return;
        if (count <= 0) return CloseSocket();
        mReceived.append(bytes, static_cast<size_t>(count));
        TakePackets();
    }
}

void Connection::TakePackets() {
    size_t done = 0;
    for (Header header; mReceived.size() - done >= sizeof header;) {
        std::memcpy(&header, mReceived.data() + done, sizeof header);
        const size_t length = ntohl(header.length);
        // A length of 0 would repeat this loop forever, and any length below 12 would make the
        // size of the body wrap around.
        if (length < sizeof header) return CloseSocket();
        if (mReceived.size() - done < length) break;
        mOnPacket(*this, {ntohl(header.serial), ntohs(header.id),
                          mReceived.substr(done + sizeof header, length - sizeof header)});
        done += length;
    }
    mReceived.erase(0, done);
}

}  // namespace sandbox
