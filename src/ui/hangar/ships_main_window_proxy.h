// The hangar's ships in the selected order, and the current one.
#pragma once

#include "items/crew_set.h"
#include "services/hangar/ship_order.h"
#include "ui/framework/while_shown.h"

// State behind the hangar window. Only the proxy changes it; others read it through Model().
struct ShipsMainWindowModel {
    ShipItemList Ships;
    // Null until a ship is selected and after ClearSelectedShip, so check it before use.
    std::shared_ptr<ShipItemData> CurrentShip;
    ShipsOrderType ShipSortType = ShipsOrderType::RANK;
    std::vector<CrewSetInfo> CrewSetInfos;
};

class ShipsMainWindowProxy : public ViewProxy {
public:
    using Ship = std::shared_ptr<ShipItemData>;
    using ViewProxy::ViewProxy;

    Event<const ShipItemList&, int> OnUpdateShips;  // passes the ships and the number of berths
    // Raised at the end of SetSelectShip, when the model already holds the ship and its crew sets.
    Event<const Ship&> OnShipSelected;
    Event<const std::vector<CrewSetInfo>&> OnCrewSetInfoUpdate;

    const ShipsMainWindowModel& Model() const { return mModel; }
    ShipsOrderType ShipSortType() const { return mModel.ShipSortType; }
    void SetShipSortType(ShipsOrderType order);
    void Show();
    void Hide();

    void SetShips();
    void SetDefaultSelectShip();
    void ShipSlotItemClick(const Ship& ship);  // nullptr keeps the selected ship, or else selects the first one
    void SetSelectShip(Ship ship);
    // Needs a current ship, since it reads the ship's id without a check.
    void SetCrewSetInfos();
    void ClearSelectedShip() { mModel.CurrentShip = nullptr; }
    void ReadAllNewReceivedShips();

    bool IsShipLocked(uint64_t id) const;
    bool IsShipLiked(uint64_t id) const;
    bool IsNewReceived(uint64_t id) const;
    bool IsCanBuyShip() const;
    bool IsHasNewShipScene() const;
    void ShipLockButtonClick(bool isLock);
    void ShipLikeButtonClick(bool isLike);

private:
    void RegisterMessageOnShow() override;
    // False without a current ship, which lets the crew listeners call SetCrewSetInfos without a
    // null check of their own.
    bool IsCurrent(uint64_t shipId) const { return mModel.CurrentShip && mModel.CurrentShip->Id() == shipId; }

    ShipsMainWindowModel mModel;
};
