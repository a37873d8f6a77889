// The connections to the game servers, one for each kind. Failures only raise events; ui/account/connection_boxes.h
// informs the player.
#pragma once

#include <array>
#include <memory>
#include <string>

#include "base/names.h"
#include "framework/manager_base.h"
#include "net/socket_session.h"
#include "net/system_event_manager.h"

namespace protocol {
class KickNtfMsg;
}

ENUM(ServerType, LOGIN, LOBBY, CHAT)

class NetworkManager : public ManagerBase<NetworkManager> {
public:
    void Update() override;
    void OnApplicationQuit();

    // Null if there is no session. A session may exist without being connected.
    SocketSession* LoginServer() const { return Session(ServerType::LOGIN); }
    SocketSession* LobbyServer() const { return Session(ServerType::LOBBY); }
    SocketSession* ChatServer() const { return Session(ServerType::CHAT); }

    // If there is already a session with this address, reconnects it.
    void Connect(ServerType type, const std::string& host, int port, Callback<void(bool)> callback);
    // Reconnects a session to its previous address. In-game packets wait until the server has accepted the player
    // again.
    void ReconnectSession(ServerType type, Callback<void(bool)> callback);
    void DisconnectSession(ServerType type);
    // Informs the player, with the error number, unless isManually is set.
    void DisconnectAll(bool isManually, bool fullyDispose, int errorCode = 0);

    uint32_t GetLastReceivedMessageSerial(ServerType type) const;

    // Returns to the login screen.
    void StartLogout(bool isManually);

    // isAccountReconnectError: the server has refused the player; otherwise it couldn't be reached.
    void OnReconnectFailed(bool isAccountReconnectError, int errorCode);
    // Waits if the last TRY_RECONNECT event was less than a second ago.
    void RaiseTryReconnectSystemEvent(int errorCode);

    Event<bool, int> onReconnectFailed;  // whether the server has refused the player; error number
    Event<const protocol::KickNtfMsg&> onKicked;
    Event<int> onLag;                     // lag of the lobby server in milliseconds
    Event<uint16_t> onUnreadableMessage;  // message id
    Event<> onLogout;                     // raised when all connections are closed

private:
    // Delays repeated reconnections, in case a server accepts them and then hangs up.
    struct Pace {
        double notBefore = 0;  // earliest time of the next reconnection, in real seconds
        int64_t call = 0;      // timer of the delayed reconnection
    };

    SocketSession* Session(ServerType type) const { return mSocketSessions[static_cast<size_t>(type)].get(); }
    void AskForReconnection(ServerType type, const SystemEvent& event);
    void ForgetReconnection(ServerType type);
    void Bind(ServerType type, SocketSession& session);

    void OnSocketErrorOccured(SocketSession& session, int socketError);
    void OnServerKickPlayer(const protocol::KickNtfMsg& message);
    void OnHeartBeatWarning(int milliseconds);

    std::array<std::unique_ptr<SocketSession>, 3> mSocketSessions;
    std::array<Pace, 3> mPaces;
};
