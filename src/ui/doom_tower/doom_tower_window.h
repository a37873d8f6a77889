// The map of the tower: a marker on each floor, the difficulty, and the time that is left of this rotation.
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
    static void BackShow();  // or anew, when it is not among the pages behind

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
    std::vector<IDoomTowerInfoView*> mUpdateOrderedViews;  // those in use, the highest floor first
    const doomtower_level_raw* mOtherFloor =
        nullptr;  // than the next, at which he has a look: the map comes back to it
};
