// A page of the development window on which the player selects ships and items to consume. The window's list shows
// them. The page's proxy finds them and stores the selection.
//
//     class UIShipRankUpView : public ViewOf<lobby::UI_ShipRankUp_Main, UIShipMaterialPage> { … };
#pragma once

#include "base/task.h"
#include "ui/framework/ui_view.h"
#include "ui/hangar/set_ship_item_data.h"
#include "ui/hangar/upgrade/ship_upgrade_item_model.h"

namespace ui {
class Button;
class ComboBox;
class List;
}  // namespace ui

class ShipMaterialProxy;

class UIShipMaterialPage : public UIView, public ISetShipItemData {
public:
    using UIView::UIView;

    void SetShip(const std::shared_ptr<ShipItemData>& ship) override;
    void Refresh() { SetShip(std::shared_ptr(mShipItemData)); }

    void SetOrderUpgrade(ui::Button& orderUpgrade);  // the list is reversed while this button is selected
    // Shows the materials in this list, which belongs to the window. Null: the page no longer uses the list.
    void SetAvailableItemList(ui::Component* shipList);

protected:
    void Use(ShipMaterialProxy& proxy);  // derived classes call it in their Init
    void OnShow() override;
    void OnHide() override;

    virtual void OnShipUpdate() = 0;
    virtual void OnSelectedItemsUpdate() = 0;  // also called when the ship or the list of materials has changed
    void RefreshMaterials();
    const ShipUpgradeItems& Materials() const;

    void KeepListPlace();
    void RestoreListPlace();

    // Called if nothing more can be selected.
    virtual void OnSelectionRefused();
    virtual void OnItemClick(const ShipUpgradeItem& entry);  // called for a tap on an item, not on a ship
    void SetItemSelected(const ShipUpgradeItem& entry, bool selected);
    void PutBack(const std::shared_ptr<CommonItemData>& item);

    std::shared_ptr<ShipItemData> mShipItemData;

private:
    void ShowMaterials();
    const ShipUpgradeItem& MaterialAt(int index) const;
    std::string ItemProvider(int index) const;
    void ItemRenderer(int index, ui::Object& cell) const;
    Task<> OnAvailableItemClick(int index);

    ShipMaterialProxy* mMaterialProxy = nullptr;
    Ref<ui::List> mList;
    std::optional<Vector2> mListPlace;
    Ref<ui::ComboBox> mShipOrder;
    Ref<ui::Button> mOrderUpgrade;
};

int CalListItemMinNum(const ui::List& cards);  // returns the number of cells that fill the visible area
