// Requests to the account server: the list of game servers, logins, outside accounts, e-mail addresses, purchases.
#pragma once

#include <cstdint>
#include <nlohmann/json.hpp>
#include <string>
#include <utility>
#include <vector>

#include "base/singleton.h"
#include "base/task.h"

struct AccountServer : Singleton<AccountServer> {
    AccountServer();  // as content/resources/AccountServer.asset says

    std::string HttpUrlBase;  // with a slash at its end, like the hosts of the game servers
    std::string AccessToken;

    std::string AdhocUrlBase;  // in its place, for clients newer than the released one
    const std::string& RuntimeHttpUrlBase() const { return AdhocUrlBase.empty() ? HttpUrlBase : AdhocUrlBase; }
};

// Codes of its answers that the client tells apart.
enum LoginServerCode {
    LoginServerOk = 2000,
    LoginServerUserNotBound = 148640,  // the outside account has no game account yet
    LoginServerMaintenance = 148609,
};

struct WebApiAnswer {
    int HttpStatusCode = 0;  // 404 when there was no answer at all
    int Code = 0;
    std::string Message;
    nlohmann::json Data;
    bool IsMissing = false;  // nobody has answered

    bool IsSuccess() const { return HttpStatusCode == 200 && Code == LoginServerOk; }
};

using WebApiForm = std::vector<std::pair<std::string, std::string>>;

enum class WebApiToken { None, Null, Access };

// Never fails otherwise than by its answer.
Task<WebApiAnswer> PostToWebApi(std::string url, WebApiForm form, WebApiToken token);

// The server sends numbers and flags as such or as texts. Empty, 0 or false for a value that is not there.
std::string TextOf(const nlohmann::json& object, const char* name);
int64_t NumberOf(const nlohmann::json& object, const char* name);
bool FlagOf(const nlohmann::json& object, const char* name);
