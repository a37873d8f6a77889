#pragma once

#include "ui/lobby/UI_ShipSkillLv_Layout.h"

class ShipItemData;

namespace lobby {

class UI_ShipSkillLv : public UI_ShipSkillLv_Layout {
public:
    void SetLvSkills(const ShipItemData* ship, bool showSkillAura, bool showLocked = true);  // null shows no skills
};

}  // namespace lobby
