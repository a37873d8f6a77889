// What a ship's blessing can be raised with. Each level takes a ship of her kind or a bundle of fragments, and she has
// no more levels than ascensions.
//
// A blessing's level id is its id * 100 + the level.
#pragma once

#include "base/task.h"
#include "protocol/ret_code.pb.h"
#include "ui/hangar/upgrade/ship_material_proxy.h"

class ShipBlessingUpViewProxy : public ShipMaterialProxy {
public:
    using ShipMaterialProxy::ShipMaterialProxy;

    Event<protocol::RetCode> OnShipBlessingUpgradeRsp, OnShipBlessingRsp, OnShipBlessingChangeRsp;

    void Init() override;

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
    Task<> SendShipBlessingUpgradeReq();  // also for her first level
    Task<> SendShipBlessingChangeReq(int blessingId);
    int SelectedBlessingUpItemsCountCache = 0;  // of the last request

private:
    ShipUpgradeItems FindMaterials() const override;
    void OnAnswer(protocol::RetCode code, const std::shared_ptr<ShipItemData>& changed, Event<protocol::RetCode>& told);

    int mSelectedBlessingId = 0;
};
