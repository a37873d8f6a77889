// The hangar's page for a ship's skills, auras and blessing.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_view.h"
#include "ui/hangar/set_ship_item_data.h"

namespace lobby {
class UI_ShipSkill_BlessingRow;
class UI_ShipSkill_Panel;
}  // namespace lobby

class UIShipSkillPanelView : public ViewOf<lobby::UI_ShipSkill_Panel>, public ISetShipItemData {
public:
    void SetShip(const std::shared_ptr<ShipItemData>& ship) override;

private:
    void RenderBlessing(lobby::UI_ShipSkill_BlessingRow& row);
    Task<> OnBlessingSkillItemClick();
    bool CanBeBlessed() const;
    void TryGotoShipDevelopWindow();

    std::shared_ptr<ShipItemData> mShipItem;
};
