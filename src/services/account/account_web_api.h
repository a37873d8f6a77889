// Requests to the account server: the list of game servers, logins, outside accounts, e-mail addresses, purchases.
#pragma once

#include <cstdint>
#include <nlohmann/json.hpp>
#include <string>
#include <utility>
#include <vector>

#include "base/names.h"
#include "base/singleton.h"
#include "base/task.h"
#include "framework/json_fields.h"

struct AccountServer : Singleton<AccountServer> {
    AccountServer();  // as content/resources/AccountServer.asset says

    std::string HttpUrlBase;  // with a slash at its end, like the hosts of the game servers
    std::string AccessToken;

    std::string AdhocUrlBase;  // in its place, for clients newer than the released one
    const std::string& RuntimeHttpUrlBase() const { return AdhocUrlBase.empty() ? HttpUrlBase : AdhocUrlBase; }

    std::string BossGuidUrl;  // the page that explains the fleet's boss; the version check learns it
};

// The codes of its answers. USER_NOT_BIND_PF: the outside account has no game account yet. BLOCKED_BY_WHITE_LIST: only
// the operators may play, for maintenance.
ENUM(LoginServerCode, None = 0, Ok = 2000, WhiteList = 4001, ServerClosed, ProgramError1, ProgramError2,
     MissedKey = 5000, AccountCreateFailed, UserNameEmpty, UserNotExist, PfOrOpenIdEmpty, UserNotExistByPfOrOpenId,
     ServerListConfigNotExist1, ServerListConfigError1, SubAccountCreateFailed, ServerListConfigError2 = 6001,
     ServerListConfigNotExist2, BLOCKED_BY_WHITE_LIST = 148609, USER_NOT_BIND_PF = 148640, BIND_ID_NOT_MATCH = 148705,
     EmailAddressInUse = 149101, InvalidEmailAddress = 149102)

struct WebApiAnswer {
    int HttpStatusCode = 0;                        // 404 when there was no answer at all
    LoginServerCode Code = LoginServerCode::None;  // other numbers than those above are kept, too
    std::string Message;
    nlohmann::json Data;
    bool IsMissing = false;  // nobody has answered

    bool IsSuccess() const { return HttpStatusCode == 200 && Code == LoginServerCode::Ok; }
};

using WebApiForm = std::vector<std::pair<std::string, std::string>>;

enum class WebApiToken { None, Null, Access };

// Never fails otherwise than by its answer.
Task<WebApiAnswer> PostToWebApi(std::string url, WebApiForm form, WebApiToken token);
