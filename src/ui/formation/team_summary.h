#pragma once

#include "ui/formation/formation_model.h"

class ShipAuraSkillData;

namespace lobby {
class UI_AuraList;
class UI_TeamPower;
}  // namespace lobby

// Returns whether the aura works for a ship in this slot.
bool IsAuraAvailable(const ShipAuraSkillData& aura, int position, protocol::BattleModeType mode);

void ShowPower(lobby::UI_TeamPower& label, uint32_t power);
void ShowAuras(const FormationSlots& slots, protocol::BattleModeType mode, lobby::UI_AuraList& first,
               lobby::UI_AuraList& second);
