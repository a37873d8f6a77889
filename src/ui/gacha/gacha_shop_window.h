// A shop where players spend the points that they get for summons from a gold pool. SetData takes a
// protocol::GoldGachaActivityConfig.
#pragma once

#include <optional>

#include "base/task.h"
#include "items/gacha_shop_item.h"
#include "protocol/operator_data/gacha_event_config.pb.h"
#include "ui/framework/ui_window.h"

class CommonItemData;
class ShipItemData;

namespace lobby {
class UI_GachaShop_Item;
class UI_GachaShop_Main;
}  // namespace lobby

class UIGachaShopWindow : public WindowOf<lobby::UI_GachaShop_Main> {
public:
    void SetData(std::any data) override;
    void Refresh();  // does nothing while hidden
    Task<> OnConfirmBuyItem();

    bool ShouldDestroyOnHide() const override { return false; }  // opens again after the player has viewed a ship

private:
    void Init() override;
    void OnHide() override;
    int Points() const;
    void ItemRenderer(lobby::UI_GachaShop_Item& row, const GachaShopItem& offer);
    void ShowBuyWindow(const std::shared_ptr<CommonItemData>& item);
    void ShowShipToBuy(const std::shared_ptr<ShipItemData>& ship);

    std::optional<protocol::GoldGachaActivityConfig> mData;
    int mActivityId = 0;
    std::vector<GachaShopItem> mItems;
    std::optional<GachaShopItem> mSelectedItem;
    Callback<void()> mCloseBuyView;
};
