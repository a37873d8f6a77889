// What a ship's skills can be raised with, and what the player has picked. Each book is one level of a skill that the
// server chooses.
#pragma once

#include "base/task.h"
#include "items/ship_item_data.h"
#include "ui/framework/while_shown.h"
#include "ui/hangar/set_ship_item_data.h"
#include "ui/hangar/upgrade/ship_upgrade_item_model.h"

namespace protocol {
class ShipSkillUpdateNtfMsg;
}

struct ShipSkillLvUpViewModel {
    std::shared_ptr<ShipItemData> Ship;
    ShipUpgradeItems SkillLvUpItems;
    CommonItemList SelectedItems;  // in the order of picking
    bool IsCanLvUp = false;        // something is picked, and can be paid for
};

class ShipSkillLvUpViewProxy : public ViewProxy, public ISetShipItemData {
public:
    using ViewProxy::ViewProxy;

    Event<const std::shared_ptr<ShipItemData>&> OnShipUpdate;
    Event<const ShipUpgradeItems&> OnAllAvailableSkillLvUpItemsUpdate;
    Event<const CommonItemList&> OnSelectedSkillLvUpItemsUpdate;
    Event<bool, const std::shared_ptr<UniversalItemData>&> OnCanLvUpUpdate;  // with the price
    Event<const ShipItemData::SkillInfos&> OnSkillsUpNtfRsp;

    const std::shared_ptr<ShipItemData>& Ship() const { return mModel.Ship; }
    const CommonItemList& SelectedItems() const { return mModel.SelectedItems; }
    int AvaSkillLvUpCount() const { return mAvaSkillLvUpCount; }  // levels that the ship can still gain
    static int SlotCount();                                       // the most for one request

    void SetShip(const std::shared_ptr<ShipItemData>& ship) override;
    bool CheckCanSelectMoreItem() const;
    void SetSkillLvUpItemSelected(const ShipUpgradeItem& entry, bool select);
    void SetSkillLvUpItemSelected(const std::shared_ptr<CommonItemData>& item, bool select);
    Task<> SkillLvUpButtonClick();

    void Init() override;

private:
    void SetSkillLvUpItems();
    void TellSelection();
    void OnShipSkillUpdateNtfMsgRsp(const protocol::ShipSkillUpdateNtfMsg& notice);

    ShipSkillLvUpViewModel mModel;
    int mAvaSkillLvUpCount = 0;
};
