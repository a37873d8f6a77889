/*
 * Sends a form to the account server and turns the outcome into a WebApiAnswer. PostToWebApi
 * builds the headers for the kind of token, waits for the HTTP client and passes the result to
 * Read, which tells apart silence, HTTP errors, answers without a code and answers with one.
 */
#include "services/account/account_web_api.h"

#include "base/json.h"
#include "base/log.h"
#include "config/localization_manager.h"
#include "engine/device.h"
#include "engine/http.h"
#include "framework/time_manager.h"

namespace {

std::string GetHttpLogKey() {
    return fmt::format("{}_{}", DeviceId(), TimeManager::Instance().ServerMillisecondTimestamp());
}

std::vector<std::pair<std::string, std::string>> Headers(WebApiToken token) {
    if (token == WebApiToken::None) return {};
    if (token == WebApiToken::OnlyLogKey) return {{"log_key", GetHttpLogKey()}};
    // Null and NullWithoutLogKey both send the text "null" as the token. They differ only in the
    // log key.
    std::vector<std::pair<std::string, std::string>> headers{
        {"token", token == WebApiToken::Access ? AccountServer::Instance().AccessToken : "null"},
        {"lang", LocalizationManager::Instance().CurrentLanguageStr()},
    };
    if (token != WebApiToken::NullWithoutLogKey) headers.emplace_back("log_key", GetHttpLogKey());
    return headers;
}

WebApiAnswer Read(const HttpAnswer& answer) {
    // Status 0 means that no answer came. It is reported as 404, and IsMissing tells it from a
    // real 404.
    if (answer.status == 0) return {404, LoginServerCode::None, "Http response null", {}, true};
    if (answer.status != 200) return {static_cast<int>(answer.status), LoginServerCode::None, answer.error, {}};
    const auto json = TryParseJson(answer.body);
    const auto code = static_cast<LoginServerCode>(NumberOf(json, "code"));
    // The HTTP status stays 200 here, so callers must check the code or IsSuccess too.
    if (code == LoginServerCode::None) return {200, code, "The account server's answer makes no sense.", {}};
    return {200, code, TextOf(json, "msg"), json.value("data", nlohmann::json())};
}

}  // namespace

std::string WebApiAnswer::Problem() const {
    // Checked first, because a missing answer also has the status 404.
    if (IsMissing) return "Null Response";
    if (HttpStatusCode != 200) return fmt::format("{}-{}", HttpStatusCode, Message);
    return IsSuccess() ? "" : fmt::format("200-{}-{}", EnumName(Code), Message);
}

Task<WebApiAnswer> PostToWebApi(std::string url, WebApiForm form, WebApiToken token) {
    // Stays in the coroutine's frame until the answer has come.
    const HttpRequest request{.url = std::move(url), .headers = Headers(token), .form = std::move(form)};
    const HttpAnswer answer =
        co_await WaitFor<HttpAnswer>([&](auto done) { HttpClient::Instance().Send(request, done); });
    co_return Read(answer);
}
