// Materials for a ship's next rank: as many ships, or crests (items that replace a ship), as its current rank.
#pragma once

#include "base/task.h"
#include "ui/hangar/upgrade/ship_material_proxy.h"

class ShipRankUpViewProxy : public ShipMaterialProxy {
public:
    using ShipMaterialProxy::ShipMaterialProxy;

    bool CheckCanSelectMoreItem() const override;
    bool IsCanRankUp() const;
    Task<bool> SendRankUpAck();  // returns whether the request succeeded

private:
    ShipUpgradeItems FindMaterials() const override;
};

bool IsReadyToRankUp(const ShipItemData& ship);
