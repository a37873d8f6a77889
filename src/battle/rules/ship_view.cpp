/*
 * Replaces models and animations with bare callbacks, so that battle steps waiting for them can go
 * on. Loading and shots finish one frame later, weapon animations and summons within the call
 * itself.
 */
#include "battle/rules/ship_view.h"

#include "base/clock.h"

void ShipView::Load(Callback<void()> onLoaded) { Clock::Instance().frames.After(1, std::move(onLoaded)); }

void ShipView::TryPlayWeaponAnim(AttackWeaponType, const char*, SideDirection, Callback<void()> onFinished) {
    onFinished();
}

int ShipView::WeaponShoot(WeaponShot shot) {
    Clock::Instance().frames.After(1, Guard(this, [shot = std::move(shot)] {
                                       // Hits are reported before the attack's end, for missing
                                       // bullets too.
                                       for (const BulletInfo& bullet : shot.bullets) bullet.OnHitCallback();
                                       shot.onAttackFinished();
                                   }));
    return kAllWeapons;
}

void ShipView::OnSummonObject(int, Callback<void()> onSummon, Callback<void()> onStartNext) {
    onSummon();
    onStartNext();
}
