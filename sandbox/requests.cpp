/*
 * Looks up the function for a packet's id, and tells new requests from repeated ones by their
 * serial.
 */
#include "sandbox/requests.h"

#include "base/log.h"

namespace sandbox {

void Requests::Answer(Connection& connection, const Packet& packet) const {
    const auto found = mAnswers.find(packet.id);
    if (found != mAnswers.end()) return found->second(connection, packet);
    // A request without an answer still counts as received.
    if (connection.player) IsNew(connection, packet);
    const auto message = protocol::CreateMessage(packet.id);
    LogWarning("The sandbox has no answer to {}.", message ? message->GetTypeName() : std::to_string(packet.id));
}

bool Requests::IsNew(Connection& connection, const Packet& packet) {
    if (!connection.player) throw std::runtime_error("a request before the login");
    // Serials have to grow: after 7, another 7 is a repetition and 8 is new.
    if (packet.serial <= connection.player->lastReceivedSerial) return false;
    connection.player->lastReceivedSerial = packet.serial;
    return true;
}

}  // namespace sandbox
