// The report of a siege: who has won or leads, and what it brings. Once the siege is over the player claims here what
// his fleet and he have earned.
#pragma once

#include <optional>

#include "ui/framework/ui_window.h"
#include "ui/siege/resource_bar.h"
#include "ui/siege/season_result.h"

namespace siege {
class UI_Component_FleetSiege_BattleResult;
}

class UIFleetSiegeResultWindow : public WindowOf<siege::UI_Component_FleetSiege_BattleResult> {
    void Init() override;
    void OnShow() override;

    void RefreshFleet(bool isOpponent);
    void RefreshTaskList(bool isAttack);
    void RefreshTreasueBox();

    // Each shows what is left to claim afterwards, also when the server has refused.
    Task<> OnClickPointFunc(FleetSiegeResult::RewardInfo reward);
    Task<> OnClickTaskFunc(FleetSiegeResult::TaskInfo task);
    Task<> OnClickBoxFunc();

    std::optional<FleetSiegeResBarCrontroller> mResBar;
};
