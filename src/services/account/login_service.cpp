/*
 * Takes the player from the server list to a connected lobby session. Separate requests, most of
 * them answered by an event, fetch the servers, sign in on a platform and check that login over
 * HTTP, authenticate on the login server, create a player if needed, and connect to the lobby. The
 * sign-in fills mServersData.ServerLoginInfo and the authentication fills mLoginAuth; later steps
 * read both, so the order of the calls matters. Binding platform accounts and deleting the account
 * work on the same state.
 */
#include "services/account/login_service.h"

#include "base/log.h"
#include "engine/device.h"
#include "engine/preferences.h"
#include "framework/assets/version_manager.h"
#include "platform/platform_manager.h"
#include "protocol/player/connection.pb.h"
#include "services/account/account_web_api.h"
#include "services/account/client_info.h"
#include "services/account/gate_address.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/service_manager.h"

namespace {

// Form fields are strings, so a channel is sent as its enum number in decimal.
std::string Number(protocol::ChannelType channel) { return std::to_string(static_cast<int>(channel)); }

TrackAnalysisManager& Analytics() { return TrackAnalysisManager::Instance(); }

// These channels accept any user id without a check.
bool IsForDevelopers(protocol::ChannelType channel) {
    return channel == protocol::ChannelType_Test || channel == protocol::ChannelType_Debug;
}

// The account server requires these fields for all external accounts, not only for Apple's.
void AddAppleFields(WebApiForm& form) {
    form.emplace_back("apple_nick_name", Preferences::Instance().GetString("AppleNickName"));
    form.emplace_back("apple_email", Preferences::Instance().GetString("AppleEmail"));
}

void AddDeviceFields(WebApiForm& form) {
    form.emplace_back("device_id", DeviceId());
    form.emplace_back("app_version", std::to_string(VersionManager::CurrentPlatformAppVersion()));
}

// Disconnects first, because a session that is reconnecting delays new requests.
void ConnectAnew(ServerType server, const std::string& host, int port, Callback<void(bool)> onResult) {
    auto& network = NetworkManager::Instance();
    network.DisconnectSession(server);
    network.Connect(server, host, port, std::move(onResult));
}

}  // namespace

// The message is allocated once and the pointer is const, so LoginAuth() can dereference it even
// before an answer has arrived.
LoginService::LoginService()
    : SessionService(ServerType::LOGIN), mLoginAuth(std::make_unique<protocol::ChannelLoginAckMsg>()) {}

// Defined here because the header only forward-declares ChannelLoginAckMsg, and unique_ptr needs
// the complete type to delete it.
LoginService::~LoginService() = default;

void LoginService::Init() {
    SessionService::Init();
    // Drops the answer of the previous login, so its account id and lobby address can't be used
    // for the next one.
    mLoginAuth->Clear();
}

void LoginService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&LoginService::OnChannelLoginAckMsg);
    RegisterOnMessageReceived(&LoginService::OnCreatePlayerAckMsg);
}

void LoginService::SendServersRequest() { FetchServers(); }

// Raises onServerListRsp after a failure too. The stored list changes only on success, so a failed
// refresh keeps the previous servers.
Task<> LoginService::FetchServers() {
    WebApiForm form;
    AddDeviceFields(form);
    const std::string url = AccountServer::Instance().RuntimeHttpUrlBase() + "qel-client-api/server_list/info";
    Analytics().TrackServerListStart(url);
    const WebApiAnswer answer = co_await PostToWebApi(url, form, WebApiToken::Access);
    Analytics().TrackServerListEnd(url, answer.Problem());
    // The list starts empty, so a failed answer still passes its status, code and message to the
    // listeners.
    ServerListResponse response{answer.HttpStatusCode, answer.Code, answer.Message, {}};
    if (answer.IsSuccess()) {
        // The values below are given by position, so their order must match what ServerInfo
        // expects.
        for (const auto& entry : answer.Data)
            response.ServerList.push_back({TextOf(entry, "alias"), TextOf(entry, "key"), TextOf(entry, "web_host"),
                                           TextOf(entry, "data_host"), static_cast<int>(NumberOf(entry, "sys_id")),
                                           static_cast<NetworkProtocol>(NumberOf(entry, "protocol"))});
        mServersData.ServerList = response.ServerList;
    }
    onServerListRsp.Raise(response);
}

void LoginService::LoginChannelAccount(protocol::ChannelType channel, const ServerLoginRequest& request) {
    // Must come before the request, because SignInStepByStep and CheckLogin read the channel from
    // the selected login platform.
    PlatformManager::Instance().SetLoginPlatform(channel);
    SendServerLoginRequest(request);
}

// Doesn't wait for the sign-in to finish; the result arrives through onServerLoginRsp.
void LoginService::SendServerLoginRequest(const ServerLoginRequest& request) { SignIn(request); }

// Takes the request by value, because a coroutine can outlive the object that the caller's
// reference points to.
Task<> LoginService::SignIn(ServerLoginRequest request) {
    const ServerLoginResponse response = co_await SignInStepByStep(request);
    onServerLoginRsp.Raise(response);
}

// Stops at the first failed step, which the response names.
Task<ServerLoginResponse> LoginService::SignInStepByStep(ServerLoginRequest request) {
    auto& platforms = PlatformManager::Instance();
    // Taken before any step runs, so the comparison further down uses the account that the device
    // had at the start.
    const std::string localUserId = platforms.LocalPlatform().UserId();
    ServerLoginResponse response;

    ThirdPlatform* platform = platforms.LoginPlatform();
    // On these channels the typed name becomes both user id and token, which CheckLogin then sends
    // to the server.
    if (platform && IsForDevelopers(platform->ChannelType)) {
        platform->SetUserId(request.UserName);
        platform->SetUserToken(request.UserName);
    }
    Analytics().TrackPlayerAttemptLogin(platform ? ChannelName(platform->ChannelType) : "");
    // Waits for the platform's callback. Any code but Ok ends the sign-in with HttpStatusCode
    // still 0, as nothing has been sent to the account server yet.
    response.platformCode =
        co_await WaitFor<PlatformCode>([&](auto done) { platforms.Login(request.needLogout, done); });
    Analytics().TrackAccountLoginEnd(static_cast<int>(response.platformCode));
    if (response.platformCode != PlatformCode::Ok) co_return response;

    const WebApiAnswer answer = co_await CheckLogin(request);
    response.HttpStatusCode = answer.HttpStatusCode;
    response.Code = answer.Code;
    // The server's own message is used only with status 200; every other status gets the fixed
    // text.
    response.Message = answer.HttpStatusCode == 200 ? answer.Message : "Third_party_login check failure";
    // ExistLocalUser lets listeners tell this case from an unbound account on a device that has no
    // local user.
    if (answer.Code == LoginServerCode::USER_NOT_BIND_PF && !localUserId.empty())
        response.platformCode = PlatformCode::ExistLocalUser;
    if (!answer.IsSuccess()) co_return response;
    if (TextOf(answer.Data, "openid").empty()) {  // an empty id would replace the account id on the device
        // Code still holds the value of an accepted answer; None keeps the response from showing
        // this step as passed.
        response.Code = LoginServerCode::None;
        response.Message = "The checked login has no account.";
        co_return response;
    }

    const std::string serversLocalId = TextOf(answer.Data, "local_openid");
    // With local id "a" and "b" from the server this is true. An empty local id makes it false,
    // because there is no account to replace.
    const bool isOtherPlayer = !localUserId.empty() && localUserId != serversLocalId;
    LogInfo("Login check passed: the device has a different local account = {}", isOtherPlayer);
    // The player is asked only if the accounts differ, the request carries no consent yet, and the
    // login isn't the local account itself. The question stands last in the condition, so the
    // sign-in pauses only when the other three hold. A listener must call the callback for the
    // sign-in to go on; false ends it before TakeOver stores the new account.
    if (isOtherPlayer && !request.mayReplaceLocalUser && platforms.LoginPlatform() != &platforms.LocalPlatform() &&
        !co_await WaitFor<bool>([this](auto done) { onOtherLocalUser.Raise(done); })) {
        response.platformCode = PlatformCode::ExistLocalUser;
        co_return response;
    }
    // The account is stored before the connection is tried, and a failed connection doesn't undo
    // this.
    response.Data = TakeOver(answer.Data);
    // The server id comes from the request, because TakeOver doesn't read one from the answer.
    response.Data.ServerId = request.Server.ServerId;
    mServersData.ServerLoginInfo = response.Data;

    Analytics().TrackConnectLoginServerStart();
    response.IsSocketConnected = co_await WaitFor<bool>(
        [&](auto done) { ConnectAnew(ServerType::LOGIN, response.Data.Ip, response.Data.Port, done); });
    Analytics().TrackConnectLoginServerEnd(response.IsSocketConnected);
    if (response.IsSocketConnected) {
        // CurrentServer changes only once the socket is connected. Binding and deletion later send
        // their requests to its Host.
        response.Server = mServersData.CurrentServer = request.Server;
        // Raised before onServerLoginRsp, which follows when this coroutine returns to SignIn.
        onLoginServerConnected.Raise();
    } else {
        response.Message = "Socket connected failure";
    }
    co_return response;
}

Task<WebApiAnswer> LoginService::CheckLogin(ServerLoginRequest request) {
    const ThirdPlatform& platform = Need(PlatformManager::Instance().LoginPlatform(), "login platform");
    WebApiForm form{
        {"server_key", request.Server.Key},
        {"channel_type", Number(platform.ChannelType)},
        {"token_str", platform.UserToken()},
        {"openid", platform.UserId()},
        {"is_create_account", request.autoCreateUser ? "1" : "0"},
    };
    AddAppleFields(form);
    AddDeviceFields(form);
    // Logs only whether an id and a token are present, never their values.
    LogInfo("Login check: server = {}, channel = {}, has user id = {}, has token = {}, creates an account = {}",
            request.Server.Key, ChannelName(platform.ChannelType), !platform.UserId().empty(),
            !platform.UserToken().empty(), request.autoCreateUser);
    // The path is appended directly, so Host must end with a slash.
    const std::string url = request.Server.Host + "qel-client-api/third_party_login/check";
    Analytics().TrackThirdPartyLoginStart(url, ChannelName(platform.ChannelType));
    const WebApiAnswer answer = co_await PostToWebApi(url, form, WebApiToken::Null);
    Analytics().TrackThirdPartyLoginEnd(url, answer.Problem());
    co_return answer;
}

// Stores the accepted identity on the platforms, then returns the account and the address of the
// login server for the connection.
LoginInfo LoginService::TakeOver(const nlohmann::json& checkedLogin) {
    auto& platforms = PlatformManager::Instance();
    platforms.LocalPlatform().IsLoggined = true;
    if (ThirdPlatform* platform = platforms.LoginPlatform()) {
        platform->SetUserId(TextOf(checkedLogin, "openid"));
        platform->SetUserToken(TextOf(checkedLogin, "token_str"));
    }
    // A field missing from the answer leaves the present bindings, or the local user id below, as
    // they are.
    if (checkedLogin.contains("bind_channels")) platforms.UpdateBindingList(checkedLogin["bind_channels"]);
    // Comes after the login platform's SetUserId: in a local login both are the same object, and
    // local_openid then replaces openid.
    if (checkedLogin.contains("local_openid"))
        platforms.LocalPlatform().SetUserId(TextOf(checkedLogin, "local_openid"));

    LoginInfo info;
    info.Account = TextOf(checkedLogin, "account_name");
    info.Ip = TextOf(checkedLogin, "login_ip");
    info.Port = static_cast<int>(NumberOf(checkedLogin, "login_port"));
    info.IsDeletingAccount = FlagOf(checkedLogin, "is_delete");
    info.DeletingTimeStamp = static_cast<uint32_t>(NumberOf(checkedLogin, "delete_time"));
    return info;
}

void LoginService::SendAuthLoginRequest() {
    const LoginInfo& info = mServersData.ServerLoginInfo;
    NetworkManager::Instance().DisconnectSession(ServerType::LOBBY);  // closes a connection left by a failed login
    // Without a connection this only reconnects and returns; OnLoginServerReconnected then calls
    // this method again to send the request.
    if (mSession && !mSession->IsConnected())
        return ConnectAnew(ServerType::LOGIN, info.Ip, info.Port, Guard(this, &LoginService::OnLoginServerReconnected));

    const ThirdPlatform& platform = Need(PlatformManager::Instance().LoginPlatform(), "login platform");
    protocol::ChannelLoginReqMsg request;
    request.set_acct(info.Account);
    request.set_user_id(platform.UserId());
    request.set_token(platform.UserToken());
    request.set_server_id(static_cast<uint32_t>(info.ServerId));
    request.set_channel_type(platform.ChannelType);
    InitializeClientInfo(*request.mutable_client_info(), info.Account);
    Analytics().TrackPlayerAuthLoginStart();
    LogInfo("Login server: channel = {}", ChannelName(platform.ChannelType));
    if (mSession) mSession->Send(request);
}

void LoginService::OnLoginServerReconnected(bool success) {
    // ConnectAnew has dropped the old session, so the services of the login server are initialized
    // again before the request is sent.
    ServiceManager::Instance().InitSessionServices(ServerType::LOGIN);
    if (success) SendAuthLoginRequest();
    else onConnectLobbyFailed.Raise();
}

// The answer is kept whatever its result. Later steps read the account id and lobby address from
// it, and LobbyLoginService reads the magic number for reconnections.
void LoginService::OnChannelLoginAckMsg(const protocol::ChannelLoginAckMsg& answer) {
    *mLoginAuth = answer;
    LogInfo("ACCOUNT ID: {}", answer.acct_id());
    // RcNoChar keeps the connection open, because SendCreateRole needs this session to create the
    // missing player.
    if (answer.result() != protocol::RcOk && answer.result() != protocol::RcNoChar) LeaveAfterRefusal();
    onLoginAuthRsp.Raise(answer);
    Analytics().UpdateAccountIdProperties(answer.acct_id());
    Analytics().UpdateLastLoginProperties();
    Analytics().UpdateServerCodeNameProperties();
}

void LoginService::SendCreateRole(const std::string& name) {
    // An empty name sends nothing, so no onCreatePlayerRsp follows.
    if (name.empty()) return;
    const LoginInfo& info = mServersData.ServerLoginInfo;
    protocol::CreatePlayerReqMsg request;
    request.set_acct(info.Account);
    request.set_nickname(name);
    request.set_server_id(static_cast<uint32_t>(info.ServerId));
    request.set_token(Need(PlatformManager::Instance().LoginPlatform(), "login platform").UserToken());
    if (mSession) mSession->Send(request);
}

void LoginService::OnCreatePlayerAckMsg(const protocol::CreatePlayerAckMsg& answer) {
    if (answer.code() != protocol::RcOk) LeaveAfterRefusal();
    onCreatePlayerRsp.Raise(answer);
}

// Disconnects before the server does, so that the player sees the reason instead of "connection lost".
void LoginService::LeaveAfterRefusal() {
    if (mSession) mSession->Disconnect(false);
}

void LoginService::SendConnectLobbyReq() {
    // Needs the answer to SendAuthLoginRequest. A cleared message has an empty address, which
    // ParseGateAddress rejects, so the step ends in onConnectLobbyFailed.
    const auto gate = ParseGateAddress(mLoginAuth->gate_pubaddr());
    if (!gate) {
        LogError("The login server gave no address of a lobby server: \"{}\"", mLoginAuth->gate_pubaddr());
        return onConnectLobbyFailed.Raise();
    }
    Analytics().TrackConnectLobbyStart();
    ConnectAnew(ServerType::LOBBY, gate->host, gate->port, Guard(this, [this](bool success) {
                    Analytics().TrackConnectLobbyEnd(success);
                    if (!success) return onConnectLobbyFailed.Raise();
                    // The login server is left only after the lobby has accepted the connection; a
                    // failure above returns without closing that session.
                    if (SocketSession* login = NetworkManager::Instance().LoginServer()) login->Disconnect(false);
                    onLobbyConnected.Raise();
                }));
}

// Logs out of the channel's platform and in again to get its user id and token, then asks the
// server to bind or unbind them. Each return path calls onBound once.
Task<> LoginService::ChangeBinding(protocol::ChannelType channel, bool bind, OnBound onBound) {
    auto& platforms = PlatformManager::Instance();
    PlatformCode code = co_await WaitFor<PlatformCode>([&](auto done) { platforms.LogoutBindPlatform(channel, done); });
    // No request has been sent at this point, so the HTTP status and server code are fixed values
    // here and after the login below; the platform code tells what failed.
    if (code != PlatformCode::Ok) co_return onBound(code, 200, LoginServerCode::Ok);
    code = co_await WaitFor<PlatformCode>([&](auto done) { platforms.LoginBindPlatform(channel, done); });
    LogInfo("On platform login callback. platformCode = {}", static_cast<int>(code));
    if (code != PlatformCode::Ok) co_return onBound(code, 404, LoginServerCode::USER_NOT_BIND_PF);

    const ThirdPlatform& platform = Need(platforms.GetBindPlatform(channel), "platform to bind");
    WebApiForm form{
        {"channel_type", Number(channel)},
        {"token_str", platform.UserToken()},
        {"openid", platform.UserId()},
        {"acct_id", std::to_string(mLoginAuth->acct_id())},
    };
    AddAppleFields(form);
    // CurrentServer is set by a completed sign-in, so one must come first. Only the last part of
    // the path tells binding from unbinding; the form is the same.
    const std::string url =
        mServersData.CurrentServer.Host + "qel-client-api/user_channel/" + (bind ? "bind" : "unbind");
    LogInfo("{}: channel = {}, account = {}", url, ChannelName(channel), mLoginAuth->acct_id());
    const WebApiAnswer answer = co_await PostToWebApi(url, form, WebApiToken::None);
    // With any other status the answer's own code is ignored and USER_NOT_BIND_PF is passed
    // instead.
    if (answer.HttpStatusCode != 200)
        co_return onBound(PlatformCode::Ok, answer.HttpStatusCode, LoginServerCode::USER_NOT_BIND_PF);
    // Runs before onBound, so the callback already finds the updated binding list.
    if (answer.IsSuccess()) OnBindingChanged(channel, bind, answer);
    onBound(PlatformCode::Ok, 200, answer.Code);
}

void LoginService::OnBindingChanged(protocol::ChannelType channel, bool bind, const WebApiAnswer& answer) {
    // Without a new list in the answer, the bindings stay as they are and nothing is raised or
    // tracked.
    if (!answer.Data.contains("bind_channels")) return;
    auto& platforms = PlatformManager::Instance();
    platforms.UpdateBindingList(answer.Data["bind_channels"]);
    // Looked up after the update, so a binding is announced only if the server's new list confirms
    // it.
    const BindPlatformInfo* info = platforms.GetBindPlatformInfo(channel);
    if (!bind) return Analytics().TrackUnbindAccount(channel);
    if (!info || !info->IsBind) return;
    OnBindAccountListener.Raise(channel);
    Analytics().TrackBindAccount(channel, info->NickName);
}

// The answer is returned whether or not the server agreed, but the stored deletion state changes
// only on success.
Task<WebApiAnswer> LoginService::ChangeDeletion(bool deletes) {
    const ThirdPlatform& platform = Need(PlatformManager::Instance().LoginPlatform(), "platform of the login");
    const WebApiForm form{{"openid", platform.UserId()},
                          {"channel_type", std::to_string(static_cast<int>(platform.ChannelType))}};
    const std::string url =
        mServersData.CurrentServer.Host + "qel-client-api/delete_account/" + (deletes ? "delete" : "cancel");
    WebApiAnswer answer = co_await PostToWebApi(url, form, WebApiToken::NullWithoutLogKey);
    LogInfo("{} : {}", deletes ? "on req delete account" : "on req cancel deleting account",
            answer.IsMissing ? "null" : std::to_string(answer.HttpStatusCode));
    if (answer.IsSuccess()) {
        LoginInfo& info = mServersData.ServerLoginInfo;
        info.IsDeletingAccount = deletes;
        // Cancelling sets the time back to 0, so no old deadline remains beside a false flag.
        info.DeletingTimeStamp = deletes ? static_cast<uint32_t>(NumberOf(answer.Data, "end_timestamp")) : 0;
    }
    co_return answer;
}

SERVICE(LoginService, 50)
