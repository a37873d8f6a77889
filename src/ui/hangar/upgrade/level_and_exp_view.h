// A ship's level and the bar of its experience, with what it has learnt in training. The bar can run ahead to what the
// ship would have with more.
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
    std::shared_ptr<ShipItemData> AddExp(int exp);  // gives a copy of the ship that has it; null without a ship

private:
    void ShowStep(int addedExp);
    void ShowLevelAndExp(const ShipItemData& ship);
    void StopTween();

    std::shared_ptr<ShipItemData> mShipItemData;
    int mLastAddExp = 0;  // what the bar shows of it now
    Ref<Tween> mTweener;
};
