// The shipyard, where a ship is developed on five pages (ship_pages.h). Its list shows the current page's materials,
// or, without a ship, all ships to choose from.
#pragma once

#include <optional>

#include "ui/framework/ui_navigation_window.h"
#include "ui/framework/window_scene.h"
#include "ui/hangar/ship_pages.h"
#include "ui/lobby/common_top_bar.h"

namespace lobby {
class UI_ShipStrengthen_Main;
}
namespace ui {
class Button;
}

class LobbyShipLoader;
class UIShipBlessingSelectView;
class UIShipPowerView;
struct ship_blessing_info_raw;

class UIShipDevelopMainWindow : public NavigationWindowOf<lobby::UI_ShipStrengthen_Main>,
                                public WindowWithScene,
                                public ICommonTopBar,
                                public ISetShipItemData {
public:
    using Ship = std::shared_ptr<ShipItemData>;

    static void Open(const Ship& ship);         // pass nullptr to let the player choose a ship
    static UIShipDevelopMainWindow* Current();  // null before the window is first opened

    // --- For callers that open it
    void SetShipAndResetTab(const Ship& ship, bool isOnTab);
    void SetShipForAscensionLevelUp(const Ship& ship);
    void SetShipForBlessing(const Ship& ship, bool showBlessingSelectView);

    // --- For its pages
    void SetShip(const Ship& ship) override;
    void SetShipNull();
    void Refresh() { UpdateShipSelect(); }
    void UpdateShipPowerRank(const Ship& ship);
    void PlayWindowAnimation(bool isHide, Callback<void()> onPlayEnd = {});  // hides or shows everything but the ship
    void ShowBlessingSelectView(const Ship& ship, Callback<void(ship_blessing_info_raw*)> onChosen);
    void HideBlessingSelectView();
    bool IsShipLocked() const;

    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;
    std::string GetLoadSceneName() const override { return "Shipyard"; }
    void Back() override;
    void OnClickDeviceBackButton() override;  // closes an open selection of blessings, otherwise the window

private:
    struct Tab {
        ShipPage page;
        ui::Button* button;
        ui::Loader* host;
        int tutorial;
    };

    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnSceneLoaded(AdditiveSceneLoadTask* scene) override;

    void SelectTab(ShipPage page);
    void ShowPage(const Tab& tab);
    void LendListToPage();
    void UpdateShipSelect();
    void LoadModel();
    void OnShipLoaded(LobbyShipLoader& loader);

    void SetDefaultList();
    void RefreshShipList();
    Ship ShipOfCell(int index) const;  // null for an empty cell
    void RenderShip(int index, ui::Object& cell);
    bool HasRedPoint(const ShipItemData& ship) const;
    void OnShipListItemClick(ui::EventContext& context);
    void OnShipSortOrder();
    void OnClickSortButton();
    void RecordShipScrollPerY();
    void ClearList();

    void OnShipLockButtonClick();
    void OnShipBtnClick();

    ShipPages mPages{*this};
    std::vector<Tab> mTabs;
    std::optional<ShipPage> mTab;  // std::nullopt after Back, until a page is selected again
    Ship mShipItemData;
    UIShipPowerView* mShipPowerView = nullptr;
    UIShipBlessingSelectView* mShipBlessingSelectView = nullptr;
    std::vector<Ship> mShipItemDatas;
    float mLastShipScrollPanelPerY = 0;
};
