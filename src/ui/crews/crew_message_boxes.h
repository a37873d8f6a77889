// Boxes that ask for confirmation before the player pays to remove a crew or accessory from a ship. All except
// UICrewEatShipMessageBoxWindow also send the request.
#pragma once

#include "base/task.h"
#include "items/crew_item_data.h"
#include "ui/framework/ui_window.h"

class ShipItemData;
class UniversalItemData;

namespace lobby {
class UI_Crew_MessageBox_Change;
class UI_Crew_MessageBox_EatShip;
class UI_Crew_MessageBox_Remove;
class UI_Crew_MessageBox_Replace;
class UI_ReplaceItem;
}  // namespace lobby

// Returns the price of removing these crews from their ships.
std::shared_ptr<UniversalItemData> PriceOfComingAshore(const CrewList& leaving);
// If the price has risen above `agreed`, asks whether the player still wants to pay.
Task<bool> PlayerStillPays(std::shared_ptr<UniversalItemData> price, int64_t agreed,
                           std::shared_ptr<UniversalItemData> besides = nullptr);

// Moves a crew from a ship into the bag.
class UICrewRemoveMessageBoxWindow : public WindowOf<lobby::UI_Crew_MessageBox_Remove> {
public:
    using UIWindow::SetData;
    void SetData(const std::shared_ptr<ShipItemData>& ship, const std::shared_ptr<CrewItemData>& crew);

private:
    void Init() override;
    Task<> OnConfirmButtonClick();

    std::shared_ptr<ShipItemData> mShip;
    std::shared_ptr<CrewItemData> mCrew;
};

// Replaces a crew with one from the bag.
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

// Asks what happens to the crews on ships that an upgrade or a fusion is about to consume.
class UICrewEatShipMessageBoxWindow : public WindowOf<lobby::UI_Crew_MessageBox_EatShip> {
public:
    Callback<void(bool)> OnConfirm;  // true: move the crews to the bag before the ships are consumed; false: lose them
    Callback<void()> OnCancel;

    void SetCrews(const CrewList& crews);
    void OnClickDeviceBackButton() override { OnCancelButtonClick(); }

private:
    void Init() override;
    void Answer(bool areSaved);
    void OnCancelButtonClick();
};

// Moves a crew to another ship, and that ship's crew into the bag.
class UICrewReplaceMessageBoxWindow : public WindowOf<lobby::UI_Crew_MessageBox_Replace> {
public:
    Callback<void()> OnReplace;

    using UIWindow::SetData;
    // Takes the destination ship, the current crew of its post (or null), and the new crew.
    void SetData(const std::shared_ptr<ShipItemData>& ship, const std::shared_ptr<CrewItemData>& slotCrew,
                 const std::shared_ptr<CrewItemData>& replaceCrew);

private:
    void Init() override;
    void SetCrewItem(lobby::UI_ReplaceItem& cell, const std::shared_ptr<CrewItemData>& crew) const;
    Task<> OnConfirmButtonClick();

    std::shared_ptr<ShipItemData> mShipItemData;
    std::shared_ptr<CrewItemData> mSlotCrewItemData, mReplaceCrewItemData;
};
