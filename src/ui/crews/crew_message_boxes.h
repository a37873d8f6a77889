// The questions before a crew or an accessory leaves a ship, which has a price. All but the one about ships that are
// used up send their request and close with the answer. Their callbacks are set after their data.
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

// What it costs that these leave their ships, in the item that the first one is paid with.
std::shared_ptr<UniversalItemData> PriceOfComingAshore(const CrewList& leaving);
// The days on which it is free may end between the price that he has read and the deed. Then he is asked about the new
// one, together with what else he is about to pay.
Task<bool> PlayerStillPays(std::shared_ptr<UniversalItemData> price, int64_t agreed,
                           std::shared_ptr<UniversalItemData> besides = nullptr);

// Into the bag.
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

// All of ships that are about to be used up. It only asks: they leave when the ships do.
class UICrewEatShipMessageBoxWindow : public WindowOf<lobby::UI_Crew_MessageBox_EatShip> {
public:
    Callback<void(bool)> OnConfirm;  // true: the crews go ashore first; false: they are lost
    Callback<void()> OnCancel;

    void SetCrews(const CrewList& crews);
    void OnClickDeviceBackButton() override { OnCancelButtonClick(); }

private:
    void Init() override;
    void Answer(bool areSaved);
    void OnCancelButtonClick();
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
