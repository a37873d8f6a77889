// A page of the development window on which ships and items are picked to be used up. While it has a ship, the window
// lends it the list.
//
//     class UIShipRankUpView : public ViewOf<lobby::UI_ShipRankUp_Main, UIShipMaterialPage> { … };
#pragma once

#include "base/task.h"
#include "services/hangar/ship_order.h"
#include "ui/framework/ui_view.h"
#include "ui/hangar/set_ship_item_data.h"
#include "ui/hangar/upgrade/ship_upgrade_item_model.h"

namespace ui {
class Button;
class ComboBox;
class List;
}  // namespace ui

class UIShipMaterialPage : public UIView, public ISetShipItemData {
public:
    using UIView::UIView;

    void SetOrderUpgrade(ui::Button& orderUpgrade);      // while it is selected, the list is reversed
    void SetAvailableItemList(ui::Component* shipList);  // with "List_Item" and "ShipOrder"; null: the window keeps it

protected:
    // The cells show the entries' states as they are when they are drawn; empty ones fill the rest of the list.
    void ShowMaterials(const ShipUpgradeItems& entries);
    void RefreshMaterials();
    const ShipUpgradeItems& Materials() const { return mMaterials; }
    std::optional<ShipsOrderType> ChosenSortType() const;  // nothing without the list

    // A tap that may pick asks the player about a ship first. One that may not ends in OnSelectionRefused.
    virtual bool CanToggle(const ShipUpgradeItemModel& entry) { return entry.IsSelected() || CheckCanSelectMoreItem(); }
    virtual bool CheckCanSelectMoreItem() = 0;
    virtual void OnSelectionRefused();
    virtual void OnItemClick(const ShipUpgradeItem& entry);  // of what is no ship
    virtual void SetItemSelected(const ShipUpgradeItem& entry, bool selected) = 0;
    virtual void OnShipSortOrder(ShipsOrderType) {}

private:
    const ShipUpgradeItem& MaterialAt(int index) const;
    std::string ItemProvider(int index) const;
    void ItemRenderer(int index, ui::Object& cell) const;
    Task<> OnAvailableItemClick(int index);

    Ref<ui::List> mList;
    Ref<ui::ComboBox> mShipOrder;
    Ref<ui::Button> mOrderUpgrade;
    ShipUpgradeItems mMaterials;
};

int CalListItemMinNum(const ui::List& cards);  // how many fill what is seen of it
