// What a ship at its level limit can use up for its next rank, and what the player has picked: as many as its rank.
#pragma once

#include "base/task.h"
#include "services/hangar/ship_order.h"
#include "ui/framework/while_shown.h"
#include "ui/hangar/set_ship_item_data.h"
#include "ui/hangar/upgrade/ship_upgrade_item_model.h"

namespace protocol {
enum RetCode : int;
}

struct ShipRankUpViewModel {
    std::shared_ptr<ShipItemData> Ship;        // null while the page is hidden
    std::shared_ptr<ShipItemData> BeforeShip;  // a copy, from before the last request
    ShipsOrderType ShipSortType = ShipsOrderType::RANK;
    CommonItemList SelectedRankUpItems;  // in the order in which they were picked
    ShipUpgradeItems ShipRankUpItems;
    bool IsCanRankUp = false;
};

class ShipRankUpViewProxy : public ViewProxy, public ISetShipItemData {
public:
    using ViewProxy::ViewProxy;

    void Show();
    void Hide() { mViewModel.Ship = nullptr; }

    const std::shared_ptr<ShipItemData>& Ship() const { return mViewModel.Ship; }
    const std::shared_ptr<ShipItemData>& BeforeShip() const { return mViewModel.BeforeShip; }
    const CommonItemList& SelectedRankUpItems() const { return mViewModel.SelectedRankUpItems; }
    bool IsShipNull() const { return !Ship(); }
    bool IsCanRankUp() const { return mViewModel.IsCanRankUp; }

    // --- The list. Its entries are made anew with every ship and order, and the selection ends.
    void SetShip(const std::shared_ptr<ShipItemData>& ship) override;
    ShipsOrderType ShipSortType() const { return mViewModel.ShipSortType; }
    void SetShipSortType(ShipsOrderType sortType);
    void SetSortType(ShipsOrderType sortType) { mViewModel.ShipSortType = sortType; }  // for the next ship
    void RefreshAllShipsState();

    // --- The selection
    bool CheckCanSelectMoreItem() const;
    void SetShipRankUpItemSelected(const ShipUpgradeItem& entry, bool selected);
    Task<> SendRankUpAck();

    Event<protocol::RetCode> OnShipRankUpRsp;
    Event<const std::shared_ptr<ShipItemData>&> OnShipUpdate;
    Event<const ShipUpgradeItems&> OnAllAvailableRankUpItemsUpdate;
    Event<const CommonItemList*> OnSelectedRankUpItemsUpdate;  // null when it was cleared
    Event<> OnResUpdate;

private:
    void SetRankUpItems();
    void ClearSelectedShips();

    ShipRankUpViewModel mViewModel;
};

bool IsReadyToRankUp(const ShipItemData& ship);
