/*
 * Ties the platform's support desk to the player's login. Login stores the installed desk in
 * mDesk, ShowFAQs uses it, and logout gives it up. Without a desk, mDesk stays null and the other
 * methods have nothing to call.
 */
#include "services/account/support_service.h"

#include "base/log.h"
#include "platform/outside_sdks.h"
#include "platform/outside_setting.h"
#include "protocol/player/login.pb.h"
#include "services/service_manager.h"

namespace {

constexpr char kDeskConfiguration[] = R"({"enableLogging": true, "screenOrientation": 0})";
constexpr char kFaqConfiguration[] = R"json({
    "tags": ["foo", "bar"],
    "customIssueFields": {
        "joining_date": {"type": "date", "value": "1505927361535"},
        "stock_level": {"type": "n", "value": "1505"},
        "employee_name": {"type": "sl", "value": "Bugs helpshift"},
        "is_pro": {"type": "b", "value": "true"}
    },
    "customMetadata": {"greeting": "Hello, World!(2023)"}
})json";

}  // namespace

void HelpshiftService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    SupportDesk* desk = OutsideSdks::Instance().supportDesk.get();
    // A second login answer without a logout in between keeps the desk already installed.
    if (mDesk || !desk) return;
    RunAndLogErrors([&] {
        const OutsideSetting& setting = OutsideSetting::Instance();
        desk->Install(setting.SupportPlatformId, setting.SupportDomain, kDeskConfiguration);
        // Set between the two calls: if Install throws, mDesk stays null and a later login tries
        // again; if Login throws, logout still reaches the desk.
        mDesk = desk;
        desk->Login(std::to_string(answer.base_info().player_id()), answer.base_info().role().name());
    });
}

void HelpshiftService::ClearOnLogout() {
    if (SupportDesk* desk = std::exchange(mDesk, nullptr)) RunAndLogErrors([&] { desk->Logout(); });
}

bool HelpshiftService::ShowFAQs() {
    if (mDesk) mDesk->ShowFAQs(kFaqConfiguration);
    return mDesk;
}

SERVICE(HelpshiftService, 50)
