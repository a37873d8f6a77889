// Login to the lobby server, and reconnections to it.
#pragma once

#include "services/lobby_session_service.h"

namespace protocol {
class PlayerBaseInfo;
class PlayerReconnectLoginAckMsg;
}  // namespace protocol

class LobbyLoginService : public LobbySessionService {
public:
    void SendLoginLobbyRequest(const std::string& account, const std::string& magicNum);

    Event<const protocol::PlayerLoginAckMsg&> onLoggedIn;    // managers and services take their data from this message
    Event<const protocol::PlayerBaseInfo&> onLoginLobbyRsp;  // raised when all services have the player's data
    // Raised at the end of the login, also if the server has refused it.
    Event<const protocol::PlayerLoginAckMsg&> onPlayerLoginRsp;

protected:
    void RegisterResponseMessages() override;

private:
    void OnPlayerLoginAckMsg(const protocol::PlayerLoginAckMsg& answer);
    void StartGame(const protocol::PlayerLoginAckMsg& answer);

    void OnTryReconnectLobbyReq();
    void SendReconnectRequest(uint32_t lastReceivedSerial);
    void OnPlayerReconnectLoginAckMsg(const protocol::PlayerReconnectLoginAckMsg& answer);
};
