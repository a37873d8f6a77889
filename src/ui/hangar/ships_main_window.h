// The hangar: all ships on the left (ships_main_list.cpp), the selected one in the middle, its crews, skills and
// masteries on the right (ship_pages.h).
#pragma once

#include <optional>

#include "ui/common/ui_loading.h"
#include "ui/common/unlock_button_controller.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/hangar/ship_main_filter_window.h"
#include "ui/hangar/ship_on_stage.h"
#include "ui/hangar/ship_pages.h"
#include "ui/lobby/common_top_bar.h"

namespace lobby {
class UI_Ships_Main;
}
namespace ui {
class Button;
}

class CrewItemData;
class ShipsMainWindowProxy;
class UIShipLevelAndExpView;
class UIShipPowerView;
struct CrewSetInfo;
struct ShipRateInfo;

// Locks crews and masteries for ships that only serve to level up others.
class ShipExpUnlockCheckInfo : public IUnlockButtonExtraCheckInfo {
public:
    void SetShip(std::shared_ptr<ShipItemData> ship) { mShipItemData = std::move(ship); }
    bool IsUnlock() const override;
    void ShowTips() override;

private:
    std::shared_ptr<ShipItemData> mShipItemData;
};

class UIShipsMainWindow : public NavigationWindowOf<lobby::UI_Ships_Main>,
                          public ICommonTopBar,
                          public ISetShipItemData {
public:
    using Ship = std::shared_ptr<ShipItemData>;

    void SetShip(const Ship& ship) override;  // nullptr selects the current ship, or the first one
    void UpdateCrewCompareView(const std::shared_ptr<CrewItemData>& crew);
    bool TryShowShipDisableTips();  // returns true, and shows a message, if the ship only serves to level up others
    lobby::UI_Ships_Main& GetMain() const;

    LobbyCommonTopBar TopBar() override;
    void Back() override;
    bool CanClickBack() { return CheckCanTouch(true); }

private:
    struct Tab {
        ShipPage page;
        ui::Button* button;
        ui::Loader* host;
        UnlockButtonController* unlock;  // null if the page is never locked
    };

    void Init() override;
    void InitTabs();
    void OnShow() override;
    void OnHide() override;

    // --- The list
    void InitList();
    void OnUpdateShips(const std::vector<Ship>& ships, int slotNum);
    void FillGrid();
    std::string ItemProvider(int index) const;
    void ItemRenderer(int index, ui::Object& item);
    int IndexOfSelected() const;  // -1 if the filter excludes the selected ship
    void RefreshShipItemNewState(int itemIndex);
    bool CheckCanTouch(bool bCheckScrolling);
    void OnShipSlotClick(ui::EventContext& context);
    void OnShipSortOrder();
    void OnAddShipButtonClick();
    void OnShipLockBtnClick();
    void OnShipLikeBtnClick();
    void OnFilterBtnClick();
    void ListenToFilter(UIShipMainFilterWindow* filter);
    void OnFilterReset();
    void OnFilterEnd(const UIShipMainFilterWindow::Selections& selections);
    void ResetFilterSelectionsOnHide() { mSelections = {}; }

    // --- The selected ship
    void OnShipSelected(const Ship& ship);
    void ShowModel(const Ship& ship);
    void SetMasteryInfo();
    void SetShipRateInfo();
    void GetRateInfo(const ShipRateInfo* info);
    void OnCrewSetInfoUpdate(const std::vector<CrewSetInfo>& infos);
    void OnCrewSetDetailIconListClick();

    // --- Tabs and buttons
    void SelectTab(ShipPage page);
    void OnTabChosen(const Tab& tab);
    void OnPageMade(UIView& page);
    void SetShipSubView();
    void CloseCrewBagWindow();
    void OnShipDevelopBtnClick();
    void OnShipReviewButtonClick();
    void OnFullScreenBtnClick() { PlayFullScreen(!mIsFullScreen); }
    void PlayFullScreen(bool isFullScreen);

    ShipsMainWindowProxy* mProxy = nullptr;
    std::vector<Ship> mShowShips;
    int mShipSlotNum = 0;
    Ship mShipItemData;
    ShipOnStage mStage;
    std::optional<BusyIndicator> mBusy;
    double mLastStartClickTime = 0;
    UIShipMainFilterWindow::Selections mSelections;

    ShipPages mPages{*this};
    std::vector<Tab> mTabs;
    std::optional<ShipPage> mLastTab;
    UIShipPowerView* mShipPowerView = nullptr;
    UIShipLevelAndExpView* mShipLevelAndExpView = nullptr;
    std::shared_ptr<ShipExpUnlockCheckInfo> mShipExpUnlockCheckInfo = std::make_shared<ShipExpUnlockCheckInfo>();
    std::optional<UnlockButtonController> mCrewUnlock, mGeniusUnlock, mStrengthenUnlock;
    bool mIsFullScreen = false;
};
