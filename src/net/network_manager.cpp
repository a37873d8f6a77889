#include "net/network_manager.h"

#include "base/clock.h"
#include "base/log.h"
#include "net/socket_errors.h"
#include "protocol/player/login.pb.h"

void NetworkManager::Start() {
    SystemEventManager::Instance().RegisterEvent(EventType::DISCONNECTED, this, &NetworkManager::OnDisconnectedEvent);
}

void NetworkManager::Update() {
    for (const ServerType type : {ServerType::LOGIN, ServerType::LOBBY, ServerType::CHAT})
        if (SocketSession* session = Session(type)) session->Update();
}

void NetworkManager::OnApplicationQuit() { DisconnectAll(true, true); }

void NetworkManager::Connect(ServerType type, const std::string& host, int port, Callback<void(bool)> callback) {
    if (Session(type)) {
        LogWarning("Session is connected but you are trying to connect it again.");
        ReconnectSession(type, std::move(callback));
        return;
    }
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

void NetworkManager::DisconnectAll(bool isManually, bool fullyDispose) {
    for (auto& session : mSocketSessions) {
        if (session) session->Disconnect(fullyDispose);
        DestroyLater(std::move(session));
    }
    SystemEventManager::Instance().RaiseBuildinEvent(
        {.Type = EventType::DISCONNECTED, .IsManuallyDisconnect = isManually});
}

uint32_t NetworkManager::GetLastReceivedMessageSerial(ServerType type) const {
    const SocketSession* session = Session(type);
    return session ? session->LastReceivedPacketSerial() : 0;
}

void NetworkManager::OnReconnectFailed(bool isAccountReconnectError, int errorCode) {
    LogError("The reconnection failed, error = {}", errorCode);
    if (isAccountReconnectError) DisconnectAll(true, true);
    else SystemEventManager::Instance().RaiseBuildinEvent({.Type = EventType::TRY_RECONNECT, .ErrorCode = kSocketAborted});
}

void NetworkManager::OnSocketErrorOccured(SocketSession& session, int socketError) {
    if (session.IsKickedByServer()) {
        DisconnectAll(true, true);  // the player has been told already
    } else if (session.CanReconnect()) {
        LogError("Socket error occured on the lobby server! Error code: {}", SocketErrorName(socketError));
        session.Disconnect(false);
        SystemEventManager::Instance().RaiseBuildinEvent({.Type = EventType::TRY_RECONNECT, .ErrorCode = socketError});
    } else if (&session == ChatServer()) {
        SystemEventManager::Instance().RaiseBuildinEvent({.Type = EventType::CHAT_DISCONNECTED});
    } else {
        DisconnectAll(false, true);
    }
}

void NetworkManager::OnServerKickPlayer(const protocol::KickNtfMsg& message) {
    LogError("Player was kicked by server, reason = {}", protocol::KickReason_Name(message.reason()));
}

void NetworkManager::OnHeartBeatWarning(int milliseconds) { LogWarning("The server lags by {} ms.", milliseconds); }

void NetworkManager::OnDisconnectedEvent(const SystemEvent& event) {
    if (!event.IsManuallyDisconnect) LogError("The connection is lost.");
}
