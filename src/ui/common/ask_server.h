// What a window does around a request: the busy indicator while it is under way, and a box when it has failed.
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
    ShowError,  // gives nothing
    Ignore,     // gives nothing, without a box
    PassOn,     // gives the answer, whose code the caller looks at
};

// The answer, or nothing. Nobody needs to look at it: the player has been told.
template <class Answer>
struct ToldReply : Reply<Answer> {
    using Reply<Answer>::Reply;
};

AnyReply AskServer(AnyReply reply, uint16_t answerId, OnRefusal onRefusal);
template <class Answer>
ToldReply<Answer> AskServer(Reply<Answer> reply, OnRefusal onRefusal = OnRefusal::ShowError) {
    return AskServer(reply, kMessageId<Answer>, onRefusal);
}
