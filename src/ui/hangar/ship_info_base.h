// What lies over a ship on the stage: her nation, rarity and role, her skills and attributes, and arrows to others. Its
// pages bring the buttons of the window that it is in.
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
    void BelongTo(UIWindow& window);  // once: the top bar then names her above it

    void SetShip(const std::shared_ptr<ShipItemData>& ship, bool showAttrTips, bool showAttrDetail);
    void SetShipInfo(const ship_info_raw& ship);
    void ShowArrows(int index, int count);

private:
    UIShipInfoPanelView* mShipInfoPanelView = nullptr;
};

}  // namespace lobby
