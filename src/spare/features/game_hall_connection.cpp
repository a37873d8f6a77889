/*
 * Exchanges JSON commands with the game hall over a WebSocket, mainly to start payments and
 * confirm them. SetSocket must come first, followed by ReConnect to open the socket. Pay sends the
 * order through SendMessageToHall, and the hall's later message reaches OnMessage, which passes
 * the current recharge id to the recharge service. Both directions are logged through WithoutKeys.
 */
#include "spare/features/game_hall_connection.h"

#include <nlohmann/json.hpp>

#include "base/log.h"
#include "engine/uri.h"
#include "platform/outside_setting.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"

void QQGameConnection::SetSocket(std::unique_ptr<HallSocket> socket) {
    mWebSocket = std::move(socket);
    mWebSocket->onMessage = Guard(this, &QQGameConnection::OnMessage);
    mWebSocket->onClosed = Unguarded([](const std::string& reason) { LogInfo("连接关闭：{}", reason); });
    mWebSocket->onError = Unguarded([](int statusCode, const std::string& message) {
        LogError("{}", statusCode == 0
                           ? ""
                           : fmt::format("Status Code from Server: {} and Message: {}", statusCode, message));
    });
}

void QQGameConnection::ReConnect() {
    // Does nothing after Close has released the socket; a new one must then be set.
    if (mWebSocket && !IsOpen()) mWebSocket->Open();
}

void QQGameConnection::Close() {
    // A socket that isn't open is kept, so ReConnect can still open it.
    if (!IsOpen()) return;
    mWebSocket->Close();
    mWebSocket.reset();
}

void QQGameConnection::Pay(const std::string& url_params) {
    const nlohmann::ordered_json parameters{
        {"action", "buy"},
        {"appid", OutsideSetting::Instance().HallAppId},
        {"goodstokenurl", url_params},
        {"openid", Openid},
        {"openkey", Key},
        {"sandbox", 1},
    };
    // The parameters become a JSON text of their own, which is escaped and sent as a string in the
    // outer JSON.
    SendMessageToHall(nlohmann::ordered_json{{"cmd", "pay"}, {"param", EscapeForUri(parameters.dump())}}.dump());
}

void QQGameConnection::SendMessageToHall(const std::string& cmd) {
    // The message is dropped, not queued for the next connection.
    if (!IsOpen()) return LogError("连接已断开，消息发送失败");
    mWebSocket->Send(cmd);
    LogInfo("发送请求：{}", WithoutKeys(cmd));
}

void QQGameConnection::OnMessage(const std::string& message) {
    LogInfo("收到大厅消息：{}", WithoutKeys(message));
    // Commands are recognised by a word anywhere in the message, so the order of the checks
    // decides if several occur.
    const auto says = [&](const char* word) { return message.find(word) != message.npos; };
    if (says("boss_key") || says("bring_to_top") || says("web_close")) return;
    // Uses the id held at this moment, so curRechargeId must not change while a payment is open.
    if (says("pay_close")) Service<RechargeService>().ConfirmQQGamePendingPay(curRechargeId);
    else if (!says("buy_vip_close")) LogError("未知的指令");
}

// Removes the account's keys from a text for the log. Also removes everything from the field "param" on, because the
// search for the keys doesn't find their escaped form in this field.
std::string QQGameConnection::WithoutKeys(std::string text) const {
    if (const size_t at = text.find("\"param\""); at != text.npos) text.replace(at, text.npos, "…");
    // The step of 3 skips the inserted stars. An empty key must be left out: it would match at
    // every position, and the text would grow without end.
    for (const std::string& key : {Key, Pfkey})
        for (size_t at = 0; !key.empty() && (at = text.find(key, at)) != text.npos; at += 3)
            text.replace(at, key.size(), "***");
    return text;
}
