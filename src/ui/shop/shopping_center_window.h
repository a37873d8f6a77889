// The shop: a list of tabs, and the page of the one that is chosen. It shows none before ShowTab.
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
    static void OpenFor(int requireType);  // where it sells best what has this ITEM_SUB_TYPE
    static bool TryShowLockTips();         // true, and the player reads why, while the shop is locked

    // The first tab in place of one that is not there.
    void ShowTab(protocol::RechargeShopType shopTabType, int activityId);
    void ShowFirstTab();
    void ShowWhatIsLeft(int tabType);    // what he was looking at has ended
    int GetTabIndex(int tabType) const;  // -1 when it is not there

    // A page that must not be left without a question: false holds the player there, and goOn takes him on later.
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
    std::vector<int> mTabTypes;  // in the order of the list
    Ref<UIShoppingCenterViewBase> mCurrentShopView;
    bool mIsShowingView = false;  // one page goes, the next one comes
    std::map<int, bool> mBundleTabFreeFlag, mBundleTabRedPointFlag;
    int lastSelectedIndex = 0;
    UILobbyWindowResList* mResList = nullptr;
};
