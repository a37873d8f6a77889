// A page of the shopping centre. Each enters itself, for the kinds of goods that it shows:
//
//     GATHERED(ShoppingCenterTabs& tabs) {
//         tabs.Add<UIRaidCardView>(protocol::RstRaidCard, protocol::SysRechargeShopRaidCard);
//     }
//
// It is made when its tab is first chosen, and fills the room beside the tabs: 1560 x 940, and more on wider screens.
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
    int ActivityId() const { return mActivityId; }  // of the bundle to show first; 0 for any
    void SetParentGComponent(ui::Component* parent);

    // Whenever its tab is shown. A page fills itself here.
    virtual void SetRechargeShopType(int rechargeShopType, int activityId);

protected:
    void OnLoaded() override;
    virtual void InitForParent();

    Ref<ui::Component> ParentGComponent;

private:
    int mRechargeShopType = 0, mActivityId = 0;
};

struct ShopViewInfo {
    protocol::SystemFunctionType SystemFunctionType;  // that has to be unlocked
    std::string ViewURL;
    UIShoppingCenterViewBase& (*wrap)(ui::Component&);
    Ref<UIShoppingCenterViewBase> ShopView = nullptr;  // once it has been shown
};

class ShoppingCenterTabs {
public:
    // The .cpp file includes the page's layout. One class may stand for several tabs, each with a page of its own.
    template <class Page>
    void Add(protocol::RechargeShopType type, protocol::SystemFunctionType function) {
        all[type] = {function, Page::Layout::kUrl, [](ui::Component& component) -> UIShoppingCenterViewBase& {
                         return UIViewManager::Instance().CreateView<Page>(&component);
                     }};
    }

    std::map<int, ShopViewInfo> all;
};
