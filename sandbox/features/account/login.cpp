// Logins: first to the login server, then to the lobby server. Also restores lost connections.
#include "base/guid.h"
#include "protocol/player/connection.pb.h"
#include "sandbox/account_server.h"
#include "sandbox/books/deeds.h"
#include "sandbox/connection.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

void CheckToken(const Guest& guest, const std::string& account, const std::string& token) {
    const auto found = guest.accounts.tokens.find(account);
    if (token.empty() || found == guest.accounts.tokens.end() || found->second != token)
        Refuse(protocol::RcErr, "the token is not the account's");
}

Player& PlayerWithMagic(const Guest& guest, const std::string& account, const std::string& magic) {
    Player* player = guest.world.FindPlayer(account);
    if (!player || magic.empty() || player->magic != magic)
        Refuse(protocol::RcErr, "the login server did not send the player");
    return *player;
}

void EnterLoginServer(Guest& guest, const protocol::ChannelLoginReqMsg& request, protocol::ChannelLoginAckMsg& answer) {
    CheckToken(guest, request.acct(), request.token());
    if (request.user_id() != request.acct()) Refuse(protocol::RcErr, "the user is not the account's");
    if (Player* player = guest.world.FindPlayer(request.acct())) answer.set_magic_num(player->magic = NewGuid());
    else answer.set_result(protocol::RcNoChar);
    answer.set_server_time(NowInSeconds());
    answer.set_gate_pubaddr("127.0.0.1:" + std::to_string(guest.lobbyPort));
    answer.set_acct_id(guest.world.AccountIdOf(request.acct()));
    answer.set_email_address(guest.accounts.EmailOf(request.acct()));
    guest.accounts.accountsById[std::to_string(answer.acct_id())] = request.acct();
}

void CreatePlayer(Guest& guest, const protocol::CreatePlayerReqMsg& request, protocol::CreatePlayerAckMsg& answer) {
    CheckToken(guest, request.acct(), request.token());
    if (guest.world.FindPlayer(request.acct())) Refuse(protocol::RcErr, "the account has its player");
    Player& player = guest.world.AddPlayer(request.acct(), request.nickname());
    answer.set_player_id(player.Id());
    Did(player, Registered{});
}

void TakeOver(const Guest& guest, Player& player) {
    if (player.connection && player.connection != guest.connection) player.connection->Close();
    player.connection = guest.connection;
    guest.connection->player = &player;
}

// Tells the old client that the player has logged in on another device.
void TakeLeave(Connection& old) {
    protocol::KickNtfMsg notice;
    notice.set_reason(protocol::KickRelogin);
    old.Send(ToPacket(notice));
    old.Close();
}

void EnterLobby(Guest& guest, const protocol::PlayerLoginReqMsg& request, protocol::PlayerLoginAckMsg& answer) {
    Player& player = PlayerWithMagic(guest, request.acct(), request.magic_num());
    if (const auto old = std::exchange(player.connection, nullptr); old && old != guest.connection) TakeLeave(*old);
    // Before TakeOver() connects the player, updates send no notifications. The login answer contains all data.
    guest.world.handlers.onTime.Run(player);
    Did(player, LoggedIn{});
    TakeOver(guest, player);
    player.lastReceivedSerial = guest.serial;
    player.lastSentSerial = 0;
    player.sent.clear();
    answer = player.data;
    answer.set_timestamp(Now());
    answer.set_tz(ZoneHours());
    guest.world.handlers.onLogin.Run(player, answer);
}

void ComeBack(Guest& guest, const protocol::PlayerReconnectLoginReqMsg& request,
              protocol::PlayerReconnectLoginAckMsg& answer) {
    Player& player = PlayerWithMagic(guest, request.acct(), request.magic_num());
    if (player.Id() != request.player_id()) Refuse(protocol::RcErr, "the player is not the account's");
    TakeOver(guest, player);
    answer.set_server_recv_last_msg_serial(player.lastReceivedSerial);
    for (const Packet& packet : player.sent)
        if (packet.serial > request.last_recv_msg_serial()) guest.world.Send({nullptr, guest.connection, packet}, true);
}

// Updates the time of the last visit at most every five minutes, because each change is saved.
void NoteVisit(Player& player) {
    constexpr uint32_t kPrecision = 300;
    if (!player.connection || !player.connection->IsOpen()) return;
    if (NowInSeconds() / kPrecision != player.data.last_offline_time() / kPrecision)
        player.data.set_last_offline_time(NowInSeconds());
}

GATHERED(Handlers& handlers) {
    handlers.Add(EnterLoginServer);
    handlers.Add(CreatePlayer);
    handlers.Add(EnterLobby);
    handlers.Add(ComeBack);
    handlers.onTime.Add(NoteVisit);
}

}  // namespace
}  // namespace sandbox
