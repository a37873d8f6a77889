// The development window's page on which a ship reads skill books.
#pragma once

#include "items/ship_item_data.h"
#include "ui/hangar/upgrade/ship_material_page.h"

namespace lobby {
class UI_ShipSkillLvUp_Main;
}

class ShipSkillLvUpViewProxy;

class UIShipSkillLvUpView : public ViewOf<lobby::UI_ShipSkillLvUp_Main, UIShipMaterialPage> {
public:
    void SetShip(const std::shared_ptr<ShipItemData>& ship) override;
    void Refresh();
    void OnSkillLvUpItemClick(const std::shared_ptr<CommonItemData>& itemData);  // puts it back

private:
    void Init() override;
    void OnShow() override;
    bool CheckCanSelectMoreItem() override;
    void SetItemSelected(const ShipUpgradeItem& entry, bool selected) override;

    void OnShipUpdate(const std::shared_ptr<ShipItemData>& ship);
    void OnAllAvailableSkillLvUpItemsUpdate(const ShipUpgradeItems& entries);
    void SetSelectedSkillLvUpItems(const CommonItemList& items);
    void OnCanLvUpUpdate(bool canLvUp, const std::shared_ptr<UniversalItemData>& costItem);

    Task<> OnSkillLvUpButtonClick();
    void OnSkillsUpNtfRsp(const ShipItemData::SkillInfos& skills);
    void OnSkillUpCompleteFadeOut();

    ShipSkillLvUpViewProxy* mProxy = nullptr;
    bool mIsPlayingSkillLvUpAnim = false;
};
