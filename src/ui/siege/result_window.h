// The report of a siege, in which players claim their rewards.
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

    // Claims the reward, and updates the display even if the server refuses.
    Task<> OnClickPointFunc(FleetSiegeResult::RewardInfo reward);
    Task<> OnClickTaskFunc(FleetSiegeResult::TaskInfo task);
    Task<> OnClickBoxFunc();

    std::optional<FleetSiegeResBarCrontroller> mResBar;
};
