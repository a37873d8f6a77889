// Two boxes that explain crew levels. No screen uses the second one yet.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_CrewUpgrade_Desc_Panel;
class UI_UpgradeInstant_Tips_Panel_Transition;
}  // namespace lobby

class UICrewInstantUpgradeTipsWindow : public WindowOf<lobby::UI_UpgradeInstant_Tips_Panel_Transition> {
    void Init() override;
};

class UICrewUpgradeDescWindow : public WindowOf<lobby::UI_CrewUpgrade_Desc_Panel> {
    void Init() override;
};
