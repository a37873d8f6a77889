/*
 * Drives a login as a chain in which the handler of one answer sends the next request: server
 * list, server login, version check, authentication, lobby connection, and finally a tutorial or
 * the lobby scene. mModel carries the servers, names and page index between the stages. If the
 * account has no player yet, the chain turns aside to create one and then authenticates again. The
 * loading overlay stays up across successful steps, so a handler that stops the chain hides it
 * before showing a message, and a retry has to show it again.
 */
#include "ui/account/login_window_proxy.h"

#include "config/loc.h"
#include "engine/preferences.h"
#include "engine/random.h"
#include "framework/storage/storage_keys.h"
#include "platform/platform_manager.h"
#include "protocol/player/connection.pb.h"
#include "protocol/player/login.pb.h"
#include "scenes/scene_load_manager.h"
#include "scenes/scene_view_define.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/crews/crew_service.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/service_manager.h"
#include "services/settings/system_config_manager.h"
#include "services/tutorial/tutorial_service.h"
#include "ui/common/ui_loading.h"
#include "ui/tutorial/tutorial_manager.h"

GATHERED(ServiceManager&) {
    auto& login = Service<LoginService>();
    // The handler belongs to the login service and not to a proxy, so the question does not depend
    // on an open login window. Both buttons answer through mayReplace: OK passes true, Cancel
    // passes false.
    login.onOtherLocalUser.Add(&login, [](Callback<void(bool)> mayReplace) {
        CommonMessageBoxData()
            .SetLocId("", "LOC_EXIST_LOC_USER", CommonMessageBoxType::ConfirmOkAndCancel,
                      Unguarded([mayReplace] { mayReplace(true); }), Unguarded([mayReplace] { mayReplace(false); }))
            .Show();
    });
}

void LoginWindowProxy::Init() {
    mLoginService = ServiceManager::Instance().GetService<LoginService>();
    mLobbyLoginService = ServiceManager::Instance().GetService<LobbyLoginService>();
    mLoginService->onServerListRsp.Add(this, &LoginWindowProxy::OnServerListRsp);
    mLoginService->onServerLoginRsp.Add(this, &LoginWindowProxy::OnServerLoginRsp);
    mLoginService->onLoginAuthRsp.Add(this, &LoginWindowProxy::OnLoginAuthRsp);
    mLoginService->onCreatePlayerRsp.Add(this, &LoginWindowProxy::OnCreatePlayerRsp);
    mLoginService->onConnectLobbyFailed.Add(this, &LoginWindowProxy::OnConnectLobbyFailed);
    mLobbyLoginService->onLoginLobbyRsp.Add(this, &LoginWindowProxy::OnLoginLobbyRsp);
    mLobbyLoginService->onPlayerLoginRsp.Add(this, &LoginWindowProxy::OnPlayerLoginRsp);
}

// --- Server

void LoginWindowProxy::SendGetServers() {
    UILoading::ShowLocId("LOC_REQUEST_SERVER_LIST");
    // Goes back to the start page, so a retry does not leave the name page of an earlier selection
    // on screen.
    SetControllerSelectedIndex(0);
    mLoginService->SendServersRequest();
}

void LoginWindowProxy::OnServerListRsp(const ServerListResponse& answer) {
    UILoading::Hide();
    mModel.ServerList = answer.ServerList;
    if (!answer.IsSuccess())
        CommonMessageBoxData::ShowErrorMessageBox("ServerListResponse", static_cast<int>(answer.Code),
                                                  "LOC_REQUEST_SERVER_LIST_ERROR", answer.ErrorMessage(), "LOC_LOGIN",
                                                  CommonMessageBoxType::Confirm,
                                                  Guard(this, &LoginWindowProxy::SendGetServers), {}, "LOC_RETRY");
    // Raised after an error too, because the window leaves its waiting page in answer to this
    // event. The start button can then request the list again.
    onServerListRsp.Raise(mModel.ServerList);
}

// Stores the server first, because DefaultUserNameKey builds its key from it. If no name was saved
// for this server, the current one stays.
void LoginWindowProxy::SetSelectedServer(const ServerInfo& server) {
    mModel.SelectedServer = server;
    SetControllerSelectedIndex(PlatformManager::Instance().IsExistBindPlatform() ? 0 : 1);
    const std::string name = Preferences::Instance().GetString(DefaultUserNameKey(), "");
    if (!name.empty()) SetUserName(name);
}

void LoginWindowProxy::SetUserName(const std::string& name) {
    mModel.UserName = name;
    OnUserNameUpdate.Raise(name);
}

void LoginWindowProxy::SetNickName(const std::string& name) {
    mModel.NickName = name;
    OnNickNameUpdate.Raise(name);
}

void LoginWindowProxy::SaveUserName() const {
    Preferences::Instance().SetString(DefaultUserNameKey(), mModel.UserName);
    Preferences::Instance().Save();
}

// Names are remembered per server: for a server with the key "s1", the preference key ends in
// "_Linux_s1". Changing this format would lose the names already saved.
std::string LoginWindowProxy::DefaultUserNameKey() const {
    return std::string(GlobalDefine::SAVE_GAME_DEFAULT_USER_NAME) + "_Linux_" + mModel.SelectedServer.Key;
}

// Keeps the logical page and the shown page equal. OnLoginAuthRsp sets only the logical one, and
// mShownPage then remembers what the player sees.
void LoginWindowProxy::SetControllerSelectedIndex(int index) {
    mModel.ControllerSelectedIndex = mShownPage = index;
    onPageSelected.Raise(index);
}

// --- Sign-in

void LoginWindowProxy::LoginOnFirstServer(protocol::ChannelType channel, bool autoCreateUser, bool needLogout) {
    // Protects the access to ServerList[0] below. It comes before the loading overlay, which no
    // answer would hide if nothing were sent.
    if (mModel.ServerList.empty()) return LogInfo("Server list empty");
    UILoading::ShowLocId("LOC_LOGGING_IN");
    // Uses the first server of the list, not SelectedServer. Replacing a local user is allowed
    // exactly when creating one is, so OnChannelLoginClick, which passes false, permits neither.
    mLoginService->LoginChannelAccount(channel, {.Server = mModel.ServerList[0],
                                                 .UserName = mModel.UserName,
                                                 .autoCreateUser = autoCreateUser,
                                                 .needLogout = needLogout,
                                                 .mayReplaceLocalUser = autoCreateUser});
}

// Unlike the local and channel logins, this one passes needLogout as false. Without a login
// platform it does nothing.
void LoginWindowProxy::OnChannelCreateNewAccountLoginClick() {
    if (const ThirdPlatform* platform = PlatformManager::Instance().LoginPlatform())
        LoginOnFirstServer(platform->ChannelType, true, false);
}

void LoginWindowProxy::OnLoginClick() {
    // Only page 1 logs in by name. Other pages, including 0, create a player, so the index must be
    // right before this method is called.
    if (mModel.ControllerSelectedIndex != 1) return mLoginService->SendCreateRole(mModel.NickName);
    // Saved before the request, so the name is remembered even if the login fails.
    SaveUserName();
    UILoading::ShowLocId("LOC_LOGGING_IN");
    mLoginService->SendServerLoginRequest({.Server = mModel.SelectedServer, .UserName = mModel.UserName});
}

void LoginWindowProxy::OnServerLoginRsp(const ServerLoginResponse& answer) {
    LogInfo("Login server response====>{}", ToString(answer));
    if (answer.IsSuccess()) {
        // The loading overlay stays up here, because LoadVersion continues the login.
        LoadVersion(answer.Server);
        return;
    }
    UILoading::Hide();
    // Must come before the checks of platformCode. An unbound account with ExistLocalUser, for
    // example, has to reach OfferNewAccount, but the next line would end it without a message.
    if (answer.Code == LoginServerCode::USER_NOT_BIND_PF) return OfferNewAccount(answer.platformCode);
    if (answer.platformCode == PlatformCode::UserCancel || answer.platformCode == PlatformCode::ExistLocalUser) return;
    if (answer.platformCode == PlatformCode::Error)
        return CommonMessageBoxData::ShowErrorMessageBox("ServerLoginResponse", 0, "LOC_LOGIN_PLATFORM_ERROR",
                                                         answer.ErrorMessage(), "LOC_LOGIN",
                                                         CommonMessageBoxType::ConfirmOkAndClose);
    // A refusal by the white list is shown to the player as maintenance, with its own title and
    // text.
    const bool isMaintenance = answer.Code == LoginServerCode::BLOCKED_BY_WHITE_LIST;
    CommonMessageBoxData::ShowErrorMessageBox(
        "ServerLoginResponse", static_cast<int>(answer.Code),
        isMaintenance ? "LOC_SERVER_MAINTANENCE_TIPS" : "LOC_LOGIN_SERVER_ERROR", answer.ErrorMessage(),
        isMaintenance ? "LOC_SERVER_MAINTANENCE" : "LOC_LOGIN", CommonMessageBoxType::ConfirmOkAndClose);
}

// Asks twice before creating a game account if the device already has one.
void LoginWindowProxy::OfferNewAccount(PlatformCode code) {
    const auto ask = [](const char* message, Callback<void()> onConfirm) {
        CommonMessageBoxData()
            .SetLocId("LOC_LOGIN", message, CommonMessageBoxType::ConfirmOkAndCancel, std::move(onConfirm))
            .Show();
    };
    // The inner callback copies ask, because the local variable is gone by the time the player
    // confirms the first box. With ExistLocalUser a second box follows, and its OK creates the
    // account; with other codes the first OK is enough.
    ask("LOC_CREATE_NEW_ACCOUNT", Guard(this, [this, code, ask] {
            if (code != PlatformCode::ExistLocalUser) return OnChannelCreateNewAccountLoginClick();
            ask("LOC_EXIST_LOC_USER", Guard(this, &LoginWindowProxy::OnChannelCreateNewAccountLoginClick));
        }));
}

// --- Game

Task<> LoginWindowProxy::LoadVersion(ServerInfo server) {
    TrackAnalysisManager::Instance().TrackVersionCheckStart();
    // An empty string means success. The server parameter is taken by value, so it stays valid
    // across this wait, when the answer it came from may be gone.
    const std::string error = co_await BackstageDataManager::Instance().CheckVersion(server);
    TrackAnalysisManager::Instance().TrackVersionCheckEnd(error.empty(), error);
    if (error.empty()) {
        SystemConfigManager::Instance().OnPlayerLogin();
        SendAuthLogin();
        co_return;
    }
    UILoading::Hide();
    // Repeats only the version check, since the server login has already succeeded. The overlay
    // was hidden for the message, so it is shown again first.
    const auto tryAgain = [this, server] {
        UILoading::ShowLocId("LOC_LOGGING_IN");
        LoadVersion(server);
    };
    CommonMessageBoxData::ShowErrorMessageBox("CheckVersion", 0, "LOC_BACKSTAGE_DATA_LOAD_ERROR", error, "LOC_LOGIN",
                                              CommonMessageBoxType::Confirm, Guard(this, tryAgain), {}, "LOC_RETRY");
}

void LoginWindowProxy::SendAuthLogin() { mLoginService->SendAuthLoginRequest(); }

// For use after an error message, when the overlay is hidden. While it is still up, as after
// creating a player, SendAuthLogin is enough.
void LoginWindowProxy::RetryAuthLogin() {
    UILoading::ShowLocId("LOC_LOGGING_IN");
    SendAuthLogin();
}

void LoginWindowProxy::OnLoginAuthRsp(const protocol::ChannelLoginAckMsg& answer) {
    TrackAnalysisManager::Instance().TrackPlayerAuthLoginEnd(answer.result());
    if (answer.result() == protocol::RcOk) return mLoginService->SendConnectLobbyReq();
    // The account has no player yet, so one is created without asking for a name. The nickname is
    // the prefix and eight digits: with the prefix "P" and the number 48213077 it is "P48213077".
    if (answer.result() == protocol::RcNoChar) {
        const std::string prefix = Loc("LOC_USER_NAME_PREFIX");
        SetNickName(prefix + std::to_string(Random::Instance().Range(10000000, 99999999)));
        // Set directly and not through SetControllerSelectedIndex, so the window does not turn to
        // the nickname page. If page 1 is shown, the index goes from 1 to 2 while mShownPage stays
        // 1, and OnCreatePlayerRsp restores it from there.
        mModel.ControllerSelectedIndex = 2;  // on page 2, OnLoginClick creates a player
        return OnLoginClick();
    }
    UILoading::Hide();
    CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::ChannelLoginAckMsg>(
        answer.result(), "LOC_LOGIN", "", CommonMessageBoxType::Confirm, Guard(this, &LoginWindowProxy::RetryAuthLogin),
        {}, "LOC_RETRY");
}

void LoginWindowProxy::OnCreatePlayerRsp(const protocol::CreatePlayerAckMsg& answer) {
    if (answer.code() == protocol::RcOk) {
        // If the index stayed 2, the next OnLoginClick would create another player.
        mModel.ControllerSelectedIndex = mShownPage;
        // Creating a player does not log it in, so authentication runs again and should now find
        // the player.
        return SendAuthLogin();
    }
    UILoading::Hide();
    // A retry authenticates instead of repeating the creation. If the player is still missing,
    // OnLoginAuthRsp gets RcNoChar again and tries a new nickname. Cancel leads to the user name
    // page, which also takes the index off 2.
    CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::CreatePlayerAckMsg>(
        answer.code(), "LOC_LOGIN", "", CommonMessageBoxType::ConfirmOkAndCancel,
        Guard(this, &LoginWindowProxy::RetryAuthLogin), Guard(this, [this] { SetControllerSelectedIndex(1); }),
        "LOC_RETRY");
}

void LoginWindowProxy::OnConnectLobbyFailed() {
    UILoading::Hide();
    // There is no server answer to quote here, so the code is 0 and the detail text is fixed. The
    // retry starts again at authentication, whose success leads back to the connection.
    CommonMessageBoxData::ShowErrorMessageBox("LoginLobbyRsp", 0, "LOC_LOGIN_SERVER_ERROR", "SocketConnected:False",
                                              "LOC_LOGIN", CommonMessageBoxType::Confirm,
                                              Guard(this, &LoginWindowProxy::RetryAuthLogin), {}, "LOC_RETRY");
}

void LoginWindowProxy::OnLoginLobbyRsp() {
    constexpr int kTutorialOfFirstCrew = 305;
    const ServiceManager& services = ServiceManager::Instance();
    // A player who already owns crew is past this tutorial, so it is reported as finished before a
    // tutorial is chosen below.
    if (services.GetService<CrewService>()->GetCrewBagMapCount() > 0)
        services.GetService<TutorialService>()->SendFinishTutorialIdMsg(kTutorialOfFirstCrew);
    UILoading::Hide();
    // The order matters: the first tutorial that starts ends the method, and the lobby is loaded
    // only if neither does.
    for (const auto first : {protocol::TutorialNewPlayerBattle, protocol::TutorialPlayerSelectShip})
        if (TutorialManager::Instance().TryStartTutorial(first)) return;
    SceneLoadManager::Instance().LoadScene(SceneViewDefine::Lobby);
}

void LoginWindowProxy::OnPlayerLoginRsp(const protocol::PlayerLoginAckMsg& answer) {
    // Success needs no work here, because OnLoginLobbyRsp moves the player on. After an error the
    // overlay has to go, or it would cover the login screen.
    if (answer.code() == protocol::RcOk) return;
    UILoading::Hide();
    CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::PlayerLoginAckMsg>(answer.code(), "LOC_LOGIN");
}
