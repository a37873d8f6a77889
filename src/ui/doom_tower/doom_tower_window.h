// The map of the tower.
#pragma once

#include <optional>

#include "ui/doom_tower/info_views.h"
#include "ui/framework/ui_view_component_pool.h"
#include "ui/modes/map_window.h"

namespace lobby {
class UI_Expedition_Main;
}

class UIDoomTowerWindow : public WindowOf<lobby::UI_Expedition_Main, UIMapWindow> {
public:
    static void Show();
    static void BackShow();  // returns to the window on the back stack, or opens a new one

    LobbyCommonTopBar TopBar() override;
    std::string GetLoadSceneName() const override;

private:
    void Init() override;
    void OnShow() override;
    void BuildMarkers() override;
    void LookAtFloor(const doomtower_level_raw* floor) const;
    void PlaceMarkers() override;
    void OnDifficultyChanged();
    void OnInitDoomTowerItems(const std::vector<DoomTowerItemModel>& floors);
    void OnFloorClick(const DoomTowerItemModel& floor);

    template <class View>
    void AddMarker(std::optional<UIViewComponentPool<View>>& pool, const DoomTowerItemModel& floor);

    DoomTowerWindowProxy* mProxy = nullptr;
    std::optional<UIViewComponentPool<UIDoomTowerInfoSpecialView>> mDoomTowerInfoSpecialViewPool;
    std::optional<UIViewComponentPool<UIDoomTowerInfoCommonView>> mDoomTowerInfoCommonViewPool;
    std::optional<UIViewComponentPool<UIDoomTowerInfoBossView>> mDoomTowerInfoBossViewPool;
    std::vector<IDoomTowerInfoView*> mUpdateOrderedViews;  // the highest floor first
    // The floor to look at when the map opens again; null for the next one to climb.
    const doomtower_level_raw* mOtherFloor = nullptr;
};
