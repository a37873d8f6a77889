/*
 * Declares the window that shows a ship before and after a rank-up, and tells its listeners when
 * it hides.
 */
#pragma once

#include "ui/common/ui_toast_window_base.h"

class ShipItemData;

namespace lobby {
class UI_ShipRankUpComplete_Transition;
}

class UIShipRankUpAttributeChangedWindow : public WindowOf<lobby::UI_ShipRankUpComplete_Transition, UIToastWindowBase> {
public:
    void SetShip(std::shared_ptr<ShipItemData> beforeShip, std::shared_ptr<ShipItemData> afterShip);

    Event<> OnRankUpCompleteListener;  // raised when the window hides

private:
    void OnShow() override;
    void OnHide() override;
    void PlayFadeInAnimation(Callback<void()> onComplete) override;
    void OnFadeInCompleted() override;
    void OnBlankClicked(ui::EventContext& context) override;

    std::shared_ptr<ShipItemData> mBeforeShip, mAfterShip;
    // Set when the window shows and cleared by the callback of the star animation, not by the
    // fade-in.
    bool mIsPlayingAnim = false;
};
