// A list of blocks with details about a ship. SetShip clears the list; each other call appends a block.
#pragma once

#include "items/item_list.h"
#include "items/ship_item_data.h"
#include "ui/common/item_tips/item_view_adapter.h"
#include "ui/framework/ui_view.h"
#include "ui/hangar/attributes/attr_change_effects.h"
#include "ui/hangar/set_ship_item_data.h"

namespace lobby {
class UI_ShipAttrList;
}

struct ShipSpecialAttribute;

// Call SetShip before the setters, because most of them read the stored ship. It may be null.
class UIShipAttrListView : public ViewOf<lobby::UI_ShipAttrList>, public ISetShipItemData {
public:
    void SetShip(const std::shared_ptr<ShipItemData>& ship) override;
    void SetSkills();
    void SetBaseAttributes(bool showAttrTips, bool showAttrDetail);

    void SetLvSkills(bool showSkillAura);
    void SetShipRankUpConsume(int rank);
    void SetRankSpecialAttributes(const ShipSpecialAttribute& trait);
    void SetSkillLvUpItems(const ShipItemData* ship, bool isHasAvaEatSkillItems, const CommonItemList& items);
    void SetShipLvUpItems(bool isLevelMax, bool hasAvaShipEat, const ShipItemList& ships);
    // Call it again after adding or refilling blocks; nothing here does so by itself.
    void ResizeToFit();

    Event<const std::shared_ptr<CommonItemData>&> onSkillLvUpItemClick;
    Event<const std::shared_ptr<ShipItemData>&> onShipLvUpItemClick;

private:
    // Stops the animation and gives the texts their own colours back before the rows can be used
    // again.
    void OnHide() override { mAttrChangeEffects.Clear(); }
    void OnClickAttrTips();

    template <class Block>
    Block& Append();
    // Reuses a block of this type that is already in the list, so not each setter call adds one.
    template <class Block>
    Block& AppendOnce();

    std::shared_ptr<ShipItemData> mShipItemData;
    AttrChangeEffects mAttrChangeEffects;
    ConsumeItemCostViewAdapter mCostAdapter;
    // Kept from the last SetBaseAttributes for OnClickAttrTips, which runs later.
    bool mShowAttrDetail = false;
};
