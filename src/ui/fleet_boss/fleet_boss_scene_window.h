// The entrance to the fleet's boss.
#pragma once

#include <array>

#include "ui/modes/map_window.h"

namespace lobby {
class UI_FleetBoss_Scene_Main;
}  // namespace lobby

class UIFleetBossSceneWindow : public WindowOf<lobby::UI_FleetBoss_Scene_Main, UIMapWindow> {
public:
    static void Show();
    // Goes through BackToPage, whereas Show navigates forward to the window.
    static void BackShow();

    LobbyCommonTopBar TopBar() override;
    std::string GetLoadSceneName() const override;

private:
    void Init() override;
    void OnShow() override;
    Task<> LoadBossInfo();
    void ShowBoss();
    // ShowBoss skips the model if the scene's point does not exist yet, so it runs again here,
    // when the markers are built.
    void BuildMarkers() override { ShowBoss(); }
    void PlaceMarkers() override;
    void UpdateTimer();
};
