// What a ship's blessing can be raised with, and what the player has picked. Each level takes a ship of her kind or a
// bundle of fragments, and she has no more levels than ascensions.
//
// A blessing's level id is its id * 100 + the level.
#pragma once

#include "base/task.h"
#include "items/ship_item_data.h"
#include "protocol/enums.pb.h"
#include "services/hangar/ship_order.h"
#include "ui/framework/while_shown.h"
#include "ui/hangar/upgrade/ship_upgrade_item_model.h"

struct ShipBlessingUpViewModel {
    std::shared_ptr<ShipItemData> Ship;
    std::shared_ptr<ShipItemData> BeforeShip;  // as she was at the last request
    ShipsOrderType ShipSortType = ShipsOrderType::RANK;
    CommonItemList SelectedBlessingUpItems;  // in the order of picking
    ShipUpgradeItems ShipBlessingUpItems;
    bool IsCanBlessingUp = false;
    int SelectedBlessingId = 0;  // hers, or the one that she is to get with her first level
};

class ShipBlessingUpViewProxy : public ViewProxy {
public:
    using ViewProxy::ViewProxy;

    Event<protocol::RetCode> OnShipBlessingUpgradeRsp, OnShipBlessingRsp, OnShipBlessingChangeRsp;
    Event<const std::shared_ptr<ShipItemData>&> OnShipUpdate;
    Event<const ShipUpgradeItems&> OnAllAvailableBlessingUpItemsUpdate;
    Event<const CommonItemList&> OnSelectedBlessingUpItemsUpdate;
    Event<> OnResUpdate;

    void Init() override;
    void Show();
    void Hide();

    // --- The ship and her blessing
    void SetShip(const std::shared_ptr<ShipItemData>& ship);
    const std::shared_ptr<ShipItemData>& Ship() const { return mModel.Ship; }
    const std::shared_ptr<ShipItemData>& BeforeShip() const { return mModel.BeforeShip; }
    bool IsShipNull() const { return !Ship(); }
    static bool IsLowRarityForBlessing(int rarity);  // true when there IS a blessing for it

    void SetSelectedBlessingLvId(int blessingId) { mModel.SelectedBlessingId = std::max(0, blessingId); }
    int GetSelectedBlessingSkillId() const { return mModel.SelectedBlessingId; }
    bool HasSelectedBlessingId() const { return GetSelectedBlessingLvId() > 0; }
    // With the level that the picked materials lead to; 0 for no blessing.
    int GetSelectedBlessingLvId() const { return GetSelectedBlessingLvId(mModel.SelectedBlessingId); }
    int GetSelectedBlessingLvId(int blessingId) const;

    // --- Materials
    ShipsOrderType ShipSortType() const { return mModel.ShipSortType; }
    void SetShipSortType(ShipsOrderType sortType);  // another one lists them anew
    void SetSortType(ShipsOrderType sortType) { mModel.ShipSortType = sortType; }
    const CommonItemList& SelectedBlessingUpItems() const { return mModel.SelectedBlessingUpItems; }
    int SelectedCount() const { return static_cast<int>(SelectedBlessingUpItems().size()); }
    bool IsCanBlessingUp() const { return mModel.IsCanBlessingUp; }
    bool CheckCanSelectMoreItem(bool& needHigherAscensionLevel) const;
    void SetShipBlessingUpItemSelected(const ShipUpgradeItem& entry, bool selected);
    void ClearSelectedShips();
    void RefreshAllShipsState();

    // --- Requests
    Task<> SendShipBlessingUpgradeReq();  // also for her first level
    Task<> SendShipBlessingChangeReq(int blessingId);
    int SelectedBlessingUpItemsCountCache = 0;  // of the last request

private:
    void SetFragmentSettings();
    void ListMaterials();
    void AddBundles(const CommonItemData& fragments);
    void RefreshFragmentState(ShipUpgradeItemModel& entry) const;
    void OnAnswer(protocol::RetCode code, const std::shared_ptr<ShipItemData>& changed, Event<protocol::RetCode>& told);

    ShipBlessingUpViewModel mModel;
    int CurrentBlessingFragId = 0, CurrentShipSpecifiedBlessingFragId = 0;
    int CurrentBlessingFragOneTimeCost = 0;  // 0 for a rarity without fragments
};
