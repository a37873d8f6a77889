/*
 * Turns calls that name a weapon by type and number into calls on mController, which works with
 * weapon objects. WeaponAt maps a number to an object and NumberOf maps it back, so both depend on
 * the order of the list that the controller keeps for a type. Without a controller, queries, shots
 * and summons fall back to ShipView, while aiming, shield and special effect calls do nothing.
 */
#include "battle/data/attack_effect_configs.h"
#include "battle/rules/ship_object.h"
#include "battle/ships/battle_ship_view.h"
#include "framework/assets/asset_paths.h"

// Reads mController without a test, so callers check Controller() first. With three weapons of a
// type, 0 to 2 give a weapon, while -1 and 3 give null.
WeaponControllerBase* BattleShipView::WeaponAt(AttackWeaponType type, int number) const {
    const WeaponConfig::Controllers& weapons = mController->GetWeaponControllers(type);
    if (number < 0 || number >= std::ssize(weapons)) return nullptr;
    return weapons[number];
}

// Null gives kAllWeapons before mController is touched. A weapon that isn't in the list of its
// type gives the size of that list, which WeaponAt turns into null.
int BattleShipView::NumberOf(const WeaponControllerBase* weapon) const {
    if (!weapon) return kAllWeapons;
    const WeaponConfig::Controllers& weapons = mController->GetWeaponControllers(weapon->WeaponType);
    return static_cast<int>(std::find(weapons.begin(), weapons.end(), weapon) - weapons.begin());
}

int BattleShipView::GetWeaponCount(AttackWeaponType type) const {
    return Controller() ? static_cast<int>(mController->GetWeaponControllers(type).size())
                        : ShipView::GetWeaponCount(type);
}

int BattleShipView::GetBulletCountOfWeapon(AttackWeaponType type, int weapon) const {
    if (!Controller()) return ShipView::GetBulletCountOfWeapon(type, weapon);
    const WeaponControllerBase* mounted = WeaponAt(type, weapon);
    return mounted ? mounted->BulletCount() : 0;
}

int BattleShipView::GetWeaponGunCount(AttackWeaponType type, SideDirection side) const {
    return Controller() ? mController->GetWeaponGunCountToTargetSide(type, side)
                        : ShipView::GetWeaponGunCount(type, side);
}

int BattleShipView::GetWeaponBulletCount(AttackWeaponType type, SideDirection side) const {
    return Controller() ? mController->GetWeaponBulletCountToTargetSide(type, side)
                        : ShipView::GetWeaponBulletCount(type, side);
}

// If the controller finds no weapon for this side, NumberOf turns its null into kAllWeapons.
int BattleShipView::GetFirstWeapon(AttackWeaponType type, SideDirection side) const {
    return Controller() ? NumberOf(mController->GetFirstWeapon(type, side)) : ShipView::GetFirstWeapon(type, side);
}

// The controller aims at the transform of the target's model, so a target without a ShipConfig is
// skipped.
void BattleShipView::AimTarget(const ShipObject& target, float time, SideDirection side, AttackWeaponType type) {
    if (const ShipConfig* model = ConfigOf(target); model && Controller())
        mController->AimTarget(model->Trans(), time, side, type);
}

void BattleShipView::TryPlayWeaponAnim(AttackWeaponType type, const char* animState, SideDirection side,
                                       Callback<void()> onFinished) {
    // Without a controller the callback runs at once, so that a caller waiting for the animation
    // can go on.
    Controller() ? mController->TryPlayWeaponAnim(type, animState, side, std::move(onFinished)) : onFinished();
}

int BattleShipView::WeaponShoot(WeaponShot shot) {
    if (!Controller()) return ShipView::WeaponShoot(std::move(shot));
    // shot is read twice within this call, so it must not be moved here: the order in which
    // arguments are evaluated isn't fixed.
    return NumberOf(mController->WeaponShoot(shot, WeaponAt(shot.weaponType, shot.weapon)));
}

void BattleShipView::NotifyPlaneAttackComing(AntiAirTarget* airTarget) {
    if (Controller() && airTarget) mController->NotifyPlaneAttackComing(*airTarget);
}

// Needs a skill with an attack effect config, whose WeaponType selects the weapons. The side
// depends on the ship's own side and not on where the skill was aimed.
void BattleShipView::OnSkillEnd(const BattleSkillData& skill) {
    TryPlayWeaponAnim(skill.AttackEffectConfig()->WeaponType, GlobalDefine::WEAPON_SKILL_END_ANIM,
                      mShip.IsPlayerSide() ? SideDirection::Left : SideDirection::Right, nullptr);
}

void BattleShipView::OnSummonObject(int summonerIndex, Callback<void()> onSummon, Callback<void()> onStartNext) {
    if (Controller()) mController->OnSummonObject(summonerIndex, std::move(onSummon), std::move(onStartNext));
    else ShipView::OnSummonObject(summonerIndex, std::move(onSummon), std::move(onStartNext));
}

void BattleShipView::OnShipShieldModified(float currentShield) {
    if (Controller()) mController->OnShipShieldModified(currentShield);
}

void BattleShipView::SetSpecialEffectValue(int curCount, int maxValue) {
    if (Controller()) mController->SetSpecialEffectValue(curCount, maxValue);
}

void BattleShipView::ShowSpecialEffect() {
    if (Controller()) mController->ShowSpecialEffect();
}

void BattleShipView::HideSpecialEffect() {
    if (Controller()) mController->HideSpecialEffect(nullptr);
}

bool BattleShipView::HaveShieldBasedSpecialEffect() const {
    return Controller() && mController->HaveShieldBasedSpecialEffect();
}
