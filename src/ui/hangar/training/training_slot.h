// A training slot: the ship, its progress, and the panel to unlock or upgrade the slot.
#pragma once

#include "base/task.h"
#include "ui/hangar/ship_basin_slot.h"

class TrainingShipData;
struct ship_train_raw;

namespace lobby {
class UI_ShipTrain_Item;
}

class UIShipTrainingSlot : public UIShipBasinSlot {
public:
    UIShipTrainingSlot(int slotIndex, lobby::UI_ShipTrain_Item& uiItem);

    lobby::UI_ShipTrain_Item& TrainItem() const { return mTrainItem; }
    Ship Trainee() const;  // available before the ship's model is loaded; null for an empty slot

    void UpdateShipData();
    void RefreshExp();

    Task<> OnUpgradeSlotButtonClick();
    Task<> OnUpgradeShipButtonClick();

private:
    void ShowTrainee();
    void ShowReady();
    void ShowSlotPanel();
    void SetUpgradeSlotButton();
    void SetEffect() override;

    lobby::UI_ShipTrain_Item& mTrainItem;
    std::shared_ptr<TrainingShipData> mTrainingShipData;
    const ship_train_raw* mNextTrainSlotRaw = nullptr;  // the slot's next level; null if it is locked or at its highest
};
