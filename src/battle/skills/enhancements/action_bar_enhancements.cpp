// Enhancements that fill the skill owner's action bar when ships are hit, even while the skill is blocked.
#include "battle/skills/enhancements/skill_passive_enhance_base.h"

namespace {

void FillBarOf(ShipObject& host, float share) {
    host.ChangeActionBar(share, false, host.GetShipAttribute(Attr::ACTION_BAR_ENHANCE));
    host.Hint("LOC_BATTLELOG_ACTIONBAR_INCREASE", kGoodHint);
}

// Rolls at most once per turn for each pair of attacker and ally.
class SkillEnhanceAddActionBarOnAllyCritAttacked : public SkillPassiveEnhanceBase {
    void OnCreate() override {
        const auto onHit = [this](ShipObject* attacker, const DamageInfo& hit, const Vector3&, bool) {
            if (attacker && hit.Target && hit.IsDirectlyAttacked && hit.IsCritical) OnCriticalHit(attacker, hit.Target);
        };
        Hub().OnShipHpChangedListener.Append(this, onHit);
        // Forgetting the pairs here lets the same attacker and ally cause a roll again in the next
        // turn.
        Hub().OnBattleTurnEndListener.Append(this, [this] { mAlliesByAttacker.clear(); });
    }

    void OnCriticalHit(ShipObject* attacker, ShipObject* victim) {
        const float share = Row().float_param1, chance = Row().float_param2;
        // Hits on the host itself don't count, nor do hits on the other side.
        if (victim == &Host() || !BattleManager::IsSameGroup(*victim, Host())) return;
        Ships& counted = mAlliesByAttacker.Of(attacker);
        if (std::ranges::count(counted, victim)) return;
        // The pair is recorded before the roll, so a failed roll also uses up its chance for this
        // turn. If one attacker lands critical hits on ally A twice and on ally B once, there are
        // two rolls.
        counted.push_back(victim);
        if (Roll() <= chance) FillBarOf(Host(), share);
    }

    PerShip<Ships> mAlliesByAttacker;
};

// Fills the bar when one hit takes a watched ship from at or above a share of its maximum hit
// points to below it.
class SkillEnhanceAddActionBarByHpLowerThanValue : public SkillPassiveEnhanceBase {
    void OnCreate() override {
        Hub().OnShipHpChangedListener.Append(this, [this](ShipObject*, const DamageInfo& hit, const Vector3&, bool) {
            if (hit.Target && !hit.IsHeal && hit.RealDamage > 0 && Watches(*hit.Target))
                OnDamage(*hit.Target, hit.RealDamage);
        });
    }

    bool Watches(const ShipObject& ship) const {
        const bool isAlly = BattleManager::IsSameGroup(ship, Host()), isHost = &ship == &Host();
        // The cases are relative to the host: rivals, its whole side, its side without itself, or
        // itself alone. Other values watch every ship.
        switch (Row().int_param1) {
            case 0: return !isAlly;
            case 1: return isAlly;
            case 2: return isAlly && !isHost;
            case 3: return isHost;
            default: return true;
        }
    }

    void OnDamage(const ShipObject& ship, float damage) {
        const float share = Row().float_param1, threshold = Row().float_param2;
        const float hp = ship.GetCurrentHp(), maximum = ship.GetRealMaxHp();
        // The current hit points already lack the damage, so adding it back gives the state before
        // the hit. With a threshold of 0.5 and a maximum of 1000, a hit of 100 that leaves 450
        // goes from 0.55 to 0.45 and fills the bar. The next hit of 100 starts at 0.45 and does
        // nothing. Healing back above the threshold makes another crossing possible.
        if (hp / maximum < threshold && threshold <= (hp + damage) / maximum) FillBarOf(Host(), share);
    }
};

const EnhancementFamily kActionBarEnhancements{
    Enhancement<SkillEnhanceAddActionBarOnAllyCritAttacked>(
        SkillPassiveEnhanceType::PassiveAddActionBarOnAllyCritAttacked),
    Enhancement<SkillEnhanceAddActionBarByHpLowerThanValue>(
        SkillPassiveEnhanceType::PassiveAddActionBarByHpLowerThanValue),
};

}  // namespace
