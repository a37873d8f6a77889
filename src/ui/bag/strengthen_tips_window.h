// A banner after a lost battle that suggests a ship to improve.
#pragma once

#include <optional>

#include "ui/framework/ui_window.h"
#include "ui/pop_tips/tips_controller.h"

namespace common {
class UI_StrengthenTips_Transition;
}

class ShipItemData;

struct StrengthenTipsData {
    std::shared_ptr<ShipItemData> Ship;
    // Decides where a click leads: to the crew page if true, otherwise to the ship's development
    // page.
    bool NeedInstallCrew = false;
};

class UIStrengthenTipsWindow : public WindowOf<common::UI_StrengthenTips_Transition>, public ITipsWindow {
public:
    void SetData(const TipsEvent& event) override;
    using UIWindow::SetData;
    void SetShip(std::optional<StrengthenTipsData> data);
    void OnTipsClick();
    // Static, so that a jump can finish without the banner.
    static void OnJumpEnd(UIWindow* window, const std::shared_ptr<ShipItemData>& ship);

private:
    void Init() override;

    // Kept for the later click. While it is empty, a click does nothing and the banner stays.
    std::optional<StrengthenTipsData> mStrengthenTipsData;
};
