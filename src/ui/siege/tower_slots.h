// The places at a tower as the player sees them: who defends each, who has taken it, and what he can do there.
#pragma once

#include "ui/siege/siege_team.h"

namespace siege {
class UI_Component_FleetSiege_DefenceTower_Slot;
}

// For the player's fleet. As the pages of the row.
enum class SiegeBattleState { None, Win, Fail };

struct SiegeBattle {
    std::optional<SiegeTeam> defenceTeam;  // none: nobody defends it
    int64_t defenceTeamPower = 0;
    std::optional<SiegeTeam> attackTeam;  // which has taken it, or fought there
    int64_t attackTeamPower = 0;
    SiegeBattleState battleState = SiegeBattleState::None;
};

struct SiegeTowerSlot : SiegeBattle {
    enum class ButtonState { None, Set, Edit, Fall, Attack, ReAttack, Active };  // as the pages of the row

    int index = 0;
    ButtonState buttonState = ButtonState::None;
    bool buttonStateEnought = false;  // what the button spends is left
};

std::vector<SiegeTowerSlot> GetSlotList(int towerCid, bool isOpponent);
std::vector<SiegeBattle> GetReportList(int towerCid, bool isOpponent);  // the battles there, the latest first

void ShowSiegeBattle(siege::UI_Component_FleetSiege_DefenceTower_Slot& row, const SiegeBattle& battle);
