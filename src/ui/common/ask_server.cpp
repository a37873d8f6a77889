/*
 * Waits for a reply and reduces it to an answer or null, with a message box for a refusal if the
 * caller wants one. Refusals and failures that the service manager reports open the same kind of
 * box.
 */
#include "ui/common/ask_server.h"

#include "ui/common/refusal_text.h"

namespace {

void ShowFailure(const ServiceFailure& failure) {
    CommonMessageBoxData::ShowErrorMessageBox(failure.Command, failure.Code, failure.TextKey, failure.Details,
                                              "LOC_ERROR", CommonMessageBoxType::ConfirmOkAndClose);
}

void ShowRefusal(uint16_t answerId, protocol::RetCode code, const std::string& textKey) {
    ShowFailure(
        {protocol::MessageName(answerId), code, textKey.empty() ? RefusalText(code) : textKey, RetCodeText(code)});
}

void ShowWait(const PlayerWaits* who, bool begins) {
    if (begins) UILoading::BeginWait(who);
    else UILoading::EndWait(who);
}

}  // namespace

AnyReply AskServer(AnyReply reply, uint16_t answerId, OnRefusal onRefusal) {
    // It lives in the coroutine's frame, so it lasts through the wait and ends on every return
    // path.
    const BusyIndicator busy;
    AnyAnswer answer = co_await reply;
    if (!answer) co_return nullptr;  // ui/account/connection_boxes.h shows the error
    const protocol::RetCode code = protocol::RetCodeOf(answerId, *answer);
    // With PassOn, a refusal comes back as an answer that is not null, so the caller must read its
    // code.
    if (onRefusal == OnRefusal::PassOn || code == protocol::RcOk) co_return answer;
    if (onRefusal == OnRefusal::ShowError) ShowRefusal(answerId, code, "");
    co_return nullptr;
}

GATHERED(ServiceManager& services) {
    services.onPlayerWaits.Add(&services, ShowWait);
    services.onRefusal.Add(&services, ShowRefusal);
    services.onFailure.Add(&services, ShowFailure);
}
