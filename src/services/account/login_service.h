// From the login screen to an open connection to the lobby server: the list of servers, the sign-in, the login server.
// What it learns stays for the reconnections.
#pragma once

#include <memory>
#include <nlohmann/json_fwd.hpp>

#include "services/account/login_records.h"
#include "services/session_service.h"

namespace protocol {
class ChannelLoginAckMsg;
class CreatePlayerAckMsg;
}  // namespace protocol

struct WebApiAnswer;

class LoginService : public SessionService {
public:
    LoginService();
    ~LoginService() override;
    void Init() override;

    // The steps, in their order. The screens take the next one when the event of the last has come.
    void SendServersRequest();
    Event<const ServerListResponse&> onServerListRsp;

    void SendServerLoginRequest(const ServerLoginRequest& request);
    void LoginChannelAccount(protocol::ChannelType channel, const ServerLoginRequest& request);
    Event<Callback<void(bool)>> onOtherLocalUser;  // the device has one: who hears it tells whether to replace him
    Event<> onLoginServerConnected;
    Event<const ServerLoginResponse&> onServerLoginRsp;

    void SendAuthLoginRequest();  // to a login server that has hung up, over a new connection
    Event<const protocol::ChannelLoginAckMsg&> onLoginAuthRsp;

    void SendCreateRole(const std::string& name);  // for an account without a player, then authenticate again
    Event<const protocol::CreatePlayerAckMsg&> onCreatePlayerRsp;

    void SendConnectLobbyReq();
    Event<> onLobbyConnected;      // the lobby login takes over
    Event<> onConnectLobbyFailed;  // or the login server, when it was asked once more

    using OnBound = Callback<void(PlatformCode, int httpStatusCode, LoginServerCode code)>;
    void BindAccount(protocol::ChannelType channel, OnBound onBound) { ChangeBinding(channel, true, onBound); }
    void UnbindAccount(protocol::ChannelType channel, OnBound onBound) { ChangeBinding(channel, false, onBound); }
    Event<protocol::ChannelType> OnBindAccountListener;
    Event<> OnBindEmailListener;

    // Asks for the account to be deleted after some days, or takes that back. ServerLoginInfo follows.
    Task<WebApiAnswer> ChangeDeletion(bool deletes);

    const ServersData& Servers() const { return mServersData; }
    const protocol::ChannelLoginAckMsg& LoginAuth() const { return *mLoginAuth; }
    bool AllowAutoLogin = true;  // the login window enters the game by itself, once

protected:
    void RegisterResponseMessages() override;

private:
    Task<> FetchServers();
    Task<> SignIn(ServerLoginRequest request);
    Task<ServerLoginResponse> SignInStepByStep(ServerLoginRequest request);
    Task<WebApiAnswer> CheckLogin(ServerLoginRequest request);
    LoginInfo TakeOver(const nlohmann::json& checkedLogin);
    void OnLoginServerReconnected(bool success);
    Task<> ChangeBinding(protocol::ChannelType channel, bool bind, OnBound onBound);
    void OnBindingChanged(protocol::ChannelType channel, bool bind, const WebApiAnswer& answer);

    void OnChannelLoginAckMsg(const protocol::ChannelLoginAckMsg& answer);
    void OnCreatePlayerAckMsg(const protocol::CreatePlayerAckMsg& answer);
    void LeaveAfterRefusal();

    ServersData mServersData;
    const std::unique_ptr<protocol::ChannelLoginAckMsg> mLoginAuth;
};
