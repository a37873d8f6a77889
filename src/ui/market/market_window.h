// The market: slots with goods that change every few hours. Each can be bought once.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

class UIAdRewardedView;
struct MarketSlotData;

namespace lobby {
class UI_Button_MarketItem;
class UI_Market_Main;
}  // namespace lobby

class UIMarketWindow : public NavigationWindowOf<lobby::UI_Market_Main>, public ICommonTopBar {
public:
    UIMarketWindow();
    LobbyCommonTopBar TopBar() override;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    Task<> Refresh(bool isManually);
    // Has no parameter, so that timers and countdowns can call it. It asks for a refresh that is
    // not manual.
    void GetNewGoods() { Refresh(false); }
    void OnMarketDataUpdated();
    void ShowSlots();
    void FillSlot(lobby::UI_Button_MarketItem& button, const MarketSlotData& slot);
    void WaitForNextGoods();

    void OnSlotClick(const MarketSlotData& slot);
    void AskToUnlock(const MarketSlotData& slot);
    Task<> Unlock();
    void AskToBuy(const MarketSlotData& slot);
    void AskToBuyCrew(const MarketSlotData& slot);
    void AskToBuyShip(const MarketSlotData& slot);
    // closeTips closes the window the purchase was made in. It is not called if the player backs
    // out or the goods have changed.
    Task<> Buy(MarketSlotData slot, Callback<void()> closeTips);

    UIAdRewardedView* mAdvert = nullptr;
    // True from the request for new goods until its answer. Meanwhile Refresh does nothing, and
    // OnShow resets the flag.
    bool isRefreshing = false;
};
