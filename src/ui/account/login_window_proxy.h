// Runs the stages of a login, from the server list to the lobby. After an error, the player sees a message with a way
// to continue.
#pragma once

#include "services/account/lobby_login_service.h"
#include "services/account/login_service.h"
#include "ui/common/common_message_box.h"

struct LoginWindowModel {
    std::vector<ServerInfo> ServerList;
    ServerInfo SelectedServer;
    std::string UserName, NickName;
    int ControllerSelectedIndex = 0;  // 0: start, 1: enter a user name, 2: enter a nickname
};

class LoginWindowProxy : public GameProxy {
public:
    using GameProxy::GameProxy;
    void Init() override;

    Event<const std::vector<ServerInfo>&> onServerListRsp;
    Event<int> onPageSelected;
    Event<const std::string&> OnUserNameUpdate, OnNickNameUpdate;

    void SendGetServers();
    bool HasServers() const { return !mModel.ServerList.empty(); }
    void SetSelectedServer(const ServerInfo& server);
    void SetUserName(const std::string& name);  // also updates the input field
    void SetNickName(const std::string& name);
    void SaveUserName() const;
    void SetViewUserName(const std::string& name) { mModel.UserName = name; }
    void SetViewNickName(const std::string& name) { mModel.NickName = name; }

    void OnLocalLoginClick() { LoginOnFirstServer(protocol::ChannelType_Local, true, true); }
    void OnChannelLoginClick(protocol::ChannelType channel) { LoginOnFirstServer(channel, false, true); }
    void OnChannelCreateNewAccountLoginClick();
    void OnLoginClick();  // logs in with the user name, or creates a player on the nickname page

private:
    void SetControllerSelectedIndex(int index);
    std::string DefaultUserNameKey() const;
    void LoginOnFirstServer(protocol::ChannelType channel, bool autoCreateUser, bool needLogout);
    void SendAuthLogin();
    void RetryAuthLogin();

    void OnServerListRsp(const ServerListResponse& answer);
    void OnServerLoginRsp(const ServerLoginResponse& answer);
    void OfferNewAccount(PlatformCode code);
    Task<> LoadVersion(ServerInfo server);
    void OnLoginAuthRsp(const protocol::ChannelLoginAckMsg& answer);
    void OnCreatePlayerRsp(const protocol::CreatePlayerAckMsg& answer);
    void OnLoginLobbyRsp();
    void OnConnectLobbyFailed();
    void OnPlayerLoginRsp(const protocol::PlayerLoginAckMsg& answer);

    LoginWindowModel mModel;
    int mShownPage = 0;
    LoginService* mLoginService = nullptr;
    LobbyLoginService* mLobbyLoginService = nullptr;
};
