// Classes and colours of ships.
#pragma once

#include "base/names.h"

ENUM(ShipType, None, Dd, Ca, Bb, Cv, Exp = 8, Sw = 9)

ENUM(ShipColorType, ShipColorNone, ShipColorRed, ShipColorGreen, ShipColorBlue, ShipColorPurple)

enum class ShipColorAgainstEffectType { ColorEffectNormal, ColorEffectStrong, ColorEffectWeak };
