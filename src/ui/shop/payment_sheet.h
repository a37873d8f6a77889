// What the player sees of a store that takes no real money: it says so, and he chooses how the payment goes. Closed, it
// is cancelled.
#pragma once

#include "base/names.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_PaymentSheet;
}

ENUM(PaymentChoice, Cancel, Pay, PayLater, Decline)

struct PaymentRequest {
    std::string product, price;  // as they are shown
    Callback<void(PaymentChoice)> onChoice;
};

class UIPaymentSheet : public WindowOf<lobby::UI_PaymentSheet> {
public:
    void SetData(std::any data) override;  // a PaymentRequest

private:
    void Init() override;
    void OnHide() override;

    PaymentRequest mRequest;
    PaymentChoice mChoice = PaymentChoice::Cancel;
};
