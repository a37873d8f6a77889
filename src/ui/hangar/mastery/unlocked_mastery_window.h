// Explains a ship's masteries in a list beside the hangar's ships.
#pragma once

#include "items/ship_mastery_data.h"
#include "ui/common/ui_toast_window_base.h"

namespace lobby {
class UI_CurrenMasteriesPanel_Main_Transition;
}

class UIUnlockedMasteryWindow : public WindowOf<lobby::UI_CurrenMasteriesPanel_Main_Transition, UIToastWindowBase> {
public:
    void SetMasteryData(const std::shared_ptr<ShipMasteryData>& data);

    // More than a getter: it also sets mMaxY, so call it before GetSizeY.
    float GetSizeX();
    float GetSizeY(float y) const { return std::min(y, mMaxY); }

private:
    void Init() override;
    void OnShow() override;
    void OnBlankClicked(ui::EventContext& context) override { OnCloseClick(context); }
    void OnCloseClick(const ui::EventContext& context);

    // Init replaces these with sizes measured from the loaded layout.
    float TOP_HEIGHT = 60, ITEM_HEIGHT = 108, TEXT_HEIGHT = 79;
    // The height that the hangar leaves free above its bar for the ship order; 0 until GetSizeX
    // has run.
    float mMaxY = 0;
};
