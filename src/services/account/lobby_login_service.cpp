/*
 * Logs the player in to the lobby server and restores a lobby session that was lost. The login
 * answer either starts the game or disconnects all sessions, and onPlayerLoginRsp follows in both
 * cases. A reconnection begins with the TRY_RECONNECT event, connects again and sends the serial
 * of the last received message; once accepted, the session resends its cached messages. The
 * reconnection request takes its credentials from LoginService and the player id from UserService,
 * so both must still hold the data of the earlier login.
 */
#include "services/account/lobby_login_service.h"

#include "base/log.h"
#include "protocol/player/connection.pb.h"
#include "protocol/player/login.pb.h"
#include "services/account/client_info.h"
#include "services/account/login_service.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {
const LoginService& AccountLogin() { return Service<LoginService>(); }
}  // namespace

void LobbyLoginService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&LobbyLoginService::OnPlayerLoginAckMsg);
    RegisterOnMessageReceived(&LobbyLoginService::OnPlayerReconnectLoginAckMsg);
    auto& events = SystemEventManager::Instance();
    // Unregistering first keeps one registration if this method runs again; otherwise one event
    // could start several reconnections.
    events.UnregisterEvent(EventType::TRY_RECONNECT, this, &LobbyLoginService::OnTryReconnectLobbyReq);
    events.RegisterEvent(EventType::TRY_RECONNECT, this, &LobbyLoginService::OnTryReconnectLobbyReq);
}

void LobbyLoginService::SendLoginLobbyRequest(const std::string& account, const std::string& magicNum) {
    protocol::PlayerLoginReqMsg request;
    request.set_acct(account);
    request.set_magic_num(magicNum);
    TrackAnalysisManager::Instance().TrackPlayerLoginStart();
    if (mSession) mSession->Send(request);
}

void LobbyLoginService::OnPlayerLoginAckMsg(const protocol::PlayerLoginAckMsg& answer) {
    TrackAnalysisManager::Instance().TrackPlayerLoginEnd(answer.code());
    // StartGame raises its own events first, so listeners of onPlayerLoginRsp run after those of
    // onLoggedIn and onLoginLobbyRsp.
    if (answer.code() == protocol::RcOk) StartGame(answer);
    else NetworkManager::Instance().DisconnectAll(true, true);
    onPlayerLoginRsp.Raise(answer);
}

void LobbyLoginService::StartGame(const protocol::PlayerLoginAckMsg& answer) {
    // Server time is set and reconnection allowed before the events, so that listeners already
    // find both in place.
    Need(mSession->ServerTime(), "server time").InitTimeOnLogin(answer.timestamp(), answer.tz());
    mSession->SetCanReconnect(true);
    onLoggedIn.Raise(answer);
    onLoginLobbyRsp.Raise(answer.base_info());
}

void LobbyLoginService::OnTryReconnectLobbyReq() {
    auto& network = NetworkManager::Instance();
    // Read before the reconnection starts and captured by value, so the request reports where the
    // old connection stopped.
    const uint32_t lastReceivedSerial = network.GetLastReceivedMessageSerial(ServerType::LOBBY);
    // OnReconnectFailed gets false when no connection was made, and true when the server answered
    // but refused the login.
    network.ReconnectSession(ServerType::LOBBY, Guard(this, [this, &network, lastReceivedSerial](bool success) {
                                 if (success) SendReconnectRequest(lastReceivedSerial);
                                 else if (network.LobbyServer()) network.OnReconnectFailed(false, protocol::RcErr);
                             }));
    TrackAnalysisManager::Instance().TrackPlayerAttemptReconnect();
    TrackAnalysisManager::Instance().TrackWifiWarning(1, 0);
}

void LobbyLoginService::SendReconnectRequest(uint32_t lastReceivedSerial) {
    const std::string& account = AccountLogin().Servers().ServerLoginInfo.Account;
    const auto& user = Service<UserService>().Data().UserInfo;
    protocol::PlayerReconnectLoginReqMsg request;
    request.set_acct(account);
    request.set_magic_num(AccountLogin().LoginAuth().magic_num());
    request.set_player_id(user.player_id());
    request.set_last_recv_msg_serial(lastReceivedSerial);
    InitializeClientInfo(*request.mutable_client_info(), account);
    mSession->Send(request, false);  // false: sends it before the reconnection is complete
}

void LobbyLoginService::OnPlayerReconnectLoginAckMsg(const protocol::PlayerReconnectLoginAckMsg& answer) {
    if (answer.code() != protocol::RcOk) {
        LogError("Reconnect failed, error = {}", protocol::RetCode_Name(answer.code()));
        return NetworkManager::Instance().OnReconnectFailed(true, answer.code());
    }
    LogInfo("Reconnect success!");
    mSession->OnReconnected();
    // Mirrors last_recv_msg_serial in the request: each side tells the other which message it
    // received last.
    mSession->ResendCachedMessage(answer.server_recv_last_msg_serial());
}

SERVICE(LobbyLoginService, 50)
