// The payment window of the sandbox store, which takes no real money. The player chooses whether the payment succeeds.
#pragma once

#include "base/names.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_PaymentSheet;
}

ENUM(PaymentChoice, Cancel, Pay, PayLater, Decline)

struct PaymentRequest {
    std::string product, price;  // already formatted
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
