// The ships and weapons that take part in a skill's visual effects (see data/skill_effect_configs.h).
#pragma once

#include "battle/data/skill_effect_configs.h"
#include "battle/ships/ship_view_controller.h"

struct SkillEffectCast {
    WeaponConfig::Controllers weapons;                     // the caster's weapons that the effect uses
    std::vector<Ref<SceneObject>> allShipPoints;           // the slots of the opposing fleet
    std::vector<Ref<ShipConfig>> aliveTargetShipsOnSlots;  // the target on each slot; null if there is none
    Ref<ShipConfig> skillCaster;
    Ref<SceneObject> selfGroup, targetGroup;
    int hitSide = 0;  // 0 if the player's ship uses the skill, 1 if an enemy does
    Ref<ShipViewController> shipView;
};
