/*
 * Carries packets from the sockets to the handlers and back. The sockets' thread fills mArrived
 * under mLock; Update takes the arrivals on the game's thread, applies mishaps, runs the handlers
 * and queues their packets in mLeaving. A packet leaves once the save it depends on is written and
 * its delay is over. The constructor's call of Update arranges the next one, and each update does
 * the same, so they go on frame by frame.
 */
#include "sandbox/server.h"

#include <random>
#include <set>

#include "base/clock.h"
#include "base/post.h"
#include "config/system_config.h"
#include "engine/device_date.h"
#include "protocol/player/connection.pb.h"
#include "protocol/server/game_commands.pb.h"
#include "sandbox/stored_players.h"

namespace sandbox {

namespace {

constexpr int64_t kFirstFixedDate = 1'736'935'200'000;  // Wednesday, 15 January 2025, 10:00 UTC
constexpr size_t kMostPacketsToResend = 1000;

double FrameSeconds() { return Clock::Instance().real.Now(); }

// Keeps the packet, because it may be sent again after a reconnection.
void Number(Player& player, Packet& packet) {
    packet.serial = ++player.lastSentSerial;
    player.sent.push_back(packet);
    // The 1001st packet pushes out the oldest, which can then no longer be sent again.
    if (player.sent.size() > kMostPacketsToResend) player.sent.pop_front();
}

}  // namespace

// Load needs mFile, which is declared before world and so already exists. The handlers are still
// empty when world is constructed; RunGathered fills them.
Server::Server(const Options& options, Trouble& trouble)
    : mTrouble(trouble), mFile(options.folder, mWake), world(handlers, Load(options)) {
    RunGathered(handlers);
    world.chatAddress = "127.0.0.1:" + std::to_string(chatPort.Number());
    // Update locks accounts.lock again below, so the lock has to allow that within one thread.
    const std::lock_guard guard(accounts.lock);
    accounts.checkReceipt = [this](const auto& form) { return receipts.Check(form, accounts.now / 1000); };
    for (const std::string& account : StoredPlayers::Accounts()) accounts.tokens[account];
    // Accounts that only the saved game knows are added too, and the last of them becomes
    // ownAccount.
    for (const std::string& account : world.Accounts())
        if (accounts.tokens.try_emplace(account).second) accounts.ownAccount = account;
    Update();
}

SavedGame Server::Load(const Options& options) {
    SavedGame saved = mFile.Load();
    // A new game in lock step starts at the fixed date, and a saved one goes on from its own date
    // if that is later. Only a new game outside lock step gets a random seed, so that runs in lock
    // step can be repeated.
    if (options.lockStep) DeviceDate::Instance().Fix(std::max(saved.date, kFirstFixedDate));
    else if (saved.date == 0) saved.records[Dice::kName] = Encode(Dice{std::random_device()()});
    return saved;
}

Server::~Server() {
    loginPort.Shut();
    lobbyPort.Shut();
    chatPort.Shut();
    mLoop.Do([this] {
        for (const auto& connection : Connections()) connection->Read();
    });
    // An exception must not leave the destructor, or the program would end.
    RunAndLogErrors([this] {
        const std::lock_guard guard(accounts.lock);
        TakeArrived();
        Save();  // needed even without changes, because the file contains the current date
    });
    for (const auto& connection : Connections()) connection->Close();
    // The loop has to stop before the members are destroyed, because the callback in Accept uses
    // mLock and mArrived.
    mLoop.Stop();
}

void Server::Accept(int socket, int peerPort) {
    const auto connection =
        std::make_shared<Connection>(mLoop, socket, peerPort, mTrouble, [this](Connection& from, Packet packet) {
            const std::lock_guard guard(mLock);
            // The shared pointer keeps the connection alive until its packet is handled, even if
            // Connections() has dropped it from the list by then.
            mArrived.push_back({from.shared_from_this(), std::move(packet)});
            Post(mWake);
        });
    connection->Watch();
    const std::lock_guard guard(mLock);
    mConnections.push_back(connection);
}

std::vector<std::shared_ptr<Connection>> Server::Connections() {
    const std::lock_guard guard(mLock);
    std::erase_if(mConnections, [](const auto& connection) { return !connection->IsOpen(); });
    return mConnections;
}

bool Server::HasWork() {
    // Answers that are only delayed do not count, nor does anything while the disk fails; lock
    // step would otherwise wait for them in vain.
    const bool waitsForDisk = !mLeaving.empty() && mLeaving.front().due <= FrameSeconds() && !mFile.IsFailing();
    const std::lock_guard guard(mLock);
    return waitsForDisk || !mArrived.empty();
}

void Server::Update() {
    // Comes first, so that the next update is arranged even if a handler throws.
    UpdateWithNextFrame();
    const std::lock_guard guard(accounts.lock);
    accounts.now = Now();
    accounts.secondsUntilDeletion = SystemConfig::DeleteAccountCountDownSecond;
    HandleDue();
    TakeArrived();
    receipts.GrantChecked();
    if (std::exchange(mLastSecond, NowInSeconds()) != NowInSeconds()) world.RunTimeHooks();
    SaveAndSend();
}

// Calls Update once in the next frame, however often this function is called before.
void Server::UpdateWithNextFrame() {
    if (!mNextFrame.expired()) return;
    // Only the arranged call keeps the mark alive, so mNextFrame expires when that call is gone,
    // whether it ran or was discarded.
    const auto mark = std::make_shared<bool>();
    mNextFrame = mark;
    Clock::Instance().frames.After(1, Guard(this, [this, mark] {
                                       // The lambda still holds the mark while Update runs.
                                       // Without the reset, Update would take this call for a
                                       // pending one and arrange no other.
                                       mNextFrame.reset();
                                       Update();
                                   }));
}

void Server::Do(const std::function<void()>& call) {
    const std::lock_guard guard(accounts.lock);
    world.Do(call);
    accounts.now = Now();
    SaveAndSend();
}

void Server::TakeArrived() {
    std::vector<Arrival> arrived;
    {
        // The lock is held only for the swap, so the sockets' thread can add arrivals while
        // handlers run.
        const std::lock_guard guard(mLock);
        arrived.swap(mArrived);
    }
    for (Arrival& arrival : arrived) Take(std::move(arrival));
}

void Server::Take(Arrival arrival) {
    const Packet& packet = arrival.packet;
    // Counted before any return, because lock step compares this number with what the client sent,
    // including packets that are skipped.
    arrival.connection->received += Connection::kHeaderSize + packet.body.size();
    const Handlers::Handler* handler = handlers.Find(packet.id);
    Player* player = nullptr;
    if (!handler || handler->forPlayer) {
        player = arrival.connection->player;
        // The client sends analytics before the login too.
        if (!player && packet.id == protocol::ThinkingDataClientTrackNtf) return;
        if (!player) return LogError("The sandbox got {} before a login.", protocol::MessageName(packet.id));
        if (player->connection != arrival.connection) return;     // the player now uses another connection
        if (packet.serial <= player->lastReceivedSerial) return;  // repeated by the client after a reconnection
        // A request that a mishap drops below counts as received too, so a repetition with the
        // same serial is skipped.
        player->lastReceivedSerial = packet.serial;
    }
    Mishap mishap;
    if (auto& next = mishaps[packet.id]; !next.empty()) {
        mishap = next.front();
        next.pop_front();
    }
    if (mishap.isDropped) return;
    // Requests without a delay take this way too, so that they cannot overtake an earlier one of
    // the same player.
    mDelayed.push_back({std::move(arrival), player, mishap.refusal, FrameSeconds() + mishap.delay});
    HandleDue();
}

void Server::HandleDue() {
    std::set<const Player*> waiting;
    // The list is emptied first and refilled with what must wait, because handling a login changes
    // mDelayed through HandleWhatIsLeft.
    for (Request& request : std::exchange(mDelayed, {})) {
        // If a player's first request is due in 2 seconds and the second at once, the second waits
        // for the first. Requests without a player hold up nobody.
        if (request.due <= FrameSeconds() && !waiting.contains(request.player)) {
            Handle(request);
        } else {
            if (request.player) waiting.insert(request.player);
            mDelayed.push_back(std::move(request));
        }
    }
}

// Handles the delayed requests of disconnected players immediately, even if they are not due yet.
void Server::HandleWhatIsLeft() {
    for (Request& request : std::exchange(mDelayed, {})) {
        if (request.player && !request.player->connection->IsOpen()) Handle(request);
        else mDelayed.push_back(std::move(request));
    }
}

void Server::Handle(const Request& request) {
    const auto& [connection, packet] = request.arrival;
    // Requests left from a lost connection are handled before the login, so that it finds their
    // effects in the player's state.
    if (packet.id == kMessageId<protocol::PlayerLoginReqMsg>) HandleWhatIsLeft();
    Guest guest{world, accounts, lobbyPort.Number(), connection, packet.serial};
    if (request.player) world.Handle(*request.player, packet, request.refusal);
    else world.Handle(guest, packet, request.refusal);
    SaveAndSend();
}

void Server::Save() {
    SavedGame saved{.date = Now()};
    world.SaveTo(saved);
    mFile.Write(std::move(saved));
}

void Server::SaveAndSend() {
    dataHost.Update();  // publish new data before a notification announces its version
    // Saving comes before the packets are queued, so that Given() includes this save: if it rises
    // from 4 to 5, they wait until Written() is 5. With saving turned off, both stay 0 and nothing
    // waits.
    if (std::exchange(world.hasChanged, false)) Save();
    const double due = FrameSeconds() + std::chrono::duration<double>(mTrouble.delay).count();
    for (auto& [player, connection, packet] : std::exchange(world.outbox, {})) {
        if (player) Number(*player, packet);
        // A player's packet goes to the connection in use now, which may not be the one the
        // request came from.
        mLeaving.push_back({player ? player->connection : connection, std::move(packet), mFile.Given(), due});
    }
    Flush();
}

void Server::Flush() {
    for (; !mLeaving.empty(); mLeaving.pop_front()) {
        const Leaving& next = mLeaving.front();
        // Stops at the first packet that has to wait, so the order is kept across all players.
        if (next.save > mFile.Written() || next.due > FrameSeconds()) return;
        next.connection->Send(next.packet);
    }
}

void Server::CutAllLines() {
    // Connections still waiting at the ports are accepted first, so that they are closed as well.
    loginPort.AcceptWaiting();
    lobbyPort.AcceptWaiting();
    chatPort.AcceptWaiting();
    for (const auto& connection : Connections()) connection->Close();
}

}  // namespace sandbox
