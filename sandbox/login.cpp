// The lobby server's door: a player logs in, or comes back after his connection broke.
#include "sandbox/requests.h"
#include "sandbox/sandbox.h"

namespace sandbox {

namespace {

// The old connection is closed before it is replaced. The new one must already be owned by a
// shared_ptr, or shared_from_this throws.
void TakeOver(Connection& connection, Player& player) {
    if (player.connection) player.connection->Close();
    player.connection = connection.shared_from_this();
    connection.player = &player;
}

void LogIn(Sandbox& sandbox, Connection& connection, const protocol::PlayerLoginReqMsg& request) {
    Player* player = sandbox.FindPlayer(request.acct());
    if (!player) {
        protocol::PlayerLoginAckMsg answer;
        answer.set_code(protocol::RcNoChar);
        return connection.Send(answer);
    }
    TakeOver(connection, *player);
    // Starts a new count of packets. Clearing `sent` keeps ComeBack from repeating packets from
    // before this login.
    player->lastReceivedSerial = connection.serial;
    player->lastSentSerial = 0;
    player->sent.clear();
    // The saved data is itself the answer, so the time has to be set before it is sent.
    player->data.set_timestamp(Now());
    player->Send(player->data);
}

void ComeBack(Sandbox& sandbox, Connection& connection, const protocol::PlayerReconnectLoginReqMsg& request) {
    Player* player = sandbox.FindPlayer(request.acct());
    protocol::PlayerReconnectLoginAckMsg answer;
    if (!player || player->data.base_info().player_id() != request.player_id()) {
        answer.set_code(protocol::RcErr);
        return connection.Send(answer);
    }
    TakeOver(connection, *player);
    answer.set_server_recv_last_msg_serial(player->lastReceivedSerial);
    connection.Send(answer);
    // Repeats what the client missed, after the answer. If it last received 7 and packets 5 to 9
    // are kept, it gets 8 and 9.
    for (const Packet& packet : player->sent)
        if (packet.serial > request.last_recv_msg_serial()) connection.Send(packet);
}

}  // namespace

// The functions keep a reference to the sandbox, which must therefore outlive them.
void AddLogin(Requests& requests, Sandbox& sandbox) {
    requests.Add<protocol::PlayerLoginReqMsg>([&](Connection& connection, const protocol::PlayerLoginReqMsg& request) {
        LogIn(sandbox, connection, request);
    });
    requests.Add<protocol::PlayerReconnectLoginReqMsg>(
        [&](Connection& connection, const protocol::PlayerReconnectLoginReqMsg& request) {
            ComeBack(sandbox, connection, request);
        });
}

}  // namespace sandbox
