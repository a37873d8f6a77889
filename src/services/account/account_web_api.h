// Requests to the account server: the list of game servers, logins, outside accounts, e-mail addresses, purchases.
// For .cpp files only, as it brings all of JSON along.
#pragma once

#include <cstdint>
#include <nlohmann/json.hpp>
#include <string>
#include <utility>
#include <vector>

#include "base/task.h"
#include "framework/web/json_fields.h"
#include "services/account/account_server.h"

struct WebApiAnswer {
    int HttpStatusCode = 0;                        // 404 when there was no answer at all
    LoginServerCode Code = LoginServerCode::None;  // other numbers than those above are kept, too
    std::string Message;
    nlohmann::json Data;
    bool IsMissing = false;  // nobody has answered

    bool IsSuccess() const { return HttpStatusCode == 200 && Code == LoginServerCode::Ok; }
    std::string Problem() const;  // for analytics; empty for a success
};

using WebApiForm = std::vector<std::pair<std::string, std::string>>;

enum class WebApiToken { None, Null, NullWithoutLogKey, Access, OnlyLogKey };

// Never fails otherwise than by its answer.
Task<WebApiAnswer> PostToWebApi(std::string url, WebApiForm form, WebApiToken token);
