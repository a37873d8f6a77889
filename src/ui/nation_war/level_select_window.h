// The levels of a nation at war. SetData takes the nation's id, an int.
#pragma once

#include <optional>

#include "ui/common/list_transition_controller.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

class NationWarData;

namespace lobby {
class UI_NationWar_SelectLevel_Main;
}

class UINationWarLevelSelectWindow : public NavigationWindowOf<lobby::UI_NationWar_SelectLevel_Main>,
                                     public ICommonTopBar {
public:
    static void Show(int nationId);  // does nothing if the nation does not exist

    void SetData(std::any nationId) override;
    LobbyCommonTopBar TopBar() override { return mLobbyCommonTopBar; }
    std::string BackPageUrl() const override;

private:
    void Init() override;
    void ShowLevels(const NationWarData& nation);
    void ShowDrops(const NationWarData& nation);

    LobbyCommonTopBar mLobbyCommonTopBar;
    std::optional<ListTransitionController> mListTransitionController;
};
