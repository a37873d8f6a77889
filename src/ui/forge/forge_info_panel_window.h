// Explains the chances of the forge.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_Forge_Info_Panel_Transition;
}

class UIForgeInfoPanelWindow : public WindowOf<lobby::UI_Forge_Info_Panel_Transition> {
    void Init() override;
};
