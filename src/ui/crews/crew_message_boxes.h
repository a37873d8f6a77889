// The questions before a crew or an accessory leaves a ship, which has a price. Each box sends its request and closes
// with the answer. Their callbacks are set after their data.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"

class CrewItemData;
class ShipItemData;

namespace lobby {
class UI_Crew_MessageBox_Change;
class UI_Crew_MessageBox_EatShip;
class UI_Crew_MessageBox_Remove;
class UI_Crew_MessageBox_Replace;
class UI_ReplaceItem;
}  // namespace lobby

// Into the bag.
class UICrewRemoveMessageBoxWindow : public WindowOf<lobby::UI_Crew_MessageBox_Remove> {
public:
    Callback<void(bool)> OnResultListener;  // false whenever it closes; after that true, if the crew has left

    using UIWindow::SetData;
    void SetData(const std::shared_ptr<ShipItemData>& ship, const std::shared_ptr<CrewItemData>& crew);
    void Hide() override;

private:
    void Init() override;
    Task<> OnConfirmButtonClick();

    std::shared_ptr<ShipItemData> mShip;
    std::shared_ptr<CrewItemData> mCrew;
};

// For one from the bag.
class UICrewChangeMessageBoxWindow : public WindowOf<lobby::UI_Crew_MessageBox_Change> {
public:
    using UIWindow::SetData;
    void SetData(const std::shared_ptr<ShipItemData>& ship, const std::shared_ptr<CrewItemData>& oldCrew,
                 const std::shared_ptr<CrewItemData>& newCrew);

private:
    void Init() override;
    Task<> OnConfirmButtonClick();

    std::shared_ptr<ShipItemData> mShipItemData;
    std::shared_ptr<CrewItemData> mOldCrew, mNewCrew;
};

// All of a ship that is about to be used up.
class UICrewEatShipMessageBoxWindow : public WindowOf<lobby::UI_Crew_MessageBox_EatShip> {
public:
    Callback<void(bool)> OnConfirm;  // true: she may be used, with or without her crews; false: they could not leave
    Callback<void()> OnCancel;

    void SetShip(const std::shared_ptr<ShipItemData>& ship);
    void OnClickDeviceBackButton() override { OnCancelButtonClick(); }

private:
    void Init() override;
    void SetPrice();
    void OnPutButtonClick();
    Task<> OnRemoveButtonClick();
    void OnCancelButtonClick();

    std::shared_ptr<ShipItemData> mShipItemData;
};

// To another ship, whose own goes into the bag.
class UICrewReplaceMessageBoxWindow : public WindowOf<lobby::UI_Crew_MessageBox_Replace> {
public:
    Callback<void()> OnReplace;

    using UIWindow::SetData;
    // The ship that it comes to, who holds the post there or null, and who comes.
    void SetData(const std::shared_ptr<ShipItemData>& ship, const std::shared_ptr<CrewItemData>& slotCrew,
                 const std::shared_ptr<CrewItemData>& replaceCrew);

private:
    void Init() override;
    void SetCrewItem(lobby::UI_ReplaceItem& cell, const std::shared_ptr<CrewItemData>& crew) const;
    Task<> OnConfirmButtonClick();

    std::shared_ptr<ShipItemData> mShipItemData;
    std::shared_ptr<CrewItemData> mSlotCrewItemData, mReplaceCrewItemData;
};
