// The top bar of all lobby screens, shown with every window that implements ICommonTopBar (common_top_bar.h).
#pragma once

#include "ui/framework/ui_window.h"

namespace common {
class UI_Component_ResTitle;
class UI_Component_ResTitle_Transition;
}  // namespace common

class ShipItemData;
class UILobbyWindowResList;
class UIShipInformationView;
struct ICommonTopBar;

class UILobbyTopBarWindow : public WindowOf<common::UI_Component_ResTitle_Transition> {
public:
    // --- Additional elements for the window with this address, until the scene ends
    static void RegisterShowShip(const std::string& url);
    static void RegisterShowShipSlot(const std::string& url);
    static void RegisterShowInfo(const std::string& url, Callback<void()> onClick);

    UILobbyTopBarWindow();

    // --- For the window that uses the bar
    void OnRefreshTopBar();  // call when the title in the window's TopBar() has changed
    void SetTitle(const std::string& title);
    void SetShip(const std::shared_ptr<ShipItemData>& ship);  // null keeps the current ship
    void SetShipSlot(int shipNum, int shipSlotNum);
    void SetResourceItemList(const std::string& url);  // shows the resources of the page with this URL
    void RefreshResourceItemList();
    void AddResourceItem(int cfg, int64_t currentAmount, int limit, bool isExtraResourceDisplay,
                         bool isShipMasteryResourceDisplay);
    void LockBackButton();
    void UnlockBackButton();
    void SetTopBarVisible(bool canSee);
    void AddFleetOffersClickEvent(Callback<void()> callback);
    void SetFleetOffersButtonActive(bool active);
    void AddGlobalRankClickEvent(Callback<void()> callback);
    void SetGlobalRankActive(bool active);

private:
    void OnLoaded() override { mComponent->SetVisible(false); }
    void Init() override;
    void OnDestroy() override;
    UILobbyWindowResList* AddResList(ui::Component* list);

    void OnCommonGroupShow(const std::string& url);
    void OnCommonGroupHide(const std::string& url);
    void RefreshDoubleExp();
    void RefreshExpGold();
    void RefreshRaidCard();

    void OnBackClick();
    void OnShowInfoButtonClick();
    void OnAddShipSlot();
    ICommonTopBar* BoundWindow() const;

    common::UI_Component_ResTitle* mBar = nullptr;
    UILobbyWindowResList* mLobbyWindowResList = nullptr;
    UILobbyWindowResList* mLobbyWindowResList2 = nullptr;
    UILobbyWindowResList* mLobbyWindowResList3 = nullptr;  // resources for a ship's mastery
    UIShipInformationView* mShipInformationView = nullptr;
    std::string mShowUrl;
    Ref<UIWindow> mTopBar;  // the window that the bar belongs to; may be null
};
