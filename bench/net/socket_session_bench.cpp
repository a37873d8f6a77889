// Small messages on one connection: sending them to the server, and receiving and dispatching them.
#include <benchmark/benchmark.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <thread>

#include "base/clock.h"
#include "base/post.h"
#include "net/packet.h"
#include "net/socket_session.h"
#include "protocol/player/custom_data.pb.h"

namespace {

// The server: counts the bytes that it reads, and writes what it is given.
struct Peer {
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    int port = 0;
    int connection = -1;
    // Atomic, because the reading thread adds to it while the benchmark's thread waits for it to
    // grow.
    std::atomic<int64_t> bytesRead = 0;
    std::thread thread;

    Peer() {
        // The port stays 0, so the system picks a free one, and getsockname below finds out which.
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t length = sizeof address;
        bind(listener, reinterpret_cast<sockaddr*>(&address), length);
        listen(listener, 1);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &length);
        port = ntohs(address.sin_port);
    }
    // Blocks until a client connects, so the client's Connect must be started first. It must have
    // run before the destructor, which joins the thread started here.
    void Accept() {
        connection = accept(listener, nullptr, nullptr);
        thread = std::thread([this] {
            char bytes[65536];
            // read returns 0 when the connection ends and a negative number on an error; both end
            // the thread.
            for (ssize_t count; (count = read(connection, bytes, sizeof bytes)) > 0;) bytesRead += count;
        });
    }
    ~Peer() {
        // Wakes the thread from its blocking read, so that join can return. The descriptors are
        // closed only after that, while no thread uses them.
        shutdown(connection, SHUT_RDWR);
        thread.join();
        close(connection);
        close(listener);
    }
};

struct Connected {
    // Must be declared before the session, which needs its port. The session is then also
    // destroyed first.
    Peer peer;
    SocketSession session{"127.0.0.1", peer.port};

    Connected() {
        session.SetEnableServerTimeSync(false);
        session.Connect({}, false);
        peer.Accept();
        while (!session.IsConnected()) RunPosted();
    }
};

protocol::LoadCustomDataReqMsg SmallMessage() {
    protocol::LoadCustomDataReqMsg message;
    message.add_keys("ship_lock_config");
    message.set_seq_id(7);
    return message;
}

constexpr int kMessages = 10000;

void Send(benchmark::State& state) {
    Connected client;
    const auto message = SmallMessage();
    // The number of bytes that one iteration puts on the connection: a header and a body for each
    // message.
    const int64_t size = kMessages * static_cast<int64_t>(kPacketHeaderSize + message.ByteSizeLong());
    for (auto _ : state) {
        // The previous iteration waited for all of its bytes, so none of them can be counted in
        // this one.
        const int64_t before = client.peer.bytesRead;
        for (int i = 0; i < kMessages; ++i) client.session.Send(message);
        while (client.peer.bytesRead < before + size) std::this_thread::yield();
    }
    state.SetItemsProcessed(state.iterations() * kMessages);
}
// Other threads do part of the work, which the CPU time of this thread would not show.
BENCHMARK(Send)->UseRealTime();

void Receive(benchmark::State& state) {
    Connected client;
    std::string packets;
    // Runs on through all iterations, as the session's last serial does: the second iteration ends
    // at 20,000.
    uint32_t serial = 0;
    for (auto _ : state) {
        packets.clear();
        for (int i = 0; i < kMessages; ++i)
            AppendPacket(packets,
                         {++serial, kMessageId<protocol::LoadCustomDataReqMsg>, SmallMessage().SerializeAsString()});
        // write blocks when the socket's buffers are full. It needs its own thread, so that the
        // loop below can go on receiving and make room.
        std::thread writer([&] {
            [[maybe_unused]] const auto written = write(client.peer.connection, packets.data(), packets.size());
        });
        while (client.session.LastReceivedPacketSerial() < serial) {
            RunPosted();
            client.session.Update();  // reading pauses while too many messages wait for this
            std::this_thread::yield();
        }
        // The thread reads from packets, which the next iteration clears.
        writer.join();
    }
    state.SetItemsProcessed(state.iterations() * kMessages);
}
BENCHMARK(Receive)->UseRealTime();

// The cost of a frame in which no message arrives.
void IdleFrame(benchmark::State& state) {
    Connected client;
    for (auto _ : state) {
        RunPosted();
        client.session.Update();
    }
}
BENCHMARK(IdleFrame);

}  // namespace
