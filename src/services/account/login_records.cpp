/*
 * Decides whether the results of the login steps count as successes, and turns them into text for
 * errors and logs. Each IsSuccess needs all of its conditions, so a response with its default
 * values is a failure. The ToString overloads build on each other: a response prints its servers
 * and login data through the smaller ones.
 */
#include "services/account/login_records.h"

#include <fmt/core.h>

namespace {
const char* Text(bool flag) { return flag ? "True" : "False"; }
}  // namespace

bool ServerListResponse::IsSuccess() const { return HttpStatusCode == 200 && Code == LoginServerCode::Ok; }

std::string ServerListResponse::ErrorMessage() const {
    return fmt::format("BackendCode:{} HttpStatusCode:{} Msg:{}", static_cast<int>(Code), HttpStatusCode, Message);
}

// All four conditions must hold: HTTP 200 with Code Ok but no socket connection is still a
// failure.
bool ServerLoginResponse::IsSuccess() const {
    return HttpStatusCode == 200 && IsSocketConnected && Code == LoginServerCode::Ok &&
           platformCode == PlatformCode::Ok;
}

std::string ServerLoginResponse::ErrorMessage() const {
    return fmt::format("BackendCode:{} HttpStatusCode:{} SocketConnected:{} PlatformCode:{} Msg:{}",
                       static_cast<int>(Code), HttpStatusCode, Text(IsSocketConnected), static_cast<int>(platformCode),
                       Message);
}

std::string ToString(const ServerInfo& server) {
    return fmt::format("Name:{},Key:{},ServerId:{},Host:{},DataHost:{},Protocol:{}", server.Name, server.Key,
                       server.ServerId, server.Host, server.DataHost, EnumName(server.Protocol));
}

// Omits the account: this text is logged, and anyone who knows the account can sign in.
std::string ToString(const LoginInfo& info) {
    return fmt::format("Ip:{},Port:{},ServerId:{}", info.Ip, info.Port, info.ServerId);
}

std::string ToString(const ServerListResponse& response) {
    std::string servers;
    for (const ServerInfo& server : response.ServerList) servers += fmt::format("[{}]", ToString(server));
    // The outer doubled braces print as literal ones, so an empty list gives "ServerList:{}" and
    // two servers give "ServerList:{[...][...]}".
    return fmt::format("Code:{},HttpStatusCode:{},Message:{},ServerList:{{{}}}", EnumName(response.Code),
                       response.HttpStatusCode, response.Message, servers);
}

std::string ToString(const ServerLoginResponse& response) {
    // Data goes through the LoginInfo overload, which keeps the account out of this text too.
    return fmt::format("Code:{},Message:{},HttpStatusCode:{},IsSocketConnected:{},Data:{},Server:{}",
                       EnumName(response.Code), response.Message, response.HttpStatusCode,
                       Text(response.IsSocketConnected), ToString(response.Data), ToString(response.Server));
}
