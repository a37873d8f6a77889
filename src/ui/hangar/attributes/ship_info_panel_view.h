// A ship's skills and basic attributes.
#pragma once

#include "ui/framework/ui_view.h"
#include "ui/hangar/set_ship_item_data.h"

namespace lobby {
class UI_ShipInfo_Panel;
}

class UIShipAttrListView;

class UIShipInfoPanelView : public ViewOf<lobby::UI_ShipInfo_Panel>, public ISetShipItemData {
public:
    UIShipInfoPanelView();

    void SetShip(const std::shared_ptr<ShipItemData>& ship) override { SetShip(ship, true, true); }
    // showAttrTips adds a button that explains the attributes. With showAttrDetail, the explanation includes bonuses
    // from crews and buildings.
    void SetShip(const std::shared_ptr<ShipItemData>& ship, bool showAttrTips, bool showAttrDetail);

private:
    void Init() override;

    UIShipAttrListView* mShipAttrListView = nullptr;
};
