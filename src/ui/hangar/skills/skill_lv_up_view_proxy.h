// Books that upgrade a ship's skills. Each raises one skill, chosen by the server, by one level.
#pragma once

#include "base/task.h"
#include "items/ship_item_data.h"
#include "ui/hangar/upgrade/ship_material_proxy.h"

namespace protocol {
class ShipSkillUpdateNtfMsg;
}

class ShipSkillLvUpViewProxy : public ShipMaterialProxy {
public:
    using ShipMaterialProxy::ShipMaterialProxy;

    int AvaSkillLvUpCount() const;  // skill levels that the ship can still gain
    static int SlotCount();
    void SetShipSortType(ShipsOrderType) override {}
    bool CheckCanSelectMoreItem() const override;
    std::shared_ptr<UniversalItemData> Price() const;
    Task<> SkillLvUpButtonClick();

    Event<const ShipItemData::SkillInfos&> OnSkillsUpNtfRsp;

    void Init() override;

private:
    ShipUpgradeItems FindMaterials() const override;
    void OnShipSkillUpdateNtfMsgRsp(const protocol::ShipSkillUpdateNtfMsg& notice);
};
