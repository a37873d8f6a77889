// The page for levelling up a ship with other ships and books.
#pragma once

#include "ui/hangar/upgrade/ship_material_page.h"

class ShipLvUpViewProxy;
class UIShipLevelAndExpView;

namespace common {
class UI_Button_XP_Item_S_Multiply;
}
namespace lobby {
class UI_ShipLvUp_Main;
}

class UIShipLvUpView : public ViewOf<lobby::UI_ShipLvUp_Main, UIShipMaterialPage> {
private:
    using XpSlot = common::UI_Button_XP_Item_S_Multiply;

    void Init() override;
    void OnShow() override;
    void OnShipUpdate() override;
    void RefreshPageState();

    // --- Selection
    void OnSelectedItemsUpdate() override;
    bool ShowPreview();  // returns whether the ship would reach its level limit
    void SetSelectedShipLvUpItems(bool isLevelMax);
    void AddEmptySlots(bool isLevelMax);
    void AddShipSlot(const ShipUpgradeItem& entry);
    XpSlot& AddXpSlot(const ShipUpgradeItem& entry);
    void ShowXpAmount(XpSlot& slot, const ShipUpgradeItemModel& entry) const;
    void OnClickXpItem(XpSlot& slot, const ShipUpgradeItem& entry);
    void SetLatestSelectedXpItem(XpSlot* slot, ShipUpgradeItem entry);
    void OnCurrentSelectedXpItemAmountChanged(int amount);

    // --- The request
    void UpdateLvUpButton();
    Task<> OnShipLvUpButtonClick();
    void CheckShipTrain() const;
    void ShowResult();

    ShipLvUpViewProxy* mViewProxy = nullptr;
    UIShipLevelAndExpView* mShipLevelAndExpView = nullptr;
    XpSlot* mLastSelectedXpItem = nullptr;
    ShipUpgradeItem mSliderEntry;  // the books whose amount the slider sets
    bool mIsPlayingLvUpAnim = false;
};
