#include "net/network_manager.h"

#include "base/clock.h"
#include "base/log.h"
#include "net/socket_errors.h"
#include "protocol/player/connection.pb.h"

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
    DisconnectSession(type);  // ends the session with the previous address, if any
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
    session.received.onUnreadable.Add(this, [this](uint16_t id) { onUnreadableMessage.Raise(id); });
    if (type != ServerType::LOBBY) return;
    session.OnServerKickPlayerCallback.Add(this, &NetworkManager::OnServerKickPlayer);
    session.OnHeartBeatWarningListener.Add(this, &NetworkManager::OnHeartBeatWarning);
}

void NetworkManager::DisconnectSession(ServerType type) {
    auto& session = mSocketSessions[static_cast<size_t>(type)];
    if (!session) return;
    ForgetReconnection(type);
    session->Disconnect(true);
    DestroyLater(std::move(session));  // not immediately, because the session may be calling this function
}

void NetworkManager::DisconnectAll(bool isManually, bool fullyDispose, int errorCode) {
    for (const ServerType type : {ServerType::LOBBY, ServerType::CHAT}) ForgetReconnection(type);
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
    if (isAccountReconnectError) DisconnectAll(true, true);
    onReconnectFailed.Raise(isAccountReconnectError, errorCode);
}

void NetworkManager::RaiseTryReconnectSystemEvent(int errorCode) {
    AskForReconnection(ServerType::LOBBY, {.Type = EventType::TRY_RECONNECT, .ErrorCode = errorCode});
}

void NetworkManager::AskForReconnection(ServerType type, const SystemEvent& event) {
    constexpr double kPause = 1;
    Timeline& time = Clock::Instance().real;
    Pace& pace = mPaces[static_cast<size_t>(type)];
    const auto ask = [&time, &pace, event] {
        pace.notBefore = time.Now() + kPause;
        SystemEventManager::Instance().RaiseBuildinEvent(event);
    };
    ForgetReconnection(type);
    if (time.Now() >= pace.notBefore) ask();
    else pace.call = time.After(pace.notBefore - time.Now(), Guard(this, ask));
}

void NetworkManager::ForgetReconnection(ServerType type) {
    if (const int64_t call = std::exchange(mPaces[static_cast<size_t>(type)].call, 0))
        Clock::Instance().real.Cancel(call);
}

void NetworkManager::StartLogout(bool isManually) {
    DisconnectAll(isManually, true);
    onLogout.Raise();
}

void NetworkManager::OnSocketErrorOccured(SocketSession& session, int socketError) {
    if (session.IsKickedByServer()) {
        DisconnectAll(true, true);  // doesn't inform the player, because the server already has
    } else if (session.CanReconnect()) {
        LogError("Socket error occured on Server LOBBY ! Error code : {}", SocketErrorName(socketError));
        session.Disconnect(false);
        RaiseTryReconnectSystemEvent(socketError);
    } else if (&session == ChatServer()) {
        AskForReconnection(ServerType::CHAT, {.Type = EventType::CHAT_DISCONNECTED});
    } else if (&session == LoginServer() && LobbyServer()) {
        session.Disconnect(false);  // the login is complete, so this connection is no longer needed
    } else {
        LogWarning("The connection has ended: {}", SocketErrorName(socketError));
        DisconnectAll(false, true, socketError);
    }
}

void NetworkManager::OnServerKickPlayer(const protocol::KickNtfMsg& message) {
    LogError("Player was kicked by server, reason = {}", protocol::KickReason_Name(message.reason()));
    onKicked.Raise(message);
}

void NetworkManager::OnHeartBeatWarning(int milliseconds) {
    LogWarning("The server lags by {} ms.", milliseconds);
    onLag.Raise(milliseconds);
}
