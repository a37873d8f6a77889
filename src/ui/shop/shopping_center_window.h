// The shop: a list of tabs, and the page of the selected one. After ShowWindow, call ShowTab or ShowFirstTab; Open does
// both.
//
//     UIShoppingCenterWindow::Open(protocol::RstBank);
#pragma once

#include "ui/framework/ui_window.h"
#include "ui/shop/shopping_center_view_base.h"

namespace lobby {
class UI_Button_ShopTab;
class UI_Shop_Main;
}  // namespace lobby
class UILobbyWindowResList;
enum class PlatformStoreRet : int32_t;

class UIShoppingCenterWindow : public WindowOf<lobby::UI_Shop_Main> {
public:
    static void Open(protocol::RechargeShopType tab, int activityId = 0);
    static void OpenFor(int requireType);  // opens the best offer for items with this ITEM_SUB_TYPE
    static bool TryShowLockTips();         // returns true, and tells the player, if the shop is locked

    // Shows the first tab if the requested one does not exist.
    void ShowTab(protocol::RechargeShopType shopTabType, int activityId);
    void ShowFirstTab();
    void ShowWhatIsLeft(int tabType);    // shows the tab of this type, and a message that an offer has ended
    int GetTabIndex(int tabType) const;  // -1 if there is none

    // Called before leaving a page. Returns false to stay while asking the player, and calls goOn to leave later.
    Callback<bool(Callback<void()> goOn)> LeaveCheck;

    void Hide() override;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;

    std::vector<int> TabTypes() const;
    void BuildTabs();
    void OnTabClick(lobby::UI_Button_ShopTab& button);
    void ShowTabAt(int index, int activityId);
    void SwitchTo(int index, int activityId);
    UIShoppingCenterViewBase& PageOf(int tabType);
    void MarkSelected(int index);
    void RefreshBundleTabFreeFlag();
    void OnTimerUpdate();
    void CheckStore();
    void OnStoreInitialized(PlatformStoreRet ret);

    ShoppingCenterTabs mTabs;
    std::vector<int> mTabTypes;  // in displayed order
    Ref<UIShoppingCenterViewBase> mCurrentShopView;
    bool mIsShowingView = false;
    std::map<int, bool> mBundleTabFreeFlag, mBundleTabRedPointFlag;
    int lastSelectedIndex = 0;
    UILobbyWindowResList* mResList = nullptr;
};
