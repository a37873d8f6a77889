/*
 * Judges the responses of the server list and login requests and puts their fields into one line
 * of text for error messages.
 */
#include "services/login_records.h"

#include <fmt/core.h>

#include "services/account_web_api.h"

// HTTP status 200 is not enough, as the backend reports its own result in Code.
bool ServerListResponse::IsSuccess() const { return HttpStatusCode == 200 && Code == LoginServerOk; }

std::string ServerListResponse::ErrorMessage() const {
    return fmt::format("BackendCode:{} HttpStatusCode:{} Msg:{}", Code, HttpStatusCode, Message);
}

bool ServerLoginResponse::IsSuccess() const {
    // The socket and the platform code can fail separately from the web request.
    return HttpStatusCode == 200 && IsSocketConnected && Code == LoginServerOk && platformCode == PlatformCode::Ok;
}

std::string ServerLoginResponse::ErrorMessage() const {
    return fmt::format("BackendCode:{} HttpStatusCode:{} SocketConnected:{} PlatformCode:{} Msg:{}", Code,
                       HttpStatusCode, IsSocketConnected ? "True" : "False", static_cast<int>(platformCode), Message);
}
