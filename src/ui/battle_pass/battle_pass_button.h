/*
 * Declares the lobby button that leads to the battle passes and the controller of their red point,
 * which subscribes to the pass service in OnRegister and unsubscribes in OnRemove.
 */
#pragma once

#include "ui/framework/ui_view.h"
#include "ui/red_point/red_point_base_controller.h"

namespace lobby {
class UI_Button_BattlePass;
}

class UIBattlePassEventButtonView : public ViewOf<lobby::UI_Button_BattlePass> {
public:
    UIBattlePassEventButtonView();

private:
    void Init() override;
};

// Visible while a pass has an unclaimed reward.
class BattlePassTabRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
    void OnRegister() override;
    void OnRemove() override;
};
