/*
 * Leads the player through three pages: entering an address, entering the code, and the bound
 * address. The click handlers only pass input to BindEmailService; the page moves on when the
 * service raises its events. Each show starts from the service's current state, and each hide
 * clears the inputs.
 */
#include "ui/account/bind_email_window.h"

#include "services/account/bind_email_service.h"
#include "services/service_manager.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_BindEmail_Main_Transition.h"

namespace {

using EmailPage = lobby::UI_BindEmail_Main::Page_c1;

}  // namespace

void UIBindEmailWindow::Init() {
    UIWindow::Init();
    lobby::UI_BindEmail_Main& box = *mMain->m_BindEmail_Main;
    HideOnClick({box.m_Button_Close});
    box.m_Button_Confirm_Email->onClick.Add(this, &UIBindEmailWindow::OnConfirmEmailClick);
    box.m_Button_Confirm_Code->onClick.Add(this, &UIBindEmailWindow::OnConfirmCodeClick);
    // Both buttons lead back to the address page, from the code page or to replace a bound
    // address. The handler keeps a reference to the layout, which must live as long as its
    // buttons.
    for (ui::Object* button : {box.m_Button_Back, box.m_Button_Change})
        button->onClick.Add(this, [&box] { box.m_c1->SetSelectedPage(EmailPage::address); });
    box.m_InputBox_Email->SetInputTipsLocId("LOC_ENTER_EMAIL_TIPS");
    box.m_InputBox_VerifyCode->SetInputTipsLocId("LOC_ENTER_VERIFICATION_CODE_TIPS");
}

void UIBindEmailWindow::OnShow() {
    UIWindow::OnShow();
    // The code page opens on the service's event and not on the click, so a request that fails
    // leaves the player on the address page.
    Listen(Service<BindEmailService>().OnVerificationEmailSendFinish,
           [this] { mMain->m_BindEmail_Main->m_c1->SetSelectedPage(EmailPage::code); });
    Listen(Service<BindEmailService>().OnVerificationCodeCheckSuccess, &UIBindEmailWindow::ShowBoundAddress);
    ShowBoundAddress();
}

void UIBindEmailWindow::OnHide() {
    UIWindow::OnHide();
    // The window can be hidden before its layout is loaded, and then there are no inputs to clear.
    if (!IsLoaded()) return;
    mMain->m_BindEmail_Main->m_InputBox_Email->m_InputText->SetText("");
    mMain->m_BindEmail_Main->m_InputBox_VerifyCode->m_InputText->SetText("");
}

void UIBindEmailWindow::ShowBoundAddress() {
    mMain->m_BindEmail_Main->m_Address_Email->SetText(Service<BindEmailService>().EmailAddress());
    // Serves both the opening of the window and a successful code check, because the page depends
    // only on whether the service has a binding.
    mMain->m_BindEmail_Main->m_c1->SetSelectedPage(Service<BindEmailService>().HasBind() ? EmailPage::bound
                                                                                         : EmailPage::address);
}

void UIBindEmailWindow::OnConfirmEmailClick() {
    ui::Input& input = *mMain->m_BindEmail_Main->m_InputBox_Email->m_InputText;
    // The service takes the text first, and the check below reads its stored value. If that is
    // empty, no request is sent and the input is left as it is.
    Service<BindEmailService>().SetEmailAddress(input.GetText());
    if (Service<BindEmailService>().TempAddress().empty()) return Toast::ShowLocId("LOC_EMAIL_CANNOT_EMPTY");
    input.SetText("");
    Service<BindEmailService>().BackendSendBindEmail();
}

void UIBindEmailWindow::OnConfirmCodeClick() {
    ui::Input& input = *mMain->m_BindEmail_Main->m_InputBox_VerifyCode->m_InputText;
    // The text is read before the input is cleared, so a refused code has to be typed again in
    // full.
    Service<BindEmailService>().BackendCheckVerificationCode(input.GetText());
    input.SetText("");
}

// Refusals are heard for the service as a whole and not per show, so the toast does not depend on
// this window being open.
GATHERED(ServiceManager&) {
    auto& email = Service<BindEmailService>();
    email.OnRefused.Add(&email, [](const std::string& reasonKey) { Toast::ShowLocId(reasonKey); });
}

WINDOW(UIBindEmailWindow, .layer = UILayerOrder::POP, .blurred = true)
