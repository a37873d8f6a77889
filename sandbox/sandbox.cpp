#include "sandbox/sandbox.h"

#include "base/log.h"

namespace sandbox {

Sandbox::Sandbox() {
    Do([this] {
        AddRequests(mRequests, *this);
        AddStoredPlayers();
    });
}

Sandbox::~Sandbox() {
    accounts.Stop();
    Do([this] {
        loginDoor.Shut();
        lobbyDoor.Shut();
        CutAllLines();
    });
    mLoop.Stop();
}

Player* Sandbox::FindPlayer(const std::string& account) {
    for (Player& player : players)
        if (player.account == account) return &player;
    return nullptr;
}

Player* Sandbox::FindPlayerByOpenId(const std::string& openId) {
    for (Player& player : players)
        if (player.openId == openId) return &player;
    return nullptr;
}

Player& Sandbox::AddPlayer(const std::string& openId) {
    Player& player = players.emplace_back();
    player.account = player.openId = openId;
    player.accountId = static_cast<uint32_t>(1000 + players.size());
    return player;
}

void Sandbox::CutAllLines() {
    for (const auto& entry : mConnections)
        if (const auto connection = entry.lock()) connection->Close();
    mConnections.clear();
}

void Sandbox::Accept(int socket) {
    const auto connection = std::make_shared<Connection>(
        mLoop, socket, trouble,
        [this](Connection& from, const Packet& packet) { RunAndLogErrors([&] { mRequests.Answer(from, packet); }); });
    std::erase_if(mConnections, [](const auto& entry) { return entry.expired(); });
    mConnections.push_back(connection);
    connection->Start();
}

}  // namespace sandbox
