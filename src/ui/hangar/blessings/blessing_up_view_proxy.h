// Materials for upgrading a ship's blessing. Each level needs a ship of the same kind or a bundle of fragments. A
// level's id is the blessing's id * 100 + the level.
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
    // Returns the id of the blessing level that the selected materials lead to; 0 without a blessing.
    int GetSelectedBlessingLvId() const { return GetSelectedBlessingLvId(mSelectedBlessingId); }
    int GetSelectedBlessingLvId(int blessingId) const;

    // --- Materials
    bool CheckCanSelectMoreItem() const override;
    bool NeedsHigherAscensionLevel() const;
    bool IsCanBlessingUp() const;

    // --- Requests
    // If the ship has no blessing yet, adds the selected one. Returns whether the request succeeded.
    Task<bool> SendShipBlessingUpgradeReq();
    Task<> SendShipBlessingChangeReq(int blessingId);

private:
    ShipUpgradeItems FindMaterials() const override;

    int mSelectedBlessingId = 0;
};
