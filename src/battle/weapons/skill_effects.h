// Who takes part in the show of a skill. data/skill_effect_configs.h tells what is shown.
#pragma once

#include "battle/data/skill_effect_configs.h"
#include "battle/ships/ship_view_controller.h"

struct SkillEffectCast {
    WeaponConfig::Controllers weapons;                     // the caster's, of the effect's type
    std::vector<Ref<SceneObject>> allShipPoints;           // the slots of the other fleet
    std::vector<Ref<ShipConfig>> aliveTargetShipsOnSlots;  // null where no target is
    Ref<ShipConfig> skillCaster;
    Ref<SceneObject> selfGroup, targetGroup;
    int hitSide = 0;  // 0 when the caster is the player's
    Ref<ShipViewController> shipView;
};
