// Windows that sell mastery scrolls, or lead to the special action in which the player can win them.
#pragma once

#include "base/task.h"
#include "items/ship_mastery_data.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_MasteryBuyAll_Main_Transition;
class UI_MasteryResLack_Main_Transition;
}  // namespace lobby

class UIShipMasteryBuyAllResWindow : public WindowOf<lobby::UI_MasteryBuyAll_Main_Transition> {
public:
    void SetMasteryData(std::shared_ptr<ShipMasteryData> data);

private:
    void Init() override;
    Task<> Buy();

    std::shared_ptr<ShipMasteryData> mShipMasteryData;
};

class UIShipMasteryResLackWindow : public WindowOf<lobby::UI_MasteryResLack_Main_Transition> {
public:
    void SetMasteryData(const ShipMasteryItemData& node, Callback<void()> onGo);

private:
    void Init() override;
    void OnGoClick();

    Callback<void()> mOnGoListener;  // called when the player leaves to win scrolls
};
