#include "ui/common/ask_server.h"

#include "ui/common/common_message_box.h"
#include "ui/common/ui_loading.h"

AnyReply AskServer(AnyReply reply, uint16_t answerId, OnRefusal onRefusal) {
    const BusyIndicator busy;
    const auto answer = co_await reply;
    if (!answer) {
        if (!UICommonMessageBox::IsOpen())
            CommonMessageBoxData::ShowErrorMessageBox(protocol::MessageName(answerId), 0, "LOC_NETWORK_UNSTABLE",
                                                      "No answer", "LOC_ERROR",
                                                      CommonMessageBoxType::ConfirmOkAndClose);
        co_return nullptr;
    }
    const protocol::RetCode code = protocol::RetCodeOf(answerId, *answer);
    if (onRefusal == OnRefusal::PassOn || code == protocol::RcOk) co_return answer;
    if (onRefusal == OnRefusal::ShowError)
        CommonMessageBoxData::ShowErrorMessageBox(protocol::MessageName(answerId), code,
                                                  LocalizationManager::GetSystemErrorLoc(code), RetCodeText(code),
                                                  "LOC_ERROR", CommonMessageBoxType::ConfirmOkAndClose);
    co_return nullptr;
}
