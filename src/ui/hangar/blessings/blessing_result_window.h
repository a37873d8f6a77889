// Shows a blessing's new level and the ship's changed attributes.
#pragma once

#include "ui/common/ui_toast_window_base.h"

namespace lobby {
class UI_BlessingUpComplete_Transition;
}

class ShipItemData;

class UIShipBlessingUpAttributeChangedWindow
    : public WindowOf<lobby::UI_BlessingUpComplete_Transition, UIToastWindowBase> {
public:
    void SetShip(std::shared_ptr<ShipItemData> before, std::shared_ptr<ShipItemData> after);

    Event<> OnBlessingUpCompleteListener;  // raised when the window hides

private:
    void OnHide() override;
    void PlayFadeInAnimation(Callback<void()> onComplete) override;
    void OnFadeInCompleted() override;
    void OnBlankClicked(ui::EventContext& context) override;

    std::shared_ptr<ShipItemData> mBeforeShip, mAfterShip;
};
