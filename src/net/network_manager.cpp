#include "net/network_manager.h"

#include "base/clock.h"
#include "base/log.h"
#include "config/localization_manager.h"
#include "engine/application.h"
#include "net/socket_errors.h"
#include "protocol/player/connection.pb.h"
#include "scenes/scene_load_manager.h"
#include "startup/hotfix_game_start.h"
#include "ui/common/common_message_box.h"
#include "ui/common/notices/wifi_warning_effect.h"

namespace {

const char* KickText(protocol::KickReason reason) {
    switch (reason) {
        case protocol::KickRelogin:
        case protocol::KickReconnectlogin: return "LOC_KICKED_FOR_RELOGIN";
        case protocol::KickManagement: return "LOC_KICKED_BY_MGR";
        default: return "LOC_KICKED_FOR_OP_ERROR";
    }
}

}  // namespace

void NetworkManager::Start() {
    SystemEventManager::Instance().RegisterEvent(EventType::DISCONNECTED, this, &NetworkManager::OnDisconnectedEvent);
}

void NetworkManager::Update() {
    for (const ServerType type : {ServerType::LOGIN, ServerType::LOBBY, ServerType::CHAT})
        if (SocketSession* session = Session(type)) session->Update();
}

void NetworkManager::OnApplicationQuit() { DisconnectAll(true, true); }

void NetworkManager::Connect(ServerType type, const std::string& host, int port, Callback<void(bool)> callback) {
    if (const SocketSession* session = Session(type); session && session->IsTo(host, port)) {
        LogWarning("Session is connected but you are trying to connect it again.");
        ReconnectSession(type, std::move(callback));
        return;
    }
    DisconnectSession(type);  // one to another address
    auto& session = mSocketSessions[static_cast<size_t>(type)] = std::make_unique<SocketSession>(host, port);
    session->SetEnableServerTimeSync(type != ServerType::LOGIN);
    session->Connect(std::move(callback), false);
    Bind(type, *session);
}

void NetworkManager::ReconnectSession(ServerType type, Callback<void(bool)> callback) {
    SocketSession* session = Session(type);
    if (!session) {
        LogError("Session is not connected but you are trying to reconnect it. [{}]", EnumName(type));
    } else if (session->IsConnecting()) {
        LogError("Session is connecting. [{}]", EnumName(type));
    } else {
        session->Disconnect(false);
        session->Connect(std::move(callback), true);
        Bind(type, *session);
    }
}

void NetworkManager::Bind(ServerType type, SocketSession& session) {
    session.OnSocketErrorCallback.Add(this, &NetworkManager::OnSocketErrorOccured);
    if (type != ServerType::LOBBY) return;
    session.OnServerKickPlayerCallback.Add(this, &NetworkManager::OnServerKickPlayer);
    session.OnHeartBeatWarningListener.Add(this, &NetworkManager::OnHeartBeatWarning);
}

void NetworkManager::DisconnectSession(ServerType type) {
    auto& session = mSocketSessions[static_cast<size_t>(type)];
    if (!session) return;
    session->Disconnect(true);
    DestroyLater(std::move(session));  // one of its messages may have led here
}

void NetworkManager::DisconnectAll(bool isManually, bool fullyDispose, int errorCode) {
    for (auto& session : mSocketSessions) {
        if (session) session->Disconnect(fullyDispose);
        DestroyLater(std::move(session));
    }
    SystemEventManager::Instance().RaiseBuildinEvent(
        {.Type = EventType::DISCONNECTED, .ErrorCode = errorCode, .IsManuallyDisconnect = isManually});
}

uint32_t NetworkManager::GetLastReceivedMessageSerial(ServerType type) const {
    const SocketSession* session = Session(type);
    return session ? session->LastReceivedPacketSerial() : 0;
}

void NetworkManager::OnReconnectFailed(bool isAccountReconnectError, int errorCode) {
    if (isAccountReconnectError) {
        DisconnectAll(true, true);
        CommonMessageBoxData::ShowErrorMessageBox("PlayerReconnectLoginAckMsg", errorCode, "LOC_RECONNECT_ERROR",
                                                  "AccountReconnectError:true", "LOC_ERROR",
                                                  CommonMessageBoxType::Confirm, QuitApplication, {}, "LOC_QUIT");
    } else {
        CommonMessageBoxData::ShowErrorMessageBox(
            "Socket", errorCode, "LOC_RECONNECT_FAILED", "SocketReconnectError:false", "LOC_ERROR",
            CommonMessageBoxType::ConfirmOkAndCancel, [] { Reconnect(kSocketAborted); }, QuitApplication, "LOC_RETRY",
            "LOC_QUIT");
    }
}

void NetworkManager::Reconnect(int errorCode) {
    SystemEventManager::Instance().RaiseBuildinEvent({.Type = EventType::TRY_RECONNECT, .ErrorCode = errorCode});
}

void NetworkManager::StartLogout(bool isManually) {
    DisconnectAll(isManually, true);
    HotfixGameStart::Instance().ClearOnLogout();
    SceneLoadManager::Instance().LoadScene("Login");
}

void NetworkManager::OnSocketErrorOccured(SocketSession& session, int socketError) {
    if (session.IsKickedByServer()) {
        DisconnectAll(true, true);  // the player has been told already
    } else if (session.CanReconnect()) {
        LogError("Socket error occured on Server LOBBY ! Error code : {}", SocketErrorName(socketError));
        session.Disconnect(false);
        Reconnect(socketError);
    } else if (&session == ChatServer()) {
        SystemEventManager::Instance().RaiseBuildinEvent({.Type = EventType::CHAT_DISCONNECTED});
    } else {
        DisconnectAll(false, true, socketError);
    }
}

void NetworkManager::OnServerKickPlayer(const protocol::KickNtfMsg& message) {
    const std::string reason = protocol::KickReason_Name(message.reason());
    LogError("Player was kicked by server, reason = {}", reason);
    CommonMessageBoxData::ShowErrorMessageBox("KickNtfMsg", message.reason(), KickText(message.reason()), reason,
                                              "LOC_ERROR", CommonMessageBoxType::Confirm, QuitApplication, {},
                                              "LOC_QUIT");
}

void NetworkManager::OnHeartBeatWarning(int milliseconds) {
    LogWarning("The server lags by {} ms.", milliseconds);
    UIWifiWarningEffect::ShowWifiWarning();
}

void NetworkManager::OnDisconnectedEvent(const SystemEvent& event) {
    if (event.IsManuallyDisconnect) return;
    auto& texts = LocalizationManager::Instance();
    CommonMessageBoxData box;
    box.Message = fmt::format("{}\nError code : {} \n{}", texts.GetLocalizedStringInCommon("LOC_NETWORK_DISCONNECT"),
                              event.ErrorCode, event.ErrorMsg);
    box.SetConfirmButtonLocText("LOC_QUIT");
    box.onConfirm = QuitApplication;
    box.Show();
}
