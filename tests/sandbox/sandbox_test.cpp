#include "sandbox/sandbox_test.h"
#include "protocol/player/client_tracking.pb.h"
#include "protocol/player/connection.pb.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "base/post.h"
#include "sandbox/handlers.h"

void SandboxTest::Start() {
    if (!sandbox) sandbox.emplace(sandbox::Options{.folder = folder.path, .lockStep = true});
}

void SandboxTest::Stop() {
    if (mSocket >= 0) close(std::exchange(mSocket, -1));
    sandbox.reset();
    DestroySingletons();
}

protocol::PlayerLoginAckMsg SandboxTest::LogIn(const std::string& account) {
    Start();
    if (mSocket >= 0) close(mSocket);
    mSocket = socket(AF_INET, SOCK_STREAM, 0);
    const sockaddr_in address{.sin_family = AF_INET,
                              .sin_port = htons(static_cast<uint16_t>(sandbox->Port())),
                              .sin_addr = {htonl(INADDR_LOOPBACK)}};
    EXPECT_EQ(connect(mSocket, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
    received.clear();
    mCollector = {};
    mAccount = account;
    Need(sandbox->FindPlayer(account), "player").magic = "magic";
    protocol::PlayerLoginReqMsg request;
    request.set_acct(account);
    request.set_magic_num("magic");
    return Ask<protocol::PlayerLoginAckMsg>(request);
}

protocol::PlayerLoginAckMsg SandboxTest::RestartAndLogIn() {
    Stop();
    return LogIn(mAccount);
}

sandbox::Granted SandboxTest::Give(const sandbox::Items& items) {
    sandbox::Granted granted;
    Do([&](sandbox::Player& player) { granted = sandbox::Grant(player, items, protocol::IcsGm); });
    return granted;
}

void SandboxTest::SeeBattle() {
    protocol::ThinkingDataClientTrackNtfMsg notice;
    notice.mutable_data()->set_evt("client_open_ui");
    notice.mutable_data()->add_string_items()->set_value("ui://Battle/Battle_Cutscene_UI");
    Tell(notice);
}

void SandboxTest::Send(uint16_t id, std::string body) {
    std::string bytes;
    AppendPacket(bytes, {++mSerial, id, std::move(body)});
    EXPECT_EQ(send(mSocket, bytes.data(), bytes.size(), MSG_NOSIGNAL), std::ssize(bytes));
}

void SandboxTest::Poll() {
    RunPosted();
    const ssize_t count = recv(mSocket, mCollector.Room(), RawPacketCollector::kReadSize, MSG_DONTWAIT);
    if (count <= 0) return std::this_thread::sleep_for(std::chrono::microseconds(100));
    const std::string packets = mCollector.Add(static_cast<size_t>(count));
    for (std::string_view rest = packets; !rest.empty();) received.push_back(TakePacket(rest));
}

std::string SandboxTest::AwaitBody(uint16_t id) {
    for (const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
         std::chrono::steady_clock::now() < end; Poll())
        if (const auto found = std::ranges::find(received, id, &MessagePacket::MsgId); found != received.end()) {
            const std::string body = found->MsgBody;
            received.erase(found);
            return body;
        }
    throw std::runtime_error("there comes no " + protocol::MessageName(id));
}

// The sandbox sends everything in order, so this answer comes last.
void SandboxTest::AwaitAll() { Ask<protocol::SyncTimestampAckMsg>(protocol::SyncTimestampReqMsg()); }

std::vector<std::string> SandboxTest::TakeBodies(uint16_t id) {
    AwaitAll();
    std::vector<std::string> bodies;
    for (const MessagePacket& packet : received)
        if (packet.MsgId == id) bodies.push_back(packet.MsgBody);
    std::erase_if(received, [&](const MessagePacket& packet) { return packet.MsgId == id; });
    return bodies;
}

std::string SandboxTest::TakeNames() {
    AwaitAll();
    std::string names;
    for (const MessagePacket& packet : std::exchange(received, {}))
        names += (names.empty() ? "" : " ") + protocol::MessageName(packet.MsgId);
    return names;
}
