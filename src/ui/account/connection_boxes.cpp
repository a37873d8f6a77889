/*
 * Turns the network's events into message boxes or a short warning. ShowConnectionBoxesFromNowOn
 * connects the handlers; after that each event picks its own box. A kick or a refused reconnection
 * leaves only quitting, a failed reconnection also offers a retry, and lag shows just the warning
 * effect.
 */
#include "ui/account/connection_boxes.h"

#include <google/protobuf/message_lite.h>

#include "engine/application.h"
#include "framework/text/markup_text.h"
#include "net/network_manager.h"
#include "net/socket_errors.h"
#include "protocol/player/connection.pb.h"
#include "ui/common/common_message_box.h"
#include "ui/common/notices/wifi_warning_effect.h"

namespace {

// Returns a text key, not the text itself. Reasons without a case of their own, including ones
// added to the protocol later, get the general error text.
const char* KickText(protocol::KickReason reason) {
    switch (reason) {
        case protocol::KickRelogin:
        case protocol::KickReconnectlogin: return "LOC_KICKED_FOR_RELOGIN";
        case protocol::KickManagement: return "LOC_KICKED_BY_MGR";
        default: return "LOC_KICKED_FOR_OP_ERROR";
    }
}

void ShowKick(const protocol::KickNtfMsg& message) {
    CommonMessageBoxData::ShowErrorMessageBox("KickNtfMsg", message.reason(), KickText(message.reason()),
                                              protocol::KickReason_Name(message.reason()), "LOC_ERROR",
                                              CommonMessageBoxType::Confirm, QuitApplication, {}, "LOC_QUIT");
}

// A refusal comes from the server, so trying again is not offered. If the socket failed, the
// confirm button raises another reconnection attempt and the cancel button quits.
void ShowFailedReconnection(bool isRefused, int errorCode) {
    if (isRefused) {
        CommonMessageBoxData::ShowErrorMessageBox("PlayerReconnectLoginAckMsg", errorCode, "LOC_RECONNECT_ERROR",
                                                  "AccountReconnectError:true", "LOC_ERROR",
                                                  CommonMessageBoxType::Confirm, QuitApplication, {}, "LOC_QUIT");
    } else {
        CommonMessageBoxData::ShowErrorMessageBox(
            "Socket", errorCode, "LOC_RECONNECT_FAILED", "SocketReconnectError:false", "LOC_ERROR",
            CommonMessageBoxType::ConfirmOkAndCancel,
            [] { NetworkManager::Instance().RaiseTryReconnectSystemEvent(kSocketAborted); }, QuitApplication,
            "LOC_RETRY", "LOC_QUIT");
    }
}

void ShowLostConnection(const SystemEvent& event) {
    // A disconnect that the client itself asked for needs no message.
    if (event.IsManuallyDisconnect) return;
    CommonMessageBoxData box;
    // The error text can contain characters that the box would read as markup, so it is escaped
    // before it is inserted.
    box.Message = fmt::format("{}\nError code : {} \n{}", Loc("LOC_NETWORK_DISCONNECT"), event.ErrorCode,
                              Utils::EscapeMarkup(event.ErrorMsg));
    box.SetConfirmButtonLocText("LOC_QUIT");
    box.onConfirm = QuitApplication;
    box.Show();
}

// Reports an unreadable message from the server, unless another message box is open two frames later.
Task<> ShowUnreadableMessage(uint16_t id) {
    // Gives a box for the same problem, such as a kick, two frames to open first; it then takes
    // the place of this less specific one.
    co_await WaitOn(Clock::Instance().frames, 2);
    if (UICommonMessageBox::IsOpen()) co_return;
    CommonMessageBoxData::ShowErrorMessageBox(protocol::MessageName(id), protocol::RcErr, "LOC_UNREADABLE_MESSAGE");
}

}  // namespace

void ShowConnectionBoxesFromNowOn() {
    auto& network = NetworkManager::Instance();
    network.onKicked.Add(&network, ShowKick);
    network.onReconnectFailed.Add(&network, ShowFailedReconnection);
    // The coroutine is started and not awaited, so the network code does not wait for the two
    // frames.
    network.onUnreadableMessage.Add(&network, [](uint16_t id) { ShowUnreadableMessage(id); });
    network.onLag.Add(&network, [] { UIWifiWarningEffect::ShowWifiWarning(); });
    auto& events = SystemEventManager::Instance();
    // Remove the listeners of an earlier call, because this function runs again when an update restarts the game.
    events.UnregisterEvent(EventType::DISCONNECTED, &network, &ShowLostConnection);
    // Event, owner and function must be the same as in the call that unregisters, or the old
    // listener would remain and the box would open twice after a restart.
    events.RegisterEvent(EventType::DISCONNECTED, &network, &ShowLostConnection);
    events.UnregisterEvent(EventType::TRY_RECONNECT, &network, &UIWifiWarningEffect::ShowWifiWarning);
    events.RegisterEvent(EventType::TRY_RECONNECT, &network, &UIWifiWarningEffect::ShowWifiWarning);
}
