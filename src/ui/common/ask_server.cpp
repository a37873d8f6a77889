#include "ui/common/ask_server.h"

namespace {

void ShowFailure(const ServiceFailure& failure) {
    CommonMessageBoxData::ShowErrorMessageBox(failure.Command, failure.Code, failure.TextKey, failure.Details,
                                              "LOC_ERROR", CommonMessageBoxType::ConfirmOkAndClose);
}

void ShowRefusal(const std::type_info& answer, protocol::RetCode code, const std::string& textKey) {
    ShowFailure({MessageName(answer), code, textKey.empty() ? LocalizationManager::GetSystemErrorLoc(code) : textKey,
                 RetCodeText(code)});
}

void ShowWait(bool waits) {
    if (waits) UILoading::Show();
    else UILoading::Hide();
}

}  // namespace

void ShowSilence(const std::type_info& answer) {
    if (!UICommonMessageBox::IsOpen()) ShowFailure({MessageName(answer), 0, "LOC_NETWORK_UNSTABLE", "No answer"});
}

GATHERED(ServiceManager& services) {
    services.onPlayerWaits.Append(&services, ShowWait);
    services.onRefusal.Append(&services, ShowRefusal);
    services.onSilence.Append(&services, ShowSilence);
    services.onFailure.Append(&services, ShowFailure);
}
