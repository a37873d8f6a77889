#pragma once

#include "ui/battle/result/battle_result_window.h"

namespace battle {
class UI_Battle_Result_FleetSiege;
}

class UIFleetSiegeBattleResultWindow : public WindowOf<battle::UI_Battle_Result_FleetSiege, UIBattleResultWindow> {
public:
    void OnClickDeviceBackButton() override { Back(); }
    void Back();  // returns to the map; later calls have no effect

private:
    void Init() override;
    void OnShow() override;
};
