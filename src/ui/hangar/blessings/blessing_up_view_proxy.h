// What a ship's blessing can be raised with. Each level takes a ship of her kind or a bundle of fragments, and she has
// no more levels than ascensions.
//
// A blessing's level id is its id * 100 + the level.
#pragma once

#include "base/task.h"
#include "ui/hangar/upgrade/ship_material_proxy.h"

class ShipBlessingUpViewProxy : public ShipMaterialProxy {
public:
    using ShipMaterialProxy::ShipMaterialProxy;

    // --- Her blessing, or the one that she is to get with her first level
    void SetSelectedBlessingLvId(int blessingId) { mSelectedBlessingId = std::max(0, blessingId); }
    int GetSelectedBlessingSkillId() const { return mSelectedBlessingId; }
    bool HasSelectedBlessingId() const { return GetSelectedBlessingLvId() > 0; }
    // With the level that the picked materials lead to; 0 for no blessing.
    int GetSelectedBlessingLvId() const { return GetSelectedBlessingLvId(mSelectedBlessingId); }
    int GetSelectedBlessingLvId(int blessingId) const;

    // --- Materials
    bool CheckCanSelectMoreItem() const override;
    bool NeedsHigherAscensionLevel() const;  // to select more
    bool IsCanBlessingUp() const;

    // --- Requests
    Task<bool> SendShipBlessingUpgradeReq();  // also for her first level; whether she has it
    Task<> SendShipBlessingChangeReq(int blessingId);

private:
    ShipUpgradeItems FindMaterials() const override;

    int mSelectedBlessingId = 0;
};
