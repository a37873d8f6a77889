// Handles a window's request: shows the busy indicator until the answer arrives, and a message box after an error.
//
//     Task<> UIMailWindow::Delete(uint64_t id) {
//         if (!co_await PlayerAgrees("LOC_MAIL_DELETE_CONFIRM")) co_return;
//         if (co_await AskServer(mService->SendDelMailReqMsg(id))) Refresh();
//     }
//
// At logout the task stops, and nothing is shown.
#pragma once

#include "services/player_waits.h"
#include "ui/common/common_message_box.h"
#include "ui/common/ui_loading.h"

enum class OnRefusal {
    ShowError,  // shows a box, returns nothing
    Ignore,     // returns nothing
    PassOn,     // returns the answer, whose code the caller checks
};

// The answer, or nothing. The result may be ignored, because the player has already seen the error.
template <class Answer>
struct ToldReply : Reply<Answer> {
    using Reply<Answer>::Reply;
};

AnyReply AskServer(AnyReply reply, uint16_t answerId, OnRefusal onRefusal);
template <class Answer>
ToldReply<Answer> AskServer(Reply<Answer> reply, OnRefusal onRefusal = OnRefusal::ShowError) {
    return AskServer(reply, kMessageId<Answer>, onRefusal);
}
