// The panels around a ship on the stage: nation, rarity, skills, attributes, and arrows to other ships. Each window
// that uses them has its own page of buttons.
#pragma once

#include <memory>

#include "ui/lobby/UI_ShipInfoBase_Layout.h"

class ShipItemData;
class UIShipInfoPanelView;
class UIWindow;
struct ship_info_raw;

namespace lobby {

class UI_ShipInfoBase : public UI_ShipInfoBase_Layout {
public:
    void BelongTo(UIWindow& window);  // call once; the top bar then shows the ship's name in this window

    void SetShip(const std::shared_ptr<ShipItemData>& ship, bool showAttrTips, bool showAttrDetail);
    void SetShipInfo(const ship_info_raw& ship);
    void ShowArrows(int index, int count);

private:
    UIShipInfoPanelView* mShipInfoPanelView = nullptr;
};

}  // namespace lobby
