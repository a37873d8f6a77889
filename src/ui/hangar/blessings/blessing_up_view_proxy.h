// Materials for upgrading a ship's blessing. Each level requires a ship of the same kind or a bundle of fragments, and
// the ship's ascension level is the limit.
//
// A blessing's level id is its id * 100 + the level.
#pragma once

#include "base/task.h"
#include "ui/hangar/upgrade/ship_material_proxy.h"

class ShipBlessingUpViewProxy : public ShipMaterialProxy {
public:
    using ShipMaterialProxy::ShipMaterialProxy;

    // --- The ship's blessing, or the one selected for its first level
    void SetSelectedBlessingLvId(int blessingId) { mSelectedBlessingId = std::max(0, blessingId); }
    int GetSelectedBlessingSkillId() const { return mSelectedBlessingId; }
    bool HasSelectedBlessingId() const { return GetSelectedBlessingLvId() > 0; }
    // Includes the levels gained with the selected materials; 0 for no blessing.
    int GetSelectedBlessingLvId() const { return GetSelectedBlessingLvId(mSelectedBlessingId); }
    int GetSelectedBlessingLvId(int blessingId) const;

    // --- Materials
    bool CheckCanSelectMoreItem() const override;
    bool NeedsHigherAscensionLevel() const;  // to select more materials
    bool IsCanBlessingUp() const;

    // --- Requests
    Task<bool> SendShipBlessingUpgradeReq();  // also for the first level; returns whether it succeeded
    Task<> SendShipBlessingChangeReq(int blessingId);

private:
    ShipUpgradeItems FindMaterials() const override;

    int mSelectedBlessingId = 0;
};
