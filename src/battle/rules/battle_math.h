// Formulas of battle, and safe conversion from floats to integers.
#pragma once

#include <cmath>
#include <cstdint>
#include <limits>

#include "config/ship_kinds.h"

// Rounds toward zero and clamps to the range of the type; NaN becomes 0.
template <class Integer = int>
Integer Truncate(float value) {
    using Limits = std::numeric_limits<Integer>;
    if (std::isnan(value)) return 0;
    if (value <= static_cast<float>(Limits::min())) return Limits::min();
    return value >= static_cast<float>(Limits::max()) ? Limits::max() : static_cast<Integer>(value);
}

namespace LocalGlobalDefine {

inline float CalcModifierAndRes(float casterModifier, float targetResModifier) {
    return casterModifier * (1 - targetResModifier);
}

// Returns the chance that the target receives a debuff, from 0.05 to 0.95.
inline float CalcDebuffAccAndRes(float casterAcc, float targetRes) {
    return 0.05f + 0.9f / (1 + powf(2.7182817f, -7.5f * (casterAcc - targetRes + 0.5f)));
}

// Returns the share of damage that remains after defence, at least 0.15.
inline float CalcReducedDamagePercentByDef(float targetDef) {
    return 1 - 0.85f * (1 - powf(2.7182817f, -0.0006667f * targetDef));
}

}  // namespace LocalGlobalDefine

namespace BattleColorRule {

// Red beats green, green beats blue, blue beats red.
inline ShipColorAgainstEffectType GetColorAgainstType(ShipColorType attacker, ShipColorType target) {
    const auto beats = [](ShipColorType a, ShipColorType b) {
        using enum ShipColorType;
        return (a == ShipColorRed && b == ShipColorGreen) || (a == ShipColorGreen && b == ShipColorBlue) ||
               (a == ShipColorBlue && b == ShipColorRed);
    };
    using enum ShipColorAgainstEffectType;
    return beats(attacker, target) ? ColorEffectStrong : beats(target, attacker) ? ColorEffectWeak : ColorEffectNormal;
}

}  // namespace BattleColorRule
