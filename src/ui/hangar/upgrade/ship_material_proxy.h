// Materials for a ship's upgrade, and the player's selection. Each UIShipMaterialPage has a proxy, which also sends the
// request.
#pragma once

#include "services/hangar/ship_order.h"
#include "ui/framework/while_shown.h"
#include "ui/hangar/upgrade/ship_upgrade_item_model.h"
#include "ui/hangar/upgrade/ship_use_questions.h"

class ShipMaterialProxy : public ViewProxy {
public:
    using ViewProxy::ViewProxy;

    void Show();
    void Hide() { mShip = nullptr; }

    const std::shared_ptr<ShipItemData>& Ship() const { return mShip; }  // null while the page is hidden
    const std::shared_ptr<ShipItemData>& BeforeShip() const { return mBeforeShip; }
    bool IsShipNull() const { return !mShip; }

    // --- The list. Changing the ship or the order recreates the entries and clears the selection.
    virtual void SetShip(const std::shared_ptr<ShipItemData>& ship);
    ShipsOrderType ShipSortType() const { return mShipSortType; }
    virtual void SetShipSortType(ShipsOrderType sortType);
    void SetSortType(ShipsOrderType sortType) { mShipSortType = sortType; }  // takes effect with the next SetShip
    void RefreshAllShipsState();
    const ShipUpgradeItems& Materials() const { return mMaterials; }

    // --- The selection
    const ShipUpgradeItems& SelectedEntries() const { return mSelected; }  // in the order of selection
    CommonItemList SelectedItems() const;
    GivenUpShips SelectedShips() const;
    int SelectedCount() const { return static_cast<int>(mSelected.size()); }
    virtual bool CheckCanSelectMoreItem() const = 0;
    void SetItemSelected(const ShipUpgradeItem& entry, bool selected);

    Event<> OnShipUpdate;
    Event<> OnAllAvailableItemsUpdate;
    Event<> OnSelectedItemsUpdate;
    Event<> OnResUpdate;

protected:
    virtual ShipUpgradeItems FindMaterials() const = 0;  // only called if Ship() is not null
    void ListMaterials();

    virtual void Pick(const ShipUpgradeItem& entry, bool picked);  // call TellSelection afterwards to update the view
    void TellSelection();

    void KeepBeforeShip();  // call before a request, to save a copy of the ship in mBeforeShip

private:
    std::shared_ptr<ShipItemData> mShip, mBeforeShip;
    ShipsOrderType mShipSortType = ShipsOrderType::RANK;
    ShipUpgradeItems mMaterials, mSelected;
};
