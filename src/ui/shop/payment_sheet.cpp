/*
 * Shows a product with its price, and passes the player's choice to the request's callback when
 * the window is hidden.
 */
#include "ui/shop/payment_sheet.h"

#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_PaymentSheet.h"

void UIPaymentSheet::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Frame->m_Button_Close});
    const auto bind = [this](ui::Component& button, PaymentChoice choice) {
        button.onClick.Add(this, [this, choice] {
            // Must be set before Hide, because OnHide reports it.
            mChoice = choice;
            Hide();
        });
    };
    bind(*mMain->m_Button_Pay, PaymentChoice::Pay);
    bind(*mMain->m_Button_PayLater, PaymentChoice::PayLater);
    bind(*mMain->m_Button_Decline, PaymentChoice::Decline);
}

void UIPaymentSheet::SetData(std::any data) {
    mRequest = std::any_cast<PaymentRequest>(std::move(data));
    mMain->m_Product->SetText(mRequest.product);
    mMain->m_Price->SetText(mRequest.price);
}

void UIPaymentSheet::OnHide() {
    UIWindow::OnHide();
    // The request is taken out before its callback runs, so a callback that sets a new request
    // does not lose it.
    std::exchange(mRequest, {}).onChoice(mChoice);
}

WINDOW(UIPaymentSheet, .layer = UILayerOrder::MESSAGE_BOX)
