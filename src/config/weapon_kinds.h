// Ship weapons and their groups.
#pragma once

#include "base/names.h"

ENUM(AttackWeaponType, WeaponMainGun, WeaponSubGun, WeaponMiniGun, WeaponTorpedo, WeaponAntiAir, WeaponBomberPlane1,
     WeaponBomberPlane2, WeaponBomberPlane3, WeaponTorpedoPlane1, WeaponTorpedoPlane2, WeaponTorpedoPlane3,
     WeaponMissile1, WeaponMissile2, WeaponMissile3, WeaponLaser1, WeaponLaser2, WeaponLaser3, WeaponCustom)

inline bool IsBetween(AttackWeaponType first, AttackWeaponType weapon, AttackWeaponType last) {
    return first <= weapon && weapon <= last;
}

inline bool IsGunType(AttackWeaponType weapon) {
    return IsBetween(AttackWeaponType::WeaponMainGun, weapon, AttackWeaponType::WeaponMiniGun);
}
inline bool IsTorpedoType(AttackWeaponType weapon) { return weapon == AttackWeaponType::WeaponTorpedo; }
inline bool IsAirStrikeType(AttackWeaponType weapon) {
    return IsBetween(AttackWeaponType::WeaponBomberPlane1, weapon, AttackWeaponType::WeaponBomberPlane3);
}
inline bool IsTorpedoPlaneType(AttackWeaponType weapon) {
    return IsBetween(AttackWeaponType::WeaponTorpedoPlane1, weapon, AttackWeaponType::WeaponTorpedoPlane3);
}
inline bool IsAirPlane(AttackWeaponType weapon) { return IsAirStrikeType(weapon) || IsTorpedoPlaneType(weapon); }
inline bool IsMissileType(AttackWeaponType weapon) {
    return IsBetween(AttackWeaponType::WeaponMissile1, weapon, AttackWeaponType::WeaponMissile3);
}
inline bool IsLaserType(AttackWeaponType weapon) {
    return IsBetween(AttackWeaponType::WeaponLaser1, weapon, AttackWeaponType::WeaponLaser3);
}
