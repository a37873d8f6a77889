// What a window does around a request: the busy indicator while it is under way, and a box when it has failed.
//
//     Task<> UIMailWindow::Delete(uint64_t id) {
//         if (!co_await PlayerAgrees("LOC_MAIL_DELETE_CONFIRM")) co_return;
//         if (co_await AskServer(mService->SendDelMailReqMsg(id))) Refresh();
//     }
//
// At logout the task stops, and nothing is shown.
#pragma once

#include "services/session_service.h"
#include "ui/common/common_message_box.h"
#include "ui/common/ui_loading.h"

enum class OnRefusal {
    ShowError,  // gives nothing
    Ignore,     // gives nothing, without a box
    PassOn,     // gives the answer, whose code the caller looks at
};

template <class Answer>
protocol::RetCode RetCodeOf(const Answer& answer) {
    if constexpr (requires { answer.ret(); }) return static_cast<protocol::RetCode>(answer.ret());
    else if constexpr (requires { protocol::RetCode{answer.code()}; }) return answer.code();
    else if constexpr (requires { protocol::RetCode{answer.result()}; }) return answer.result();
    else return protocol::RcOk;
}

// Gives the answer, or nothing. Silence gets a box, unless one is open: that tells of the cause, and may be the only
// way on.
template <class Answer>
Reply<Answer> AskServer(Task<std::optional<Answer>> reply, OnRefusal onRefusal = OnRefusal::ShowError) {
    const BusyIndicator busy;
    std::optional<Answer> answer = co_await reply;
    if (!answer) {
        if (!UICommonMessageBox::IsOpen())
            CommonMessageBoxData::ShowErrorMessageBox(MessageName(typeid(Answer)), 0, "LOC_NETWORK_UNSTABLE",
                                                      "No answer", "LOC_ERROR",
                                                      CommonMessageBoxType::ConfirmOkAndClose);
    } else if (onRefusal != OnRefusal::PassOn && RetCodeOf(*answer) != protocol::RcOk) {
        if (onRefusal == OnRefusal::ShowError)
            CommonMessageBoxData::TryShowServerErrorMessageBox<Answer>(RetCodeOf(*answer), "LOC_ERROR");
        answer.reset();
    }
    co_return answer;
}
