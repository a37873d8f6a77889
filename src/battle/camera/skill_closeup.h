// What a ship does while a close-up shows her.
#pragma once

#include "engine/assets/fields.h"

class ShipConfig;
struct AttackEffectConfigBase;

struct SkillCloseupConfigBase : DataAsset {
    Vector3 EnemyMirrorAxis{-1, 1, 1};
    float AnimDuration = 0;

    // TODO(ShipConfig): her weapons turn and flash, or her aircraft take off.
    void StartCloseupAnim(ShipConfig&, bool, const AttackEffectConfigBase*, const std::string&, Callback<void()>) {}
};
