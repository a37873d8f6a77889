/*
 * The page for choosing a battle mode; it owns one card controller for each listed mode and the
 * helper that supplies the list's rows.
 */
#pragma once

#include <map>
#include <optional>

#include "ui/common/list_transition_controller.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"
#include "ui/modes/battle_mode_card.h"

namespace lobby {
class UI_Component_BattleMode_Main;
}

class UIBattleModeWindow : public NavigationWindowOf<lobby::UI_Component_BattleMode_Main>, public ICommonTopBar {
public:
    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;

private:
    void Init() override;
    void OnShow() override;
    void UpdateModeList();
    void OnModeItemClick(ui::EventContext& context);
    void OnTimerUpdate();

    // Empty until Init has run, so UpdateModeList must not be called earlier.
    std::optional<ListTransitionController> mListTransitionController;
    // Iterates by id, which can differ from the order on screen.
    std::map<int, std::unique_ptr<UIBattleModeItemViewController>> mItemControllers;  // by the mode's id
};
