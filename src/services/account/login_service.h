// The steps of the login, up to the connection to the lobby server.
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

    // The steps of the login, in order. Each ends with an event, on which the login screens start the next step.
    void SendServersRequest();
    Event<const ServerListResponse&> onServerListRsp;

    void SendServerLoginRequest(const ServerLoginRequest& request);
    void LoginChannelAccount(protocol::ChannelType channel, const ServerLoginRequest& request);
    // Raised if the device stores another player's account. The listener passes true to the callback to replace that
    // account, or false to cancel the login.
    Event<Callback<void(bool)>> onOtherLocalUser;
    Event<> onLoginServerConnected;
    Event<const ServerLoginResponse&> onServerLoginRsp;

    void SendAuthLoginRequest();  // reconnects if the login server has disconnected
    Event<const protocol::ChannelLoginAckMsg&> onLoginAuthRsp;

    // Creates the player of a new account; then call SendAuthLoginRequest again.
    void SendCreateRole(const std::string& name);
    Event<const protocol::CreatePlayerAckMsg&> onCreatePlayerRsp;

    void SendConnectLobbyReq();
    Event<> onLobbyConnected;  // LobbyLoginService continues the login
    Event<> onConnectLobbyFailed;

    using OnBound = Callback<void(PlatformCode, int httpStatusCode, LoginServerCode code)>;
    void BindAccount(protocol::ChannelType channel, OnBound onBound) { ChangeBinding(channel, true, onBound); }
    void UnbindAccount(protocol::ChannelType channel, OnBound onBound) { ChangeBinding(channel, false, onBound); }
    Event<protocol::ChannelType> OnBindAccountListener;
    Event<> OnBindEmailListener;

    // Schedules or cancels the deletion of the account.
    Task<WebApiAnswer> ChangeDeletion(bool deletes);

    const ServersData& Servers() const { return mServersData; }
    const protocol::ChannelLoginAckMsg& LoginAuth() const { return *mLoginAuth; }
    bool AllowAutoLogin = true;  // whether the login window may log in automatically, which it does only once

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
