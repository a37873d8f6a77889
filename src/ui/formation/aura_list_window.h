/*
 * Declares the pop-up that lists a team's auras; its caller passes the slots and battle mode
 * through InitAuraList.
 */
#pragma once

#include "ui/common/ui_toast_window_base.h"
#include "ui/formation/formation_model.h"

namespace lobby {
class UI_AuraInfo_Panel;
}

class UIAuraListToastWindow : public WindowOf<lobby::UI_AuraInfo_Panel, UIToastWindowBase> {
public:
    void InitAuraList(const FormationSlots& slots, protocol::BattleModeType mode);

private:
    void OnBlankClicked(ui::EventContext& context) override;
};
