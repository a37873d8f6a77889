// Fireworks for some seconds: a summon has brought a second ship. Its opener calls SetShip or SetIgnoreShip.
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
    void SetShip(const std::shared_ptr<ShipItemData>& ship);  // she is shown behind it
    void SetIgnoreShip(bool isIgnore);

private:
    void OnShow() override;
    void OnClickDeviceBackButton() override { End(); }  // the summon goes on
    void EndSoon();
    void End();

    ShipOnStage mShip;
};
