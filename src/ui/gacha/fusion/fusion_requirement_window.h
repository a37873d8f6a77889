// Shows what a ship still needs for its slot in a fusion.
#pragma once

#include "ui/framework/ui_window.h"

class ShipItemData;
struct fusion_need_ships_raw;

namespace lobby {
class UI_Fusion_Requirement;
}

class UIFusionRequirementWindow : public WindowOf<lobby::UI_Fusion_Requirement> {
public:
    static void Show(const std::shared_ptr<ShipItemData>& ship, const fusion_need_ships_raw& need);

    UIFusionRequirementWindow();
    // Show calls this once the window exists. It must run before the go button is used, because
    // that button passes on the ship stored here.
    void SetWindowData(const std::shared_ptr<ShipItemData>& selectShipItemData,
                       const fusion_need_ships_raw& needShipRaw);

private:
    void Init() override;
    void GoToShipyard();

    // Shared ownership keeps the ship alive for the go button.
    std::shared_ptr<ShipItemData> mSelectShip;
};
