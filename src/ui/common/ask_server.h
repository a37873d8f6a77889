// Sends a window's request: shows the busy indicator until the answer arrives, and errors in a message box.
//
//     Task<> UIMailWindow::Delete(uint64_t id) {
//         if (!co_await PlayerAgrees("LOC_MAIL_DELETE_CONFIRM")) co_return;
//         if (co_await AskServer(mService->SendDelMailReqMsg(id))) Refresh();
//     }
//
// A logout ends the task without a message.
#pragma once

#include "services/player_waits.h"
#include "ui/common/common_message_box.h"
#include "ui/common/ui_loading.h"

enum class OnRefusal {
    ShowError,  // a refusal opens a message box, and AskServer returns null
    Ignore,     // a refusal makes AskServer return null, without a message
    PassOn,     // AskServer returns the answer with the code of the refusal
};

// Returns null after an error. Callers may ignore the result, because the player has seen the error.
template <class Answer>
struct ToldReply : Reply<Answer> {
    using Reply<Answer>::Reply;
};

AnyReply AskServer(AnyReply reply, uint16_t answerId, OnRefusal onRefusal);
template <class Answer>
ToldReply<Answer> AskServer(Reply<Answer> reply, OnRefusal onRefusal = OnRefusal::ShowError) {
    return AskServer(reply, kMessageId<Answer>, onRefusal);
}
