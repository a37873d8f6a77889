// Materials for a ship's level-up, and the experience and price of those that the player has selected.
#pragma once

#include "base/task.h"
#include "ui/hangar/upgrade/kept_teams.h"
#include "ui/hangar/upgrade/ship_material_proxy.h"

class ShipLvUpViewProxy : public ShipMaterialProxy {
public:
    using ShipMaterialProxy::ShipMaterialProxy;

    void SetShip(const std::shared_ptr<ShipItemData>& ship) override;

    bool IsOneKeyLvUp() const { return mIsOneKeyLvUp; }
    void SetIsOneKeyLvUp(bool value);  // on: lists only ships of low rank, and selects the spare ones, if any
    void SetShipSortType(ShipsOrderType sortType) override;  // keeps the automatic selection

    bool CheckCanSelectMoreItem() const override;
    bool IsCanLvUp() const;
    void SetExpWillBeMax(bool willBeMax) { mIsExpWillBeMax = willBeMax; }
    std::shared_ptr<UniversalItemData> GetLvUpItemCost() const;
    Task<bool> SendLvUpAck();  // returns whether it succeeded

    // --- Experience
    static int GetSingleXpItemProvideXp(const ShipItemData& ship, const ShipUpgradeItemModel& entry);
    static int GetXpItemProvideXp(const ShipItemData* ship, const ShipUpgradeItemModel& entry);
    static int GetTotalXp(const ShipItemData* ship, const ShipUpgradeItems& items,
                          const ShipUpgradeItemModel* exceptThis = nullptr);
    int CalculateMaxXpItemAmount(const ShipItemData& ship, const ShipUpgradeItemModel& entry) const;  // up to the limit

private:
    ShipUpgradeItems FindMaterials() const override;
    void Pick(const ShipUpgradeItem& entry, bool picked) override;
    void PickAgain(const ShipUpgradeItems& entriesBefore);  // after the list was rebuilt
    bool IsLastLevelWaiting() const;                        // in the academy, free of charge
    bool IsLevelMax(const ShipUpgradeItems& items) const;
    Task<> OneKeySelectShipLvUpItem(ShipUpgradeItems pickedByHand = {});  // selected again if no ship is spare
    std::string PickSpareShips(const ShipIds& inTeams);  // returns the text that explains why there are no more
    void DropNeedlessItems();

    bool mIsOneKeyLvUp = false, mIsExpWillBeMax = false;
};
