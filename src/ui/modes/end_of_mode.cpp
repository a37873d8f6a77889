/*
 * Ends the visit to a mode once it is no longer open: pop-ups are hidden first, then a message
 * appears whose confirmation calls leave.
 */
#include "ui/modes/end_of_mode.h"

#include "ui/common/common_message_box.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/framework/while_shown.h"

void HidePopUpsOfMode() {
    for (UIWindow* window : UIWindowManager::Instance().GetVisiblePopWindows(UILayerOrder::POP)) window->Hide();
}

void LeaveWhenOver(WhileShown& window, const Callback<bool()>& isOpen, const std::string& textId,
                   const Callback<void()>& leave) {
    // Captures copies, because the lambda runs after LeaveWhenOver has returned and its reference
    // parameters may be gone.
    const auto tell = [textId, leave] {
        HidePopUpsOfMode();
        CommonMessageBoxData().SetLocId("", textId, CommonMessageBoxType::Confirm, leave).Show();
    };
    if (!isOpen()) return window.After(0, tell);
    // A loading screen counts as staying, which holds the message back until loading is over.
    const auto stays = [isOpen] { return isOpen() || UILoading::IsShown(); };
    window.Watch(stays, [stays, tell] {
        // Asks again, so a watch that ends while the mode is still open shows no message.
        if (!stays()) tell();
    });
}
