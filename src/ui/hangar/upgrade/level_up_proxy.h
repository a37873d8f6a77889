// What a ship can be fed, what the player has picked of it, and the experience and the price that come of that.
#pragma once

#include "base/task.h"
#include "services/hangar/ship_order.h"
#include "ui/framework/while_shown.h"
#include "ui/hangar/set_ship_item_data.h"
#include "ui/hangar/upgrade/ship_upgrade_item_model.h"

namespace protocol {
enum RetCode : int;
}

struct ShipLvUpViewModel {
    std::shared_ptr<ShipItemData> Ship;        // null while the page is hidden
    std::shared_ptr<ShipItemData> BeforeShip;  // a copy, from before the last request
    ShipsOrderType ShipSortType = ShipsOrderType::RANK;
    ShipUpgradeItems SelectedLvUpItems;  // in the order in which they were picked
    ShipUpgradeItems ShipLvUpItems;
    bool IsCanLvUp = false;
    bool IsExpWillBeMax = false;
    bool IsOneKeyLvUp = false;
};

class ShipLvUpViewProxy : public ViewProxy, public ISetShipItemData {
public:
    using ViewProxy::ViewProxy;

    void Show();
    void Hide() { mViewModel.Ship = nullptr; }

    const std::shared_ptr<ShipItemData>& Ship() const { return mViewModel.Ship; }
    const std::shared_ptr<ShipItemData>& BeforeShip() const { return mViewModel.BeforeShip; }
    const ShipUpgradeItems& SelectedLvUpItems() const { return mViewModel.SelectedLvUpItems; }
    CommonItemList SelectedMaterials() const;
    bool IsShipNull() const { return !Ship(); }
    bool IsCanLvUp() const { return mViewModel.IsCanLvUp; }
    bool IsOneKeyLvUp() const { return mViewModel.IsOneKeyLvUp; }

    // --- The list. Its entries are made anew with every ship, order and mode, and the selection ends.
    void SetShip(const std::shared_ptr<ShipItemData>& ship) override;
    ShipsOrderType ShipSortType() const { return mViewModel.ShipSortType; }
    void SetShipSortType(ShipsOrderType sortType);
    void SetSortType(ShipsOrderType sortType) { mViewModel.ShipSortType = sortType; }  // for the next ship
    void SetIsOneKeyLvUp(bool value);  // on: lists only ships of low rank, and picks the spare ones
    void RefreshAllShipsState();

    // --- The selection
    bool CheckCanSelectMoreItem() const;
    void SetShipLvUpItemSelected(const ShipUpgradeItem& entry, bool selected, bool dispatchEvent);
    void SetExpWillBeMax(bool willBeMax) { mViewModel.IsExpWillBeMax = willBeMax; }
    std::shared_ptr<UniversalItemData> GetLvUpItemCost() const;
    Task<> SendLvUpAck();

    // --- Experience
    static int GetSingleXpItemProvideXp(const ShipItemData& ship, const ShipUpgradeItemModel& entry);
    static int GetXpItemProvideXp(const ShipItemData* ship, const ShipUpgradeItemModel& entry);
    static int GetTotalXp(const ShipItemData* ship, const ShipUpgradeItems& items,
                          const ShipUpgradeItemModel* exceptThis = nullptr);
    int CalculateMaxXpItemAmount(const ShipItemData& ship, const ShipUpgradeItemModel& entry) const;  // that is of use

    Event<protocol::RetCode> OnLvUpRsp;
    Event<const ShipUpgradeItems&> OnAllAvailableLvUpItemsUpdate;
    Event<const ShipUpgradeItems*> OnSelectedLvUpItemsUpdate;  // null when it was cleared
    Event<> OnResUpdate, OnSetShip;
    Event<bool> OnOneKeyLvUpStateChange;

private:
    void SetLvUpItems();
    void ClearSelectedShips();
    void TellSelection();
    bool IsLevelMax(const ShipUpgradeItems& items) const;
    void OneKeySelectShipLvUpItem();
    void DropNeedlessItems();

    ShipLvUpViewModel mViewModel;
};
