// A player's state on the servers: the saved data, and the connection to the client, which simulated players lack.
#pragma once

#include <deque>
#include <memory>
#include <string>

#include "protocol/player/login.pb.h"
#include "sandbox/packet.h"
#include "sandbox/records.h"

namespace sandbox {

class Connection;
class World;

struct Player {
    Player(World& world, std::string account, uint32_t accountId)
        : world(world), account(std::move(account)), accountId(accountId) {}
    Player(const Player&) = delete;

    World& world;
    const std::string account;
    const uint32_t accountId;

    // --- Saved data. Features store in `data` what the client gets at the login, and everything else in their records.
    protocol::PlayerLoginAckMsg data;
    protocol::PlayerAssets& Assets() { return *data.mutable_player_assets(); }
    protocol::RoleInfo& Role() { return *data.mutable_base_info()->mutable_role(); }
    uint64_t Id() const { return data.base_info().player_id(); }
    int Level() const { return static_cast<int>(data.base_info().role().lv()); }

    template <class Type>
    Type& Record() {
        return records.Get<Type>();
    }

    // --- Notifications, sent when the handler has succeeded and the state is on disk, or after a reconnection
    template <class Message>
    void Send(const Message& notice) {
        Queue(ToPacket(notice), false);
    }
    template <class Message>
    void SendAfterAnswer(const Message& notice) {
        Queue(ToPacket(notice), true);
    }

    // --- Data of the login; not saved
    std::string magic;                       // key from the login server, which the lobby server checks
    std::shared_ptr<Connection> connection;  // last connection, open or not; null before the first login of this run
    uint32_t lastReceivedSerial = 0;
    uint32_t lastSentSerial = 0;
    std::deque<Packet> sent;  // the latest packets, which are sent again after a reconnection

    // --- For the world
    void Queue(Packet packet, bool isAfterAnswer);
    Records records;
    std::string keptData;  // the encoded data at the last commit
};

}  // namespace sandbox
