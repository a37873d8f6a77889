#include "ui/hangar/upgrade/ship_material_proxy.h"

#include <algorithm>

#include "items/ship_item_data.h"
#include "protocol/item/item_bag.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"

void ShipMaterialProxy::Show() {
    Listen(Service<UniversalBagService>().onChangedItemRsp, [this](const protocol::ItemChgNtfMsg& notice) {
        if (notice.source() == protocol::IcsResSupply) OnResUpdate.Raise();
    });
    RefreshAllShipsState();
}

void ShipMaterialProxy::KeepBeforeShip() { mBeforeShip = mShip->Clone(); }

// --- The list

void ShipMaterialProxy::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    mShip = ship;
    OnShipUpdate.Raise();
    ListMaterials();
}

void ShipMaterialProxy::SetShipSortType(ShipsOrderType sortType) {
    if (std::exchange(mShipSortType, sortType) != sortType) ListMaterials();
}

void ShipMaterialProxy::ListMaterials() {
    mSelected.clear();
    mMaterials = mShip ? FindMaterials() : ShipUpgradeItems();
    OnAllAvailableItemsUpdate.Raise();
    OnSelectedItemsUpdate.Raise();
}

void ShipMaterialProxy::RefreshAllShipsState() {
    if (!mShip) return;
    for (const ShipUpgradeItem& entry : mMaterials) entry->RefreshState();
    OnAllAvailableItemsUpdate.Raise();
}

// --- The selection

CommonItemList ShipMaterialProxy::SelectedItems() const {
    CommonItemList items;
    for (const ShipUpgradeItem& entry : mSelected) items.push_back(entry->Item);
    return items;
}

GivenUpShips ShipMaterialProxy::SelectedShips() const {
    GivenUpShips ships;
    for (const ShipUpgradeItem& entry : mSelected)
        if (const auto ship = entry->Ship()) ships.push_back({ship, entry->CrewsPrice});
    return ships;
}

void ShipMaterialProxy::SetItemSelected(const ShipUpgradeItem& entry, bool selected) {
    Pick(entry, selected);
    TellSelection();
}

void ShipMaterialProxy::Pick(const ShipUpgradeItem& entry, bool picked) {
    entry->State = picked ? ShipUpgradeItemModelState::Selected : ShipUpgradeItemModelState::None;
    if (!picked) std::erase(mSelected, ShipUpgradeItem(entry));
    else if (std::ranges::count(mSelected, entry) == 0) mSelected.push_back(entry);
}

void ShipMaterialProxy::TellSelection() {
    RefreshAllShipsState();
    OnSelectedItemsUpdate.Raise();
}
