// What a ship can be fed, and the experience and the price that come of what the player has picked.
#pragma once

#include "base/task.h"
#include "ui/hangar/upgrade/kept_teams.h"
#include "ui/hangar/upgrade/ship_material_proxy.h"

class ShipLvUpViewProxy : public ShipMaterialProxy {
public:
    using ShipMaterialProxy::ShipMaterialProxy;

    void SetShip(const std::shared_ptr<ShipItemData>& ship) override;

    bool IsOneKeyLvUp() const { return mIsOneKeyLvUp; }
    void SetIsOneKeyLvUp(bool value);  // on: lists only ships of low rank, and picks the spare ones, if there are any
    void SetShipSortType(ShipsOrderType sortType) override;  // keeps what one key has picked

    bool CheckCanSelectMoreItem() const override;
    bool IsCanLvUp() const;
    void SetExpWillBeMax(bool willBeMax) { mIsExpWillBeMax = willBeMax; }
    std::shared_ptr<UniversalItemData> GetLvUpItemCost() const;
    Task<bool> SendLvUpAck();  // whether she has been fed

    // --- Experience
    static int GetSingleXpItemProvideXp(const ShipItemData& ship, const ShipUpgradeItemModel& entry);
    static int GetXpItemProvideXp(const ShipItemData* ship, const ShipUpgradeItemModel& entry);
    static int GetTotalXp(const ShipItemData* ship, const ShipUpgradeItems& items,
                          const ShipUpgradeItemModel* exceptThis = nullptr);
    int CalculateMaxXpItemAmount(const ShipItemData& ship, const ShipUpgradeItemModel& entry) const;  // that is of use

private:
    ShipUpgradeItems FindMaterials() const override;
    void Pick(const ShipUpgradeItem& entry, bool picked) override;
    void PickAgain(const ShipUpgradeItems& entriesBefore);  // after the list was rebuilt
    bool IsLastLevelWaiting() const;                        // in the academy, for nothing
    bool IsLevelMax(const ShipUpgradeItems& items) const;
    Task<> OneKeySelectShipLvUpItem(ShipUpgradeItems pickedByHand = {});  // which stay when there is nobody to spare
    std::string PickSpareShips(const ShipIds& inTeams);                   // the text that tells why there are no more
    void DropNeedlessItems();

    bool mIsOneKeyLvUp = false, mIsExpWillBeMax = false;
};
