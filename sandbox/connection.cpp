#include "sandbox/connection.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>
#include <utility>

namespace sandbox {

namespace {

struct Header {
    uint32_t length;
    uint32_t serial;
    uint16_t id;
    uint16_t zero;
};
static_assert(sizeof(Header) == 12);

std::string Encode(const Packet& packet) {
    const Header header{htonl(static_cast<uint32_t>(sizeof(Header) + packet.body.size())), htonl(packet.serial),
                        htons(packet.id), 0};
    return std::string(reinterpret_cast<const char*>(&header), sizeof header) + packet.body;
}

}  // namespace

Connection::Connection(Loop& loop, int socket, Trouble& trouble, OnPacket onPacket)
    : mLoop(loop), mSocket(socket), mTrouble(trouble), mOnPacket(std::move(onPacket)) {}

Connection::~Connection() { Close(); }

void Connection::Start() { Watch(); }

void Connection::Close() {
    if (!IsOpen()) return;
    mLoop.Unwatch(mSocket);
    close(mSocket);
    mSocket = -1;
}

void Connection::Send(const Packet& packet) {
    if (mTrouble.silent) return;
    std::string bytes = Encode(packet);
    if (mTrouble.answerTwice) bytes += bytes;
    if (!mTrouble.garbage.empty()) bytes = std::exchange(mTrouble.garbage, {});
    Write(std::move(bytes));
}

void Connection::Write(std::string bytes) {
    if (mTrouble.delay.count() == 0) return WriteNow(bytes);
    mLoop.After(mTrouble.delay, [self = weak_from_this(), bytes = std::move(bytes)] {
        if (const auto connection = self.lock()) connection->WriteNow(bytes);
    });
}

void Connection::WriteNow(const std::string& bytes) {
    if (!IsOpen()) return;
    if (mTrouble.cutAfter && *mTrouble.cutAfter < bytes.size()) {
        mToSend += bytes.substr(0, *std::exchange(mTrouble.cutAfter, {}));
        Flush();
        Close();
        return;
    }
    if (mTrouble.cutAfter) *mTrouble.cutAfter -= bytes.size();
    mToSend += bytes;
    Flush();
}

void Connection::Watch() {
    if (!IsOpen()) return;
    const int events = (mTrouble.deaf ? 0 : POLLIN) | (mToSend.empty() ? 0 : POLLOUT);
    mLoop.Watch(mSocket, static_cast<short>(events), [self = shared_from_this()] { self->OnEvent(); });
}

void Connection::OnEvent() {
    Flush();
    if (!mTrouble.deaf) Read();
    Watch();
}

void Connection::Flush() {
    if (!IsOpen() || mToSend.empty()) return;
    const ssize_t sent = send(mSocket, mToSend.data(), mToSend.size(), MSG_DONTWAIT | MSG_NOSIGNAL);
    if (sent > 0) mToSend.erase(0, static_cast<size_t>(sent));
    Watch();
}

void Connection::Read() {
    if (!IsOpen()) return;
    char bytes[65536];
    const ssize_t count = recv(mSocket, bytes, sizeof bytes, MSG_DONTWAIT);
    if (count == 0 || (count < 0 && errno != EAGAIN)) return Close();
    if (count < 0) return;
    mReceived.append(bytes, static_cast<size_t>(count));
    size_t done = 0;
    for (Header header; IsOpen() && mReceived.size() - done >= sizeof header;) {
        std::memcpy(&header, mReceived.data() + done, sizeof header);
        const size_t length = ntohl(header.length);
        if (length < sizeof header) return Close();
        if (mReceived.size() - done < length) break;
        serial = ntohl(header.serial);
        mOnPacket(*this, {serial, ntohs(header.id), mReceived.substr(done + sizeof header, length - sizeof header)});
        done += length;
    }
    mReceived.erase(0, done);
}

}  // namespace sandbox
