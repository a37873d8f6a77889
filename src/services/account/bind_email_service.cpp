/*
 * Binds an email address to the account in two requests. SendEmail asks the server to send a code
 * to the pending address, and keeps the time that the server returns. CheckCode sends this time
 * back with the address and the player's code, and after a success the address counts as bound.
 * Events report the results.
 */
#include "services/account/bind_email_service.h"

#include "config/loc.h"
#include "framework/time_manager.h"
#include "protocol/player/connection.pb.h"
#include "services/account/account_web_api.h"
#include "services/account/login_service.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/player_waits.h"
#include "services/service_manager.h"

namespace {

std::string Url(const char* step) {
    return Service<LoginService>().Servers().CurrentServer.Host + "qel-client-api/bind_email/" + step;
}

// Shows the error to the player if the request failed. Returns whether it failed.
bool TellHttpError(const WebApiAnswer& answer) {
    // A missing answer has the status 404, so it is reported here too. Refusals that come with the
    // status 200 are left to the caller.
    if (answer.HttpStatusCode == 200) return false;
    ServiceManager::Instance().onFailure.Raise({"BindEmail", answer.HttpStatusCode, answer.Message, ""});
    return true;
}

}  // namespace

void BindEmailService::InitOnLogin(const protocol::PlayerLoginAckMsg&) {
    mEmailAddress = Service<LoginService>().LoginAuth().email_address();
    // At login, listeners only hear about accounts that already have an address.
    if (!HasBind()) return;
    TrackAnalysisManager::Instance().TryUpdateBoundEmail(mEmailAddress);
    Service<LoginService>().OnBindEmailListener.Raise();
}

void BindEmailService::ClearOnLogout() {
    mEmailAddress.clear();
    mTempEmailAddress.clear();
    mLastBindTime = 0;
}

Task<> BindEmailService::SendEmail() {
    // Lives until the coroutine ends, so it covers the whole wait for the answer.
    const PlayerWaits waits;
    const WebApiForm form{
        {"subject", Loc("LOC_EMAIL_SUBJECT")},
        {"main_text", Loc("LOC_EMAIL_MAIN_TEXT")},
        {"address", mTempEmailAddress},
        {"bind_time", std::to_string(TimeManager::Instance().ServerMillisecondUtcTimestamp())},
        {"acct_id", std::to_string(Service<LoginService>().LoginAuth().acct_id())},
    };
    const WebApiAnswer answer = co_await PostToWebApi(Url("send"), form, WebApiToken::None);
    if (TellHttpError(answer)) co_return;
    if (answer.IsSuccess()) {
        // The server's time, not the one in the form, is what CheckCode sends back.
        mLastBindTime = NumberOf(answer.Data, "bind_time");
        OnVerificationEmailSendFinish.Raise();
    } else if (answer.Code == LoginServerCode::EmailAddressInUse) {
        OnRefused.Raise("LOC_EMAIL_HAS_USED");
    } else if (answer.Code == LoginServerCode::InvalidEmailAddress) {
        OnRefused.Raise("LOC_INVALID_EMAIL_ADDRESS");
    }
}

Task<> BindEmailService::CheckCode(std::string code) {
    // The pending address must not change between the two requests, or the new address would go
    // out with the time of the earlier email.
    const WebApiForm form{
        {"address", mTempEmailAddress},
        {"bind_time", std::to_string(mLastBindTime)},
        {"acct_id", std::to_string(Service<LoginService>().LoginAuth().acct_id())},
        {"code", code},
    };
    const WebApiAnswer answer = co_await PostToWebApi(Url("code"), form, WebApiToken::None);
    if (TellHttpError(answer)) co_return;
    // Any refusal is shown to the player as an invalid code.
    if (!answer.IsSuccess()) co_return OnRefused.Raise("LOC_INVALID_CODE_TIP");
    // The bound address comes from the answer, not from mTempEmailAddress.
    mEmailAddress = TextOf(answer.Data, "email_address");
    OnVerificationCodeCheckSuccess.Raise();
    Service<LoginService>().OnBindEmailListener.Raise();
}

SERVICE(BindEmailService, 41)
