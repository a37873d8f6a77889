// Unlocks a mastery. Asks for confirmation before the player begins a second branch, which locks the third.
#pragma once

#include "base/task.h"
#include "items/ship_mastery_data.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_MasteryBranchUnlock_Main_Transition;
class UI_MasteryUnlock_Main_Transition;
}  // namespace lobby

class UIShipMasteryUnlockWindow : public WindowOf<lobby::UI_MasteryUnlock_Main_Transition> {
public:
    void SetMasteryData(std::shared_ptr<ShipMasteryData> data, const ShipMasteryItemData& node);
    void UpdateInfo();  // call ShipMasteryData::RefreshData first

private:
    void Init() override;
    void OnShow() override;
    void SetUI();
    std::string UnlockTips() const;  // why the mastery cannot be unlocked; may be empty
    void OnUnlockClick();
    void OnBuyAllClick();
    Task<> Unlock();

    std::shared_ptr<ShipMasteryData> mShipMasteryData;
    ShipMasteryItemData mMasteryItemData;
};

class UIMasteryBranchUnlockWindow : public WindowOf<lobby::UI_MasteryBranchUnlock_Main_Transition> {
public:
    void SetMasteryData(std::shared_ptr<ShipMasteryData> data, const ShipMasteryItemData& node);

private:
    void Init() override;
    Task<> Unlock();

    std::shared_ptr<ShipMasteryData> mShipMasteryData;
    ShipMasteryItemData mShipMasteryItemData;
};
