// Requests to the account server. Include it only in .cpp files, because it includes the whole JSON library.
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
    int HttpStatusCode = 0;                        // 404 if there was no answer
    LoginServerCode Code = LoginServerCode::None;  // may have a value that the enum does not name
    std::string Message;
    nlohmann::json Data;
    bool IsMissing = false;  // there was no answer

    bool IsSuccess() const { return HttpStatusCode == 200 && Code == LoginServerCode::Ok; }
    std::string Problem() const;  // error text for analytics; empty after a success
};

using WebApiForm = std::vector<std::pair<std::string, std::string>>;

enum class WebApiToken { None, Null, NullWithoutLogKey, Access, OnlyLogKey };

// Never throws: the returned answer describes failures.
Task<WebApiAnswer> PostToWebApi(std::string url, WebApiForm form, WebApiToken token);
