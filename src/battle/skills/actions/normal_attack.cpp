// The attack with a ship's weapons. Each volley rolls one hit per target, and the first bullet to arrive deals all of
// its damage. Where bullets land is only visual.
#include "battle/data/attack_effect_configs.h"
#include "battle/data/projectile_move_configs.h"
#include "battle/records/battle_info.h"
#include "battle/skills/actions/amounts.h"
#include "battle/skills/actions/skill_action_base.h"
#include "framework/assets/asset_paths.h"

namespace {

// Shared by the bullets of one volley at one target, which may arrive after the attack has ended.
struct WeaponHit {
    // Keeps the run alive until the last bullet callback is gone, even if the coroutine of the
    // attack has finished.
    std::shared_ptr<ActionRun> run;
    // Filled when the volley is fired. The bullets carry no damage of their own and all refer to
    // this one record.
    DamageInfo info;
    bool breaksBlock = false;
    // Also read when the attack ends, to find air strikes of which no bomb arrived.
    bool hasLanded = false;
};

// Ships of type Sw skip the sideways animation and play just the avatar's reaction. The same
// happens if the attacker is on neither the left nor the right side.
void FlinchFrom(ShipObject& target, const ShipObject& attacker) {
    ShipView& view = target.View();
    if (ShipType(target.Row().ship_type) != ShipType::Sw) {
        const SideDirection side = view.GetTargetShipOnMySideDirection(attacker);
        if (side == SideDirection::Right) view.PlayAnimation(ShipAnimTypes::HIT_RIGHT, true);
        if (side == SideDirection::Left) view.PlayAnimation(ShipAnimTypes::HIT_LEFT, true);
    }
    view.PlayAvatarAnim("GetHit");
}

void LandWeaponHit(WeaponHit& hit) {
    // Sets the flag before doing anything else, so the hit counts once even if the code below
    // leads back here. If three shells arrive, the first applies the damage and the other two
    // return at this line.
    if (std::exchange(hit.hasLanded, true)) return;
    ActionRun& run = *hit.run;
    DamageInfo& info = hit.info;
    ShipObject& target = *info.Target;
    target.ResetTotalDirectDamageBySingleAttacker();
    // Must come before the lines that read info: the result, the kill check and the HP event all
    // use the record as it stands after the hit.
    target.OnDirectlyHit(info, run.host, run.row.id);
    run.result.AttackResults.UpdateResult(info);
    // Call this before AddCountKilledTargets: the passive skills triggered here must not count the current kill.
    run.TryTriggerPassiveOnOnceAttackEnd(&target);
    if (info.IsTargetKilled) run.result.AddCountKilledTargets(&target);

    if (run.use.CanTriggerCriticalCloseup && run.skill.AttackRangeType() == BattleSkillAttackRangeType::SingleTarget)
        Stage().TriggerCriticalHitImpulse(1);
    // A target that this hit has sunk does not play a flinch.
    if (target.IsAlive()) FlinchFrom(target, *run.host);
    Hub().OnShipHpChanged(run.host, info, info.SkillState != BattleSkillStateOnTarget::Normal);
    if (hit.breaksBlock) run.host->Hint("LOC_BATTLELOG_IGNORE_BLOCK_DAMAGE", kGoodHint);
}

// Builds the bullets for one volley at one target. They all share one WeaponHit, so their number
// affects what the player sees and not how often the damage applies.
struct BulletMaker {
    std::shared_ptr<WeaponHit> hit;
    AttackWeaponType weapon;
    float hitRate;
    Vector3 offset;  // distance that the fleets sail until the hit
    bool hitsSpecialPoint;

    static bool CoinFlip() { return Random::Instance().Range(0, 2) == 0; }

    BulletInfo Make(bool isShownAsHit) const {
        const ShipView& view = hit->run->host->View();
        const ShipObject& target = *hit->info.Target;
        // IsHit is rolled for each bullet against the hit rate, while IsAnimHit comes from the
        // caller. LandWeaponHit looks at neither.
        BulletInfo bullet{.IsHit = Roll() <= hitRate, .IsAnimHit = isShownAsHit};
        // A bullet shown as a miss gets a missing point even when special points are in play. The
        // offset moves the point to where the fleets will be on arrival.
        bullet.TargetPosition = offset + (!isShownAsHit      ? view.GetRandomMissingHitPoint(target)
                                          : hitsSpecialPoint ? view.GetRandomSpecialHitPoint(target, weapon)
                                                             : view.GetRandomHitPoint(target, weapon));
        // The callback copies the shared pointer, because this maker is a local object that is
        // gone before the bullets arrive. Guard ties the callback to the action.
        bullet.OnHitCallback =
            Guard(&hit->run->action, [hit = hit, isSpecial = hitsSpecialPoint, at = bullet.TargetPosition] {
                RunAndLogErrors([&] {
                    if (isSpecial) Hub().OnSpecialPointHit(at);
                    LandWeaponHit(*hit);
                });
            });
        return bullet;
    }

    std::vector<BulletInfo> Shells(int count) const {
        std::vector<BulletInfo> shells;
        // One random shell is always shown as a hit and the others flip a coin. With a count of 4,
        // between one and four shells appear to hit.
        const int sure = Random::Instance().Range(0, count);
        for (int i = 0; i < count; ++i) shells.push_back(Make(i == sure || CoinFlip()));
        return shells;
    }

    // Has no OnHitCallback, so its arrival cannot land the hit. This is how a plane that was shot
    // down loses its damage.
    BulletInfo Dud() const {
        BulletInfo dud;
        dud.TargetPosition = offset + hit->run->host->View().GetRandomMissingHitPoint(*hit->info.Target);
        return dud;
    }

    // If all planes are shot down, the target takes no damage.
    std::vector<BulletInfo> Bombs() const {
        constexpr float kDestroyed = 1.1f;
        const ShipObject* host = hit->run->host;
        const float dropRate = hit->info.Target->CalculatePlaneDropRate(host);
        const int planes = host->View().GetWeaponCount(weapon);
        const int sure = Random::Instance().Range(0, planes);
        // This plane is exempt from the random DestroyRate below, but not from being shot down,
        // which is a separate roll.
        const int survivor = Random::Instance().Range(0, planes);
        std::vector<BulletInfo> bombs;
        for (int plane = 0; plane < planes; ++plane) {
            // Rolled once per plane, so all its bombs share the outcome. With a drop rate of 0.5
            // and three planes, all are lost in about one strike out of eight.
            const bool isShotDown = Roll() < dropRate;
            for (int left = host->View().GetBulletCountOfWeapon(weapon, plane); left > 0; --left) {
                const float destroyRate = plane != survivor && CoinFlip() ? kDestroyed : 0;
                // All bombs of the chosen plane are shown as hits, whereas the bombs of the other
                // planes flip a coin one by one.
                const bool isShownAsHit = plane == sure || CoinFlip();
                // emplace_back returns a reference to the stored bullet, so DestroyRate is set on
                // the element in the vector, for duds too.
                bombs.emplace_back(isShotDown ? Dud() : Make(isShownAsHit)).DestroyRate = destroyRate;
            }
        }
        return bombs;
    }
};

// PreAction aims and fixes the firing side, DoAction fires the volleys and waits for the shots to
// end, and PostActionEnd lowers the weapons. The two configs decide the look, the timing and the
// number of bullets.
class SkillActionNormalAttack : public SkillActionBase {
    // State of a single DoAction call. It lives in that coroutine, so separate runs of the same
    // action do not mix their shots or strikes.
    struct Firing {
        SideDirection side;
        int bulletsInShot;
        int weapon = kAllWeapons;  // next weapon, if the weapons fire one by one
        bool hasReadSpecialHits = false;
        bool deservesCloseup = false;
        // Each call of Fire joins this batch, which lets DoAction wait for all shots together.
        Batch shots = {};
        std::vector<std::shared_ptr<WeaponHit>> strikes = {};  // hits by planes
    };

    void OnCreate() override {
        // These defaults are static because mEffect and mFlight may keep pointing to them long
        // after OnCreate has returned.
        static const GunAttackEffectConfig kMainGuns;
        static const GunBulletMoveConfig kShells;
        mEffect = Named<AttackEffectConfigBase>(Component().AttackEffectConfigName(), AttackEffectPath, kMainGuns);
        mFlight = Named<ProjectileMoveConfigBase>(Component().ProjectileConfigName(), ProjectileConfigPath, kShells);
        Stage().PreloadAttackEffect(*mEffect);
    }

    template <class Config>
    const Config* Named(const std::string& name, std::string (*pathOf)(const std::string&),
                        const Config& otherwise) const {
        // An empty name silently selects the default, and a name that cannot be loaded logs an
        // error first. The result is never null, so the callers need no check.
        if (name.empty()) return &otherwise;
        const Config* config = Stage().Data<Config>(pathOf(name));
        if (!config) LogError("Skill {} cannot use {}", Skill().Id(), pathOf(name));
        return config ? config : &otherwise;
    }

    AttackWeaponType Weapon() const { return mEffect->WeaponType; }
    // Reads back the side that PreAction stored in run.value. Both phases after it depend on that
    // value.
    static SideDirection SideOf(const ActionRun& run) { return SideDirection(static_cast<int>(run.value)); }

    // Without a host the attack ends at once. The later phases use run.host without checking it.
    bool StartAction(ActionRun& run) override { return run.host; }

    Task<> PreAction(ActionRun& run) override {
        ShipView& view = run.host->View();
        // The first target fixes the side for the whole attack, even if other targets are
        // elsewhere. The list must hold at least one ship here.
        const SideDirection side = view.GetTargetShipOnMySideDirection(*run.targets[0]);
        run.value = static_cast<float>(side);
        if (run.targets.size() == 1) view.AimTarget(*run.targets[0], run.row.pre_action_time, side, Weapon());
        // The wait for the animation comes before pre_action_time, and the two add up: an
        // animation of 0.5 seconds and a row value of 1 delay the attack by 1.5 seconds.
        co_await WaitFor(
            [&](auto done) { view.TryPlayWeaponAnim(Weapon(), GlobalDefine::WEAPON_ATTACK_START_ANIM, side, done); });
        co_await Seconds(run.row.pre_action_time);
    }

    Task<> DoAction(ActionRun& run) override {
        Firing firing{SideOf(run), BulletCount(*run.host, SideOf(run))};
        // Nothing has been fired or reset at this point. PostActionEnd still runs afterwards,
        // because returning from here ends just this phase.
        if (firing.bulletsInShot == 0) {
            LogError("Ship {} does not have weapon : {}", run.host->Row().ship_res_name, EnumName(Weapon()));
            co_return;
        }
        BeginFiring(run);
        // A parameter of 0 or less still gives one volley.
        for (int volleys = std::max(1, run.row.int_param1); volleys > 0; --volleys) {
            bool hasFired = false;
            for (size_t i = 0; i < run.targets.size(); ++i) {
                ShipObject& target = *run.targets[i];
                // Checked before each target, since the host may sink during the pauses. The
                // attack then stops without waiting for shots in flight; their WeaponHit keeps the
                // run alive.
                if (!run.host->IsAlive()) co_return;
                // Asks one target after another until one has a counter, then keeps that number
                // for the rest of the attack.
                if (!firing.hasReadSpecialHits) firing.hasReadSpecialHits = ReadSpecialHits(target);
                hasFired = target.IsAlive();
                if (!hasFired) continue;
                Fire(run, firing, target);
                if (i + 1 < run.targets.size() && mFlight->AttackTargetInterval > 0.001f)
                    co_await Seconds(mFlight->AttackTargetInterval);
            }
            // Counts volleys, not targets. If the counter was 2, the first two volleys use special
            // points at all their targets and the third does not, unless a target has a special
            // effect based on its shield.
            --mSpecialHitsLeft;
            if (hasFired && volleys > 1)
                co_await Seconds(mFlight->AttackInterval > 0.001f ? mFlight->AttackInterval : 0.1f);
        }
        // The strikes can be judged only after this wait. Earlier, bombs still in the air would
        // look as if their planes had been shot down.
        co_await firing.shots.Ended();
        for (const auto& strike : firing.strikes)
            if (ShipObject& target = *strike->info.Target; !strike->hasLanded && target.IsAlive())
                target.Hint("LOC_BATTLELOG_STRIKE_SHOT_DOWN", kGoodHint);
    }

    Task<> PostActionEnd(ActionRun& run) override {
        run.use.UpdateHostSkillState();
        run.TryTriggerPassiveOnAttackEnd();
        co_await WaitFor([&](auto done) {
            run.host->View().TryPlayWeaponAnim(Weapon(), GlobalDefine::WEAPON_ATTACK_END_ANIM, SideOf(run), done);
        });
        // Later actions of the same skill use can then add targets to an existing closeup, but
        // AskForCloseup will not start a new one for them.
        run.use.CanTriggerCriticalCloseup = false;
    }

    // A positive ShootBulletCount is an upper limit: 9 bullets with a limit of 6 give 6, and with
    // a limit of 0 all 9 remain.
    int BulletCount(const ShipObject& host, SideDirection side) const {
        const int count = host.View().GetWeaponBulletCount(Weapon(), side);
        return mFlight->ShootBulletCount > 0 ? std::min(count, mFlight->ShootBulletCount) : count;
    }

    void BeginFiring(ActionRun& run) const {
        ShipObject& host = *run.host;
        run.use.ResetSkillState();
        if (host.GetShipAttribute(Attr::BATTLE_IGNORE_DEFENSE) >= 0.001f)
            host.Hint("LOC_BATTLELOG_DEFENSE_IGNORE", kGoodHint);
        if (host.HasStateTag(StateTagType::IgnoreShield)) host.Hint("LOC_BATTLELOG_SHIELD_IGNORE", kGoodHint);
        mEffect->TargetShipForwardSpeed = Stage().CurrentSpeed();
        for (ShipObject* target : run.targets) target->ResetTotalDirectDamageBySingleAttacker();
    }

    // Takes the first counting skill with a count_id of at most 4. If there is none,
    // mSpecialHitsLeft keeps its value and the caller tries the next target.
    bool ReadSpecialHits(const ShipObject& target) {
        const BattleSkillData* shown = FirstOf(target.SkillManager().BattleSkills(), [](const BattleSkillData* skill) {
            return skill->IsCount() && skill->Row().count_id <= 4;
        });
        if (shown) mSpecialHitsLeft = shown->CurCount;
        return shown;
    }

    void Fire(ActionRun& run, Firing& firing, ShipObject& target) const {
        ShipView& view = run.host->View();
        // If weapons fire one by one, the first call picks a weapon and takes over its bullet
        // count. WeaponShoot then returns the weapon for the next call; if that is kAllWeapons,
        // the choice starts again here.
        if (mFlight->GunShootOneByOne && firing.weapon == kAllWeapons) {
            firing.weapon = view.GetFirstWeapon(Weapon(), firing.side);
            if (firing.weapon != kAllWeapons)
                firing.bulletsInShot = view.GetBulletCountOfWeapon(Weapon(), firing.weapon);
        }
        const float timeToHit = TimeToHit(*run.host, target);
        // Aims ahead of the moving fleets: at a speed of 5 and 2 seconds to the hit, the points
        // move by 10. When the fleets are not moving forward, nothing is added.
        const Vector3 offset = Stage().CurrentForwardSpeed() > 0 ? Stage().CurrentSpeed() * timeToHit : Vector3(0);
        std::vector<BulletInfo> bullets;
        // These two weapon types fire with an empty bullet list, so no damage is rolled for them
        // here.
        if (Weapon() != AttackWeaponType::WeaponAntiAir && Weapon() != AttackWeaponType::WeaponCustom)
            bullets = RollHitAndBullets(run, firing, target, offset);
        target.Trigger(Timing::PassiveTriggerOnCalculateDamage);
        firing.weapon = view.WeaponShoot({Weapon(), mEffect, mFlight, std::move(bullets), firing.side, firing.weapon,
                                          &target, target.View().Position() + offset, firing.shots.Join(),
                                          Guard(&target.View(), &ShipView::NotifyPlaneAttackComing)});
        // Comes last because deservesCloseup is set while the bullets are rolled.
        AskForCloseup(run, target, firing.deservesCloseup, timeToHit);
    }

    float TimeToHit(const ShipObject& host, const ShipObject& target) const {
        const float time = mFlight->CalculateProjectileMoveTime(host.View().Position() - target.View().Position(),
                                                                Stage().CurrentSpeed());
        const auto* planes = IsAirPlane(Weapon()) ? dynamic_cast<const AirPlaneMoveConfig*>(mFlight) : nullptr;
        // Planes attack after a part of their flight, plus a fixed delay. A flight of 4 seconds
        // with GetAttackT at 0.5 gives 3 seconds for an air strike and 4 for other planes.
        return planes ? time * planes->GetAttackT() + (IsAirStrikeType(Weapon()) ? 1 : 2) : time;
    }

    // A low hit rate reduces the damage instead of making the weapon miss.
    std::vector<BulletInfo> RollHitAndBullets(ActionRun& run, Firing& firing, ShipObject& target,
                                              const Vector3& offset) const {
        const AttackType type = run.skill.SkillAttackType();
        const SkillDamage damage = RollSkillDamage(run, target);
        const float hitRate = target.CalculateHitRate(type, run.host);
        // A damage of 1000 at a hit rate of 0.8 becomes a hit of 800.
        DamageInfo info = run.NewHit(&target, damage.amount * hitRate, true);
        info.SkillState = damage.state;
        info.IsIgnoreShield = run.host->HasStateTag(StateTagType::IgnoreShield);
        info.IsAoe = run.component.IsAoe;
        RollCritical(info, run.host, damage.extraCriticalRate);
        // Once set, this stays set for the later targets and volleys of the attack. The kill check
        // is skipped for critical hits and for hits without damage.
        firing.deservesCloseup |= info.IsCritical || (info.Damage > 0 && target.PreCheckIfWillBeKilled(info, run.host));

        // WeaponHit takes a copy of info, so all its fields must be filled before this line.
        const BulletMaker maker{
            std::make_shared<WeaponHit>(WeaponHit{run.shared_from_this(), info, damage.breaksBlock}), Weapon(), hitRate,
            offset, mSpecialHitsLeft > 0 || target.View().HaveShieldBasedSpecialEffect()};
        if (type == AttackType::AtNone) return {};
        if (type != AttackType::AtAirstrike) return maker.Shells(firing.bulletsInShot);
        // Only air strikes are remembered, as only they can lose all their bullets to the target's
        // defence.
        firing.strikes.push_back(maker.hit);
        return maker.Bombs();
    }

    void AskForCloseup(ActionRun& run, ShipObject& target, bool isDeserved, float timeToHit) const {
        if (!target.IsAlive() || Battle().Info().ModeType == protocol::BattleModePvpRaid ||
            Battle().CurrentTurnCount() < 1)
            return;
        if (!IsGunType(Weapon()) && !IsTorpedoType(Weapon()) && !IsAirPlane(Weapon())) return;
        // Once closeups are no longer allowed for this use, a target can still join one that is
        // already showing.
        if (!run.use.CanTriggerCriticalCloseup) return Stage().TryAddTargetToExistingCloseup(target);
        const BattleSkillAttackRangeType reach = run.skill.AttackRangeType();
        // A union attack does not start a closeup here, even for a critical hit.
        if (isDeserved && reach != BattleSkillAttackRangeType::UnionAttack)
            Stage().PlayRandomCriticalCloseup(Weapon(), *run.host, target,
                                              reach == BattleSkillAttackRangeType::SingleTarget, timeToHit);
    }

    const AttackEffectConfigBase* mEffect = nullptr;
    const ProjectileMoveConfigBase* mFlight = nullptr;
    // Belongs to the action and not to one run, so it carries over until ReadSpecialHits finds a
    // new counter.
    int mSpecialHitsLeft = 0;
};

const ActionFamily kNormalAttack{Action<SkillActionNormalAttack>(SkillActionType::NormalAttack)};

}  // namespace
