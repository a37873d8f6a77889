// A page of the shopping centre. Each page registers itself for the types of goods that it shows:
//
//     GATHERED(ShoppingCenterTabs& tabs) {
//         tabs.Add<UIRaidCardView>(protocol::RstRaidCard, protocol::SysRechargeShopRaidCard);
//     }
//
// It is created when its tab is first selected, and fills the space beside the tabs: 1560 x 940, or more on wider
// screens.
#pragma once

#include <map>

#include "base/gathered.h"
#include "protocol/player/system_function.pb.h"
#include "protocol/shop/shop_types.pb.h"
#include "ui/framework/ui_view_manager.h"

class UIShoppingCenterViewBase : public UIView {
public:
    using UIView::UIView;

    int RechargeShopType() const { return mRechargeShopType; }
    int ActivityId() const { return mActivityId; }  // id of the bundle to show first, or 0
    void SetParentGComponent(ui::Component* parent);

    // Called whenever the tab is shown. Pages fill themselves here.
    virtual void SetRechargeShopType(int rechargeShopType, int activityId);

protected:
    void OnLoaded() override;
    virtual void InitForParent();

    Ref<ui::Component> ParentGComponent;

private:
    int mRechargeShopType = 0, mActivityId = 0;
};

struct ShopViewInfo {
    protocol::SystemFunctionType SystemFunctionType;  // the tab only exists when this feature is unlocked
    std::string ViewURL;
    UIShoppingCenterViewBase& (*wrap)(ui::Component&);
    Ref<UIShoppingCenterViewBase> ShopView = nullptr;  // null until first shown
};

class ShoppingCenterTabs {
public:
    // Adds the tab for a type of goods.
    template <class Page>
    void Add(protocol::RechargeShopType type, protocol::SystemFunctionType function) {
        all[type] = {function, Page::Layout::kUrl, [](ui::Component& component) -> UIShoppingCenterViewBase& {
                         return UIViewManager::Instance().CreateView<Page>(&component);
                     }};
    }

    std::map<int, ShopViewInfo> all;
};
