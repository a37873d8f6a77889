// What stands beside a team's slots: its power, and the auras of its flagship.
#pragma once

#include "ui/formation/formation_model.h"

namespace lobby {
class UI_AuraList;
class UI_TeamPower;
}  // namespace lobby

void ShowPower(lobby::UI_TeamPower& label, uint32_t power);
void ShowAuras(const FormationSlots& slots, protocol::BattleModeType mode, lobby::UI_AuraList& first,
               lobby::UI_AuraList& second);
