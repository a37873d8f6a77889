/*
 * Switches between a page for requesting deletion and a page that counts down to it, depending on
 * the login service's account data. A request passes through the typed keyword, the fleet check
 * and a confirmation before it reaches the server. A cancellation needs only the confirmation.
 * After a successful answer the page is chosen again from the same data.
 */
#include "ui/account/delete_account_window.h"

#include "config/loc.h"
#include "config/system_config.h"
#include "framework/time_manager.h"
#include "services/account/account_web_api.h"
#include "services/account/login_service.h"
#include "services/fleet/fleet_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/player_agrees.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_DeletionAccount_Panel_Transition.h"

namespace {

// Upper limit for showing the busy indicator, 15 seconds.
constexpr int kLongestBusyMilliseconds = 15'000;

}  // namespace

lobby::UI_DeletionAccount_Panel& UIDeleteAccountWindow::Panel() const { return *mMain->m_DeletionAccountConfirm_Panel; }

void UIDeleteAccountWindow::Init() {
    UIWindow::Init();
    HideOnClick({Panel().m_Bg->m_Button_Close});
    Panel().m_ConfirmDelete->onClick.Add(this, [this] { OnDeleteClick(); });
    Panel().m_CancelDelete->onClick.Add(this, [this] { OnCancelClick(); });
    // Runs on each change of the text, so the button is enabled only while the input equals the
    // keyword exactly, including case and spaces.
    Panel().m_InputBox->m_InputText->onChanged.Add(
        this, [this] { Panel().m_ConfirmDelete->SetEnabled(Panel().m_InputBox->m_InputText->GetText() == mKeyword); });

    mKeyword = Loc("LOC_DELETE_ACCOUNT_KEY_WORD");
    // Integer division drops a part of a day: 1,296,000 seconds give 15 days, but 100,000 seconds
    // give 1.
    const int days = SystemConfig::DeleteAccountCountDownSecond / kSecondsOfDay;
    Panel().m_Tips1->SetText(Loc("LOC_DELETE_ACCOUNT_CONFIRM_TIPS_1", days));
    Panel().m_Tips2->SetText(Loc("LOC_DELETE_ACCOUNT_CONFIRM_TIPS_2", mKeyword));
    Panel().m_InputBox->SetInputTipsStr(Loc("LOC_DELETE_ACCOUNT_INPUT_TIPS", mKeyword));
}

void UIDeleteAccountWindow::OnShow() {
    UIWindow::OnShow();
    UpdateAccountState();
}

void UIDeleteAccountWindow::OnHide() {
    UIWindow::OnHide();
    // Removes the indicator of a request that is still running when the window closes.
    mBusy.reset();
}

void UIDeleteAccountWindow::UpdateAccountState() {
    using Page = lobby::UI_DeletionAccount_Panel::Page_c1;
    const LoginInfo& info = Service<LoginService>().Servers().ServerLoginInfo;
    Panel().m_c1->SetSelectedPage(info.IsDeletingAccount ? Page::pending : Page::request);
    if (info.IsDeletingAccount)
        return CountDown(*Panel().m_CountDownTips,
                         {.until = info.DeletingTimeStamp, .key = "LOC_DELETE_ACCOUNT_COUNTDOWN"});
    // A countdown may still be running from before a cancellation.
    StopCountDown(*Panel().m_CountDownTips);
    Panel().m_InputBox->m_InputText->SetText("");
    // The input has just been emptied, so the button must start disabled until the keyword is
    // typed.
    Panel().m_ConfirmDelete->SetEnabled(false);
}

Task<> UIDeleteAccountWindow::OnDeleteClick() {
    // A fleet member gets only the explanation; the confirmation and the request are skipped.
    if (Service<FleetService>().IsPlayerJoinFleet())
        CommonMessageBoxData().SetLocId("", "LOC_CANNOT_DELETE_ACCOUNT_TIPS").Show();
    else if (co_await PlayerAgrees("LOC_DELETE_ACCOUNT_TIPS", "LOC_DELETE_ACCOUNT")) co_await ChangeDeletion(true);
}

Task<> UIDeleteAccountWindow::OnCancelClick() {
    if (co_await PlayerAgrees("LOC_DELETE_ACCOUNT_CANCEL_TIPS_2", "LOC_DELETE_ACCOUNT_CANCEL_TITILE"))
        co_await ChangeDeletion(false);
}

Task<> UIDeleteAccountWindow::ChangeDeletion(bool deletes) {
    // The indicator ends with the answer, after the time limit or when the window hides, whichever
    // comes first. The last two do not cancel the request, whose answer is still handled below.
    mBusy.emplace();
    After(kLongestBusyMilliseconds, [this] { mBusy.reset(); });
    const WebApiAnswer answer = co_await Service<LoginService>().ChangeDeletion(deletes);
    mBusy.reset();
    // A box opens here only for status 200 with an error code, which means that the server was
    // reached and refused the change.
    if (answer.IsSuccess()) UpdateAccountState();
    else if (answer.HttpStatusCode == 200)
        CommonMessageBoxData()
            .Set("", Loc("LOC_SERVER_ERROR_CODE", static_cast<int>(answer.Code), EnumName(answer.Code)))
            .Show();
}

WINDOW(UIDeleteAccountWindow, .layer = UILayerOrder::POP, .blurred = true)
