// Resets all masteries of a ship and returns its scrolls. The first reset is free.
#pragma once

#include "base/task.h"
#include "items/ship_mastery_data.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_MasteryReset_Main_Transition;
}

class UIShipMasteryResetWindow : public WindowOf<lobby::UI_MasteryReset_Main_Transition> {
public:
    void SetData(std::any data) override;  // a shared_ptr<ShipMasteryData>

private:
    void Init() override;
    Task<> Reset();

    std::shared_ptr<ShipMasteryData> mShipMasteryData;
    bool mIsWaiting = false;
};
