// Shows fireworks when the player gets an extra ship from a summon. The window closes itself a few
// seconds after SetShip or SetIgnoreShip(true).
#pragma once

#include "ui/framework/ui_window.h"
#include "ui/hangar/ship_on_stage.h"

namespace lobby {
class UI_GachaExtraShipEffect;
}

class UIGachaExtraShipEffectWindow : public WindowOf<lobby::UI_GachaExtraShipEffect> {
public:
    Callback<void()> OnEffectPlayCompleted;

    UIGachaExtraShipEffectWindow();
    void SetShip(const std::shared_ptr<ShipItemData>& ship);
    void SetIgnoreShip(bool isIgnore);

private:
    void OnShow() override;
    void OnClickDeviceBackButton() override { End(); }
    void EndSoon();
    void End();

    ShipOnStage mShip;
};
