// What a ship can use up for an upgrade, and what the player has picked of it. Each UIShipMaterialPage has a proxy that
// finds the materials, says how many are taken, and asks the server.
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

    // --- The list. Its entries are made anew with every ship and order, and the selection ends.
    virtual void SetShip(const std::shared_ptr<ShipItemData>& ship);
    ShipsOrderType ShipSortType() const { return mShipSortType; }
    virtual void SetShipSortType(ShipsOrderType sortType);
    void SetSortType(ShipsOrderType sortType) { mShipSortType = sortType; }  // for the next ship
    void RefreshAllShipsState();
    const ShipUpgradeItems& Materials() const { return mMaterials; }

    // --- The selection
    const ShipUpgradeItems& SelectedEntries() const { return mSelected; }  // in the order in which they were picked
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
    virtual ShipUpgradeItems FindMaterials() const = 0;  // only called with a ship
    void ListMaterials();

    virtual void Pick(const ShipUpgradeItem& entry, bool picked);  // tells nobody
    void TellSelection();

    void KeepBeforeShip();  // a copy of her, before a request

private:
    std::shared_ptr<ShipItemData> mShip, mBeforeShip;
    ShipsOrderType mShipSortType = ShipsOrderType::RANK;
    ShipUpgradeItems mMaterials, mSelected;
};
