// The page for upgrading a ship's skills with books.
#pragma once

#include "items/ship_item_data.h"
#include "ui/hangar/upgrade/ship_material_page.h"

namespace lobby {
class UI_ShipSkillLvUp_Main;
}

class ShipSkillLvUpViewProxy;

class UIShipSkillLvUpView : public ViewOf<lobby::UI_ShipSkillLvUp_Main, UIShipMaterialPage> {
private:
    void Init() override;
    void OnShow() override;

    void OnShipUpdate() override;
    void OnSelectedItemsUpdate() override;

    Task<> OnSkillLvUpButtonClick();
    void OnSkillsUpNtfRsp(const ShipItemData::SkillInfos& skills);
    void OnSkillUpCompleteFadeOut();

    // Created in Init; null before that.
    ShipSkillLvUpViewProxy* mProxy = nullptr;
    // Set when the server reports new skill levels and cleared when the develop window's second
    // animation ends; taps on the upgrade button are ignored while it is set.
    bool mIsPlayingSkillLvUpAnim = false;
};
