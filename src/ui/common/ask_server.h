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

// Unless a box is open: that tells of the cause, and may be the only way on.
void ShowSilence(const std::type_info& answer);

// Gives the answer, or nothing.
template <class Answer>
Reply<Answer> AskServer(Task<std::optional<Answer>> reply, OnRefusal onRefusal = OnRefusal::ShowError) {
    const BusyIndicator busy;
    std::optional<Answer> answer = co_await reply;
    if (!answer) {
        ShowSilence(typeid(Answer));
    } else if (onRefusal != OnRefusal::PassOn && RetCodeOf(*answer) != protocol::RcOk) {
        if (onRefusal == OnRefusal::ShowError)
            CommonMessageBoxData::TryShowServerErrorMessageBox<Answer>(RetCodeOf(*answer), "LOC_ERROR");
        answer.reset();
    }
    co_return answer;
}
