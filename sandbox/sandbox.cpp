/*
 * Passes calls on to a Server and its parts, and finds out when the traffic between client and
 * sandbox has come to rest. In lock step, a frame begins by waiting until the byte counts at both
 * ends of the connections agree, while posted calls and Server::Update keep running.
 * IsAnythingUnderWay makes the same comparison once, without waiting, and adds HTTP and the
 * client's unhandled messages.
 */
#include "sandbox/sandbox.h"

#include <thread>

#include "base/post.h"
#include "engine/device_date.h"
#include "engine/frame.h"
#include "engine/http.h"
#include "net/network_manager.h"
#include "sandbox/server.h"

namespace sandbox {

namespace {

bool IsAnythingOnTheLines(Server& server, const Trouble& trouble) {
    auto connections = server.Connections();
    const std::array ports{server.loginPort.Number(), server.lobbyPort.Number(), server.chatPort.Number()};
    for (const TChannel* channel : TChannel::All()) {
        const TChannel::Traffic& traffic = channel->TrafficSoFar();
        if (std::ranges::count(ports, traffic.port) == 0) continue;
        // The client's local port is the peer port on the server's side, which pairs the two ends
        // of a connection.
        const auto found = std::ranges::find(connections, traffic.localPort, &Connection::peerPort);
        if (found == connections.end()) {
            if (traffic.hasFailed) continue;
            return true;
        }
        // If the client has sent 120 bytes and the server has counted 100, 20 are still under way.
        // The server counts in Take, so a packet that waits in mArrived is included in the
        // difference.
        const bool hasAllArrived = (*found)->sent == traffic.received && (*found)->received == traffic.sent;
        if (!hasAllArrived && !traffic.hasFailed && !trouble.deaf) return true;
        connections.erase(found);
    }
    return (!connections.empty() && !trouble.deaf) || server.HasWork();
}

void WaitUntilAllHasArrived(Server& server, const Trouble& trouble) {
    HttpClient::Instance().WaitForAnswers();
    // After a minute the lines are cut, so that counts which never agree cannot block the frame
    // forever.
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    while (IsAnythingOnTheLines(server, trouble)) {
        if (std::chrono::steady_clock::now() > end) {
            LogError("What was sent between client and sandbox does not arrive.");
            return server.CutAllLines();
        }
        std::this_thread::sleep_for(std::chrono::microseconds(50));
        // The loop holds up the game's thread, so it has to run the posted calls and the server
        // itself. Otherwise no request would be handled and no answer would leave.
        RunPosted();
        server.Update();
    }
}

// The byte counts say nothing about messages that the client has received but not yet handled.
bool HasClientMessagesToHandle() {
    const NetworkManager& network = NetworkManager::Instance();
    return std::ranges::any_of(std::array{network.LoginServer(), network.LobbyServer(), network.ChatServer()},
                               [](const SocketSession* session) {
                                   return session && session->IsConnected() && session->received.HasQueued();
                               });
}

}  // namespace

// The order of the members matters: the server keeps a reference to trouble, which is declared
// before it, and the references declared after it point into the server.
Sandbox::Sandbox(const Options& options)
    : mServer(std::make_unique<Server>(options, trouble)),
      world(mServer->world),
      accounts(mServer->accounts),
      dataHost(mServer->dataHost),
      loginPort(mServer->loginPort),
      lobbyPort(mServer->lobbyPort),
      chatPort(mServer->chatPort) {
    if (options.lockStep)
        Frame::Instance().OnBegin.Add(mServer.get(), [this] { WaitUntilAllHasArrived(*mServer, trouble); });
}

Sandbox::~Sandbox() = default;

const std::string& Sandbox::Url() const { return accounts.Url(); }

int Sandbox::Port() const { return loginPort.Number(); }

void Sandbox::ChoosePlayer(const std::string& account) {
    const std::lock_guard guard(accounts.lock);
    if (!accounts.tokens.contains(account))
        throw std::invalid_argument(fmt::format("content/sandbox/players.csv has no player {}", account));
    accounts.chosenAccount = account;
    accounts.ownAccount.clear();
}

void Sandbox::SetSeed(uint64_t seed) {
    Do([&] { world.Dice().state = seed; });
}

void Sandbox::PassTime(std::chrono::seconds time) {
    Do([this] { world.Players(); });  // creates the predefined players, so that they get their daily resets
    DeviceDate::Instance().Advance(std::chrono::milliseconds(time).count());
    // The date is part of the saved file, so it has to be written even if no handler changes
    // anything.
    world.hasChanged = true;
    mServer->Update();
}

void Sandbox::RefuseNext(const std::string& request, protocol::RetCode code) {
    // Mishaps queue up by message id and each is used once. A refusal and then a delay for the
    // same request affect its next two arrivals, not one.
    mServer->mishaps[mServer->handlers.IdOf(request)].push_back({.refusal = code});
}

void Sandbox::DropNext(const std::string& request) {
    mServer->mishaps[mServer->handlers.IdOf(request)].push_back({.isDropped = true});
}

void Sandbox::DelayNext(const std::string& request, double seconds) {
    mServer->mishaps[mServer->handlers.IdOf(request)].push_back({.delay = seconds});
}

void Sandbox::CutAllLines() { mServer->CutAllLines(); }

bool Sandbox::IsAnythingUnderWay() const {
    return HttpClient::Instance().IsBusy() || IsAnythingOnTheLines(*mServer, trouble) || HasClientMessagesToHandle();
}

bool Sandbox::CannotSave() const { return mServer->CannotSave(); }

void Sandbox::Do(const std::function<void()>& call) { mServer->Do(call); }

Player* Sandbox::FindPlayer(const std::string& account) { return world.FindPlayer(account); }

}  // namespace sandbox
