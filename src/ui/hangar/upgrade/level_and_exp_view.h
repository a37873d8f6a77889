// A ship's level and experience bar, which can preview additional experience.
#pragma once

#include "ui/framework/ui_view.h"

class ShipItemData;
class Tween;

namespace lobby {
class UI_ShipExp;
}

class UIShipLevelAndExpView : public ViewOf<lobby::UI_ShipExp> {
public:
    UIShipLevelAndExpView();

    void SetShip(const std::shared_ptr<ShipItemData>& ship);
    // Previews the experience. Returns a copy of the ship with it; null without a ship.
    std::shared_ptr<ShipItemData> AddExp(int exp);

private:
    void ShowStep(int addedExp);
    void ShowLevelAndExp(const ShipItemData& ship);
    void StopTween();

    std::shared_ptr<ShipItemData> mShipItemData;
    int mLastAddExp = 0;
    Ref<Tween> mTweener;
};
