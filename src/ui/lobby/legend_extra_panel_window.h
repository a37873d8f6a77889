// Explains the item that adds an extra ship to a summon, and shows how many the player owns.
#pragma once

#include "ui/common/ui_toast_window_base.h"

namespace lobby {
class UI_LegendExtraPanel_Main_Transition;
}

class UILegendExtraPanelMainWindow : public WindowOf<lobby::UI_LegendExtraPanel_Main_Transition, UIPlacedTipWindow> {
public:
    static constexpr int kItemId = 5;

    static void OpenOnClick(ui::Object& button);  // opens the tip below the button when it is clicked
    void Refresh();

private:
    void Init() override;
    void OnShow() override;
};
