/*
 * Puts together a mailto link with the subject and body already filled in. Both public functions
 * make a subject that carries the sender's key, let Body collect the details about player, device
 * and game version, and pass the two texts to SendEmail, which looks up the recipient and opens
 * the link. The mail itself is left to the program that handles the link.
 */
#include "ui/common/email_util.h"

#include <date/date.h>

#include "config/loc.h"
#include "engine/device.h"
#include "engine/uri.h"
#include "framework/assets/version_manager.h"
#include "framework/settings/product_setting.h"
#include "framework/time_manager.h"
#include "framework/web/redirect_util.h"
#include "platform/third_platform.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/resident_backstage_data.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/common_message_box.h"

namespace {

// A missing user service counts like an empty key, so the subject and body can be built before the
// login too.
std::string SenderKey() {
    const auto* user = ServiceManager::Instance().GetService<UserService>();
    const std::string key = user ? user->Data().UserInfo.key() : "";
    return key.empty() ? "Unknown ID" : key;  // the key is empty before the login
}

// The published address wins over the built-in one. It is read anew for each mail, so a changed
// configuration applies to the next mail.
std::string Recipient() {
    const std::string published =
        BackstageDataManager::Instance().GetData<ResidentBackstageData>().GetGameConfig("feedback_email");
    return published.empty() ? ProductSetting::Instance().SupportEmail : published;
}

std::string Body(const CommonMessageErrorInfo* errorInfo) {
    const std::string line(63, '*');
    // Ten empty lines at the top leave the player room to write above the collected details.
    std::string body(10, '\n');
    body += Loc("LOC_FEEDBACK_EMAIL_TIPS") + "\n" + line + "\n";
    body += "Player ID: " + SenderKey() + "\n";
    body += "Device ID: " + DeviceId() + "\n";
    const TrackAnalysisManager& analytics = TrackAnalysisManager::Instance();
    body += "Other ID: " + analytics.DistinctId() + "/" + analytics.DeviceId() + "\n";
    body += "Device Platform: " + EnumName(EChannelType::GooglePlay) + "\n";
    body += "Game Version: " + VersionManager::Instance().GetClientVersionDesc() + "\n";
    // Without an error, both error lines are left out and the rest of the body stays the same.
    if (errorInfo) {
        body += fmt::format("Error Type: {} | ErrorCode:{}\n", errorInfo->Cmd, errorInfo->ErrorCode);
        body += "Error Details: " + errorInfo->ExtraError + "\n";
    }
    // Cut to whole seconds, since %T would otherwise print the fraction of a finer clock as well.
    const auto now = date::floor<std::chrono::seconds>(TimeManager::SystemUtcTime());
    return body + "Feedback Time(UTC+0): " + date::format("%m/%d/%Y %T", now) + "\n" + line + "\n";
}

// Subject and body must be escaped: a raw "&" or line break in them would end the field early or
// break the link.
void SendEmail(const std::string& subject, const std::string& body) {
    RedirectUtil::OpenURL("mailto:" + Recipient() + "?subject=" + EscapeForUri(subject) +
                          "&body=" + EscapeForUri(body));
}

}  // namespace

void EmailUtil::SendContactEmail() {
    SendEmail(Loc("LOC_FEEDBACK_EMAIL_SUBJECT", ProductSetting::Instance().ProductName, SenderKey()), Body(nullptr));
}

void EmailUtil::SendErrorEmail(const CommonMessageErrorInfo* errorInfo) {
    SendEmail(Loc("LOC_FEEDBACK_EMAIL_ERROR_SUBJECT", ProductSetting::Instance().ProductName, SenderKey(),
                  errorInfo ? errorInfo->Cmd : ""),
              Body(errorInfo));
}
