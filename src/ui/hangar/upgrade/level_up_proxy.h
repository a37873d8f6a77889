// Materials for a ship's level-up, with their experience and price.
#pragma once

#include "base/task.h"
#include "ui/hangar/upgrade/kept_teams.h"
#include "ui/hangar/upgrade/ship_material_proxy.h"

class ShipLvUpViewProxy : public ShipMaterialProxy {
public:
    using ShipMaterialProxy::ShipMaterialProxy;

    void SetShip(const std::shared_ptr<ShipItemData>& ship) override;

    bool IsOneKeyLvUp() const { return mIsOneKeyLvUp; }
    void SetIsOneKeyLvUp(bool value);  // true selects suitable materials automatically
    void SetShipSortType(ShipsOrderType sortType) override;

    bool CheckCanSelectMoreItem() const override;
    bool IsCanLvUp() const;
    void SetExpWillBeMax(bool willBeMax) { mIsExpWillBeMax = willBeMax; }
    std::shared_ptr<UniversalItemData> GetLvUpItemCost() const;
    Task<bool> SendLvUpAck();  // returns whether the request succeeded

    // --- Experience
    static int GetSingleXpItemProvideXp(const ShipItemData& ship, const ShipUpgradeItemModel& entry);
    static int GetXpItemProvideXp(const ShipItemData* ship, const ShipUpgradeItemModel& entry);
    static int GetTotalXp(const ShipItemData* ship, const ShipUpgradeItems& items,
                          const ShipUpgradeItemModel* exceptThis = nullptr);
    // Returns how many units of the item the ship can use until its level limit.
    int CalculateMaxXpItemAmount(const ShipItemData& ship, const ShipUpgradeItemModel& entry) const;

private:
    ShipUpgradeItems FindMaterials() const override;
    void Pick(const ShipUpgradeItem& entry, bool picked) override;
    void PickAgain(const ShipUpgradeItems& entriesBefore);  // restores the selection after the list was rebuilt
    // Returns whether the experience gained in training is enough to reach the ship's level limit.
    bool IsLastLevelWaiting() const;
    bool IsLevelMax(const ShipUpgradeItems& items) const;
    // Selects ships that the player does not need. If there are none, selects pickedByHand again.
    Task<> OneKeySelectShipLvUpItem(ShipUpgradeItems pickedByHand = {});
    // Selects ships that the player does not need. Always returns a message id, for the case that none was selected.
    std::string PickSpareShips(const ShipIds& inTeams);
    void DropNeedlessItems();

    bool mIsOneKeyLvUp = false, mIsExpWillBeMax = false;
};
