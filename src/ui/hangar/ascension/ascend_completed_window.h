// Shows an ascended ship's stars and changed attributes.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_ShipAscend_Complete_Transition;
}

class ShipItemData;

class UIShipAscendCompletedWindow : public WindowOf<lobby::UI_ShipAscend_Complete_Transition> {
public:
    void SetWindow(const ShipItemData* shipItemData, int ascendLevelBefore);

    Event<> OnAscendCompleteListener;  // raised when the window hides

private:
    void Init() override;
    void OnHide() override;
    void PlayFadeInAnimation(Callback<void()> onComplete) override;
};
