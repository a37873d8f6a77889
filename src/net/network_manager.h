// The connections to the game servers, one for each kind, and what happens when one of them fails. It only
// tells: ui/account/connection_boxes.h shows the player, and the running game leaves the scene.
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

    // Null while there is none. A session may be there without being connected.
    SocketSession* LoginServer() const { return Session(ServerType::LOGIN); }
    SocketSession* LobbyServer() const { return Session(ServerType::LOBBY); }
    SocketSession* ChatServer() const { return Session(ServerType::CHAT); }

    // For a server type that has a session to this address already this is a reconnection.
    void Connect(ServerType type, const std::string& host, int port, Callback<void(bool)> callback);
    // To the address that the session had; its in-game packets wait until the server has accepted the player again.
    void ReconnectSession(ServerType type, Callback<void(bool)> callback);
    void DisconnectSession(ServerType type);
    // The player is told, with the number of the error, unless it was asked for.
    void DisconnectAll(bool isManually, bool fullyDispose, int errorCode = 0);

    uint32_t GetLastReceivedMessageSerial(ServerType type) const;

    // Back to the login screen.
    void StartLogout(bool isManually);

    // The server has refused the player, or could not be reached: then he may try again.
    void OnReconnectFailed(bool isAccountReconnectError, int errorCode);
    // At once, unless the last reconnection is less than a second ago.
    void RaiseTryReconnectSystemEvent(int errorCode);

    // Beside these there are the system events.
    Event<bool, int> onReconnectFailed;  // whether it was refused, and the code
    Event<const protocol::KickNtfMsg&> onKicked;
    Event<int> onLag;                     // of the lobby server, in milliseconds
    Event<uint16_t> onUnreadableMessage;  // its id
    Event<> onLogout;                     // the connections have ended

private:
    // Keeps a server that accepts and hangs up from being called all the time.
    struct Pace {
        double notBefore = 0;  // real seconds
        int64_t call = 0;      // that waits for it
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
