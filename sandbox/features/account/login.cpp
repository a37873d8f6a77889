// The doors of the login server and of the lobby server. A player logs in at one after the other, gets a role with his
// first login, and comes back to the lobby after his connection broke.
#include "base/guid.h"
#include "sandbox/requests.h"
#include "sandbox/sandbox.h"

namespace sandbox {

namespace {

void EnterLoginServer(Sandbox& sandbox, Connection& connection, const protocol::ChannelLoginReqMsg& request) {
    Player* player = sandbox.FindPlayer(request.acct());
    protocol::ChannelLoginAckMsg answer;
    answer.set_result(sandbox.refusals.login);
    if (!player || player->token != request.token() || player->openId != request.user_id())
        answer.set_result(protocol::RcErr);
    if (answer.result() != protocol::RcOk) return connection.Send(answer);
    player->magic = NewGuid();
    if (!player->data.has_base_info()) answer.set_result(protocol::RcNoChar);
    answer.set_server_time(static_cast<uint32_t>(Now() / 1000));
    answer.set_gate_pubaddr("127.0.0.1:" + std::to_string(sandbox.lobbyDoor.Port()));
    answer.set_magic_num(player->magic);
    answer.set_acct_id(player->accountId);
    connection.Send(answer);
}

void CreatePlayer(Sandbox& sandbox, Connection& connection, const protocol::CreatePlayerReqMsg& request) {
    Player* player = sandbox.FindPlayer(request.acct());
    protocol::CreatePlayerAckMsg answer;
    answer.set_code(sandbox.refusals.newRole);
    if (!player || player->token != request.token() || player->data.has_base_info()) answer.set_code(protocol::RcErr);
    if (answer.code() != protocol::RcOk) return connection.Send(answer);
    auto& info = *player->data.mutable_base_info();
    info.set_player_id(30000 + player->accountId);
    info.set_key(std::to_string(info.player_id()));
    info.mutable_role()->set_name(request.nickname());
    info.mutable_role()->set_lv(1);
    answer.set_player_id(info.player_id());
    connection.Send(answer);
}

void TakeOver(Connection& connection, Player& player) {
    if (player.connection) player.connection->Close();
    player.connection = connection.shared_from_this();
    connection.player = &player;
}

void EnterLobby(Sandbox& sandbox, Connection& connection, const protocol::PlayerLoginReqMsg& request) {
    Player* player = sandbox.FindPlayer(request.acct());
    protocol::PlayerLoginAckMsg refusal;
    refusal.set_code(sandbox.refusals.lobby);
    if (!player || player->magic != request.magic_num()) refusal.set_code(protocol::RcErr);
    if (refusal.code() != protocol::RcOk) return connection.Send(refusal);
    TakeOver(connection, *player);
    player->lastReceivedSerial = connection.serial;
    player->lastSentSerial = 0;
    player->sent.clear();
    player->data.set_timestamp(Now());
    player->Send(player->data);
}

void ComeBack(Sandbox& sandbox, Connection& connection, const protocol::PlayerReconnectLoginReqMsg& request) {
    Player* player = sandbox.FindPlayer(request.acct());
    protocol::PlayerReconnectLoginAckMsg answer;
    if (!player || player->magic != request.magic_num() ||
        player->data.base_info().player_id() != request.player_id()) {
        answer.set_code(protocol::RcErr);
        return connection.Send(answer);
    }
    TakeOver(connection, *player);
    answer.set_server_recv_last_msg_serial(player->lastReceivedSerial);
    connection.Send(answer);
    for (const Packet& packet : player->sent)
        if (packet.serial > request.last_recv_msg_serial()) connection.Send(packet);
}

}  // namespace

void AddLogin(Requests& requests, Sandbox& sandbox) {
    const auto add = [&]<class Request>(void (*answer)(Sandbox&, Connection&, const Request&)) {
        requests.Add<Request>([&sandbox, answer](Connection& connection, const Request& request) {
            answer(sandbox, connection, request);
        });
    };
    add(EnterLoginServer);
    add(CreatePlayer);
    add(EnterLobby);
    add(ComeBack);
}

}  // namespace sandbox
