// Shows another player's harbour, with a button that opens the raid window.
#pragma once

#include "ui/modes/map_window.h"

namespace lobby {
class UI_Raid_Scene_Main;
}

class UIRaidSceneWindow : public WindowOf<lobby::UI_Raid_Scene_Main, UIMapWindow> {
public:
    LobbyCommonTopBar TopBar() override;
    std::string GetLoadSceneName() const override;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void BuildMarkers() override { SetRaidInfo(); }
    void PlaceMarkers() override;
    void SetRaidInfo();
};
