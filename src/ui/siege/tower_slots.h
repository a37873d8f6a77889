// A tower's slots. Each has a defending team, an attacking team, and a button for what the player can do there.
#pragma once

#include "ui/siege/siege_team.h"

namespace siege {
class UI_Component_FleetSiege_DefenceTower_Slot;
}

// The battle's result for the player's fleet. The order must match the pages of m_c_isWin in the slot's layout.
enum class SiegeBattleState { None, Win, Fail };

struct SiegeBattle {
    std::optional<SiegeTeam> defenceTeam;  // std::nullopt if undefended
    int64_t defenceTeamPower = 0;
    std::optional<SiegeTeam> attackTeam;  // std::nullopt without an attack
    int64_t attackTeamPower = 0;
    SiegeBattleState battleState = SiegeBattleState::None;
};

struct SiegeTowerSlot : SiegeBattle {
    // The order must match the pages of m_c_button_state in the slot's layout.
    enum class ButtonState { None, Set, Edit, Fall, Attack, ReAttack, Active };

    int index = 0;
    ButtonState buttonState = ButtonState::None;
    bool buttonStateEnought = false;  // false if the player has reached the limit for the button's action
};

std::vector<SiegeTowerSlot> GetSlotList(int towerCid, bool isOpponent);
std::vector<SiegeBattle> GetReportList(int towerCid, bool isOpponent);  // the newest battle first

void ShowSiegeBattle(siege::UI_Component_FleetSiege_DefenceTower_Slot& row, const SiegeBattle& battle);
