// A ship's name plate: kind, colour, level and stars.
#pragma once

#include "ui/common/ui_toast_window_base.h"
#include "ui/hangar/set_ship_item_data.h"

namespace common {
class UI_ShipInformation;
}
namespace lobby {
class UI_ShipColorTips_Main;
}

struct ship_info_raw;

// Keeps the ship after drawing it, because a click on the colour icon needs it later.
class UIShipInformationView : public ViewOf<common::UI_ShipInformation>, public ISetShipItemData {
public:
    void SetShip(const std::shared_ptr<ShipItemData>& ship) override;

private:
    void Init() override;
    void OnShipColorIcon();

    // May be null; a click on the icon then opens nothing.
    std::shared_ptr<ShipItemData> mShipItemData;
};

// Holds no ship itself: the opener calls SetColor and SetPos on the shown window.
class UIShipColorTipsWindow : public WindowOf<lobby::UI_ShipColorTips_Main, UIPlacedTipWindow> {
public:
    void SetColor(const ship_info_raw& ship);
    void SetPos(const ui::Object& icon);  // places the window below the icon

private:
    void Init() override;
    void OnShow() override;
};
