// Results of the login steps.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "platform/third_platform.h"
#include "services/account/account_server.h"
#include "services/account/server_info.h"

struct LoginInfo {
    std::string Account;
    std::string Ip;  // address of the login server
    int Port = 0;
    int ServerId = 0;
    bool IsDeletingAccount = false;
    uint32_t DeletingTimeStamp = 0;  // when the account will be deleted, in UTC seconds
};

struct ServersData {
    std::vector<ServerInfo> ServerList;
    ServerInfo CurrentServer;  // server of the last login
    LoginInfo ServerLoginInfo;
};

struct ServerListResponse {
    int HttpStatusCode = 0;
    LoginServerCode Code = LoginServerCode::None;
    std::string Message;
    std::vector<ServerInfo> ServerList;

    bool IsSuccess() const;
    std::string ErrorMessage() const;
};

struct ServerLoginRequest {
    ServerInfo Server;
    std::string UserName;  // account name typed by a developer
    bool autoCreateUser = true;
    bool needLogout = true;
    bool mayReplaceLocalUser = false;  // the player agreed to replace the account on the device
};

struct ServerLoginResponse {
    PlatformCode platformCode = PlatformCode::None;
    int HttpStatusCode = 0;
    LoginServerCode Code = LoginServerCode::None;
    std::string Message;
    bool IsSocketConnected = false;
    LoginInfo Data;
    ServerInfo Server;

    bool IsSuccess() const;
    std::string ErrorMessage() const;
};

std::string ToString(const ServerInfo& server);
std::string ToString(const LoginInfo& info);
std::string ToString(const ServerListResponse& response);
std::string ToString(const ServerLoginResponse& response);
