// The team for attacking a slot at an opponent's tower. Undefended slots are captured without a battle.
#pragma once

#include <optional>

#include "ui/framework/ui_window.h"
#include "ui/siege/resource_bar.h"
#include "ui/siege/team_builder.h"

namespace protocol {
class CrewInfo;
}
namespace siege {
class UI_Component_FleetSiege_Battle;
}

struct UIFleetSiegeBattleFormationWindowParam {
    int towerCid = 0;
    int slot = 0;
    uint64_t opponentPlayerId = 0;  // 0 if the slot is undefended
    ShipItemList opponentTeam;      // null in free positions
    uint64_t opponentTeamPower = 0;
    bool isReAttack = false;
};

class UIFleetSiegeBattleFormationWindow : public WindowOf<siege::UI_Component_FleetSiege_Battle> {
    void Init() override;
    void SetData(std::any data) override;
    void RefreshEnemy();
    void RefreshTeam();
    void RefreshBattleButton();

    Task<> BattleButtonClickFunc();
    Task<> TakeOver();
    Task<> StartBattle();
    Task<> TryDemandDownload();
    bool IsCaptainHasHalo() const;
    std::vector<std::vector<protocol::CrewInfo>> GetCrewInfos() const;

    UIFleetSiegeBattleFormationWindowParam mParam;
    std::optional<SiegeTeamBuilder> mBuilder;
    std::optional<FleetSiegeResBarCrontroller> mResBar;
};
