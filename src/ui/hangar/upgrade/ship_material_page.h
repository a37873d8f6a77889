// A page of the development window on which ships and items are picked to be used up. While it has a ship, the window
// lends it the list. Its proxy knows what is in the list and what is picked.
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

    void SetOrderUpgrade(ui::Button& orderUpgrade);      // while it is selected, the list is reversed
    void SetAvailableItemList(ui::Component* shipList);  // with "List_Item" and "ShipOrder"; null: the window keeps it

protected:
    void Use(ShipMaterialProxy& proxy);  // in Init
    void OnShow() override;
    void OnHide() override;

    virtual void OnShipUpdate() = 0;
    virtual void OnSelectedItemsUpdate() = 0;  // also after another ship, or another list
    void RefreshMaterials();
    const ShipUpgradeItems& Materials() const;

    // For a list that gives way to a shorter one for a while, and is then seen where he has left it.
    void KeepListPlace();
    void RestoreListPlace();

    // A tap that may pick asks the player about a ship first. One that may not ends here.
    virtual void OnSelectionRefused();
    virtual void OnItemClick(const ShipUpgradeItem& entry);  // of what is no ship
    void SetItemSelected(const ShipUpgradeItem& entry, bool selected);
    void PutBack(const std::shared_ptr<CommonItemData>& item);

    std::shared_ptr<ShipItemData> mShipItemData;  // the proxy forgets her while the page is hidden

private:
    // The cells show the entries' states as they are when they are drawn; empty ones fill the rest of the list.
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

int CalListItemMinNum(const ui::List& cards);  // how many fill what is seen of it
