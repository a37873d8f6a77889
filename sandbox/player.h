// A stored player: his account, what he owns, and where the conversation with his client stands.
#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>

#include "protocol/player/login.pb.h"
#include "sandbox/connection.h"

namespace sandbox {

struct Player {
    std::string account;
    uint32_t accountId = 0;
    std::string openId;  // by which the account server knows him
    std::string token;   // for the login server
    std::string magic;   // for the lobby server

    protocol::PlayerLoginAckMsg data;  // as the client gets it at the login; without a name he has no role yet
    std::map<std::string, std::string> customData;  // what the client itself keeps here

    // Goes out now, or after the client's reconnection.
    template <class Message>
    void Send(const Message& message) {
        sent.push_back({++lastSentSerial, kMessageId<Message>, message.SerializeAsString()});
        if (connection) connection->Send(sent.back());
    }

    std::shared_ptr<Connection> connection;
    uint32_t lastReceivedSerial = 0;  // of his requests
    uint32_t lastSentSerial = 0;
    std::deque<Packet> sent;
};

}  // namespace sandbox
