// The row of training slots.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_view.h"
#include "ui/hangar/training/training_slot.h"

namespace lobby {
class UI_Train_Main;
}

class UITrainingView : public ViewOf<lobby::UI_Train_Main> {
public:
    UITrainingView();

    void UpdateAllShipSlot();  // call after downloading the ships' models
    void UpdateSlot(int index);
    UIShipTrainingSlot* GetTrainSlot(int slot) const;  // null if there is none

private:
    void Init() override { InitTrainSlots(); }
    void InitTrainSlots();
    void OnShow() override;
    void OnHide() override;
    void OnTimerUpdate();

    Task<> OnSlotItemClick(UIShipTrainingSlot& slot);
    Task<> OnSelectShip(UIShipTrainingSlot& slot, std::shared_ptr<ShipItemData> ship);

    std::vector<std::unique_ptr<UIShipTrainingSlot>> mShipTrainSlotList;
};
