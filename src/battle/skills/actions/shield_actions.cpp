// Actions that protect or strengthen ships, for example with shields.
#include "battle/skills/actions/amounts.h"
#include "battle/skills/actions/skill_action_base.h"

namespace {

bool ShieldsOnlyHost(const ActionRun& run) { return run.row.int_param4 == 1; }

// Asks shieldFor for a size per ship, so the callers can give equal or individual shields. The
// size is cut to a whole number: 120.9 becomes 120. Ships that run.Affects rejects get no buff and
// are not counted.
template <class ShieldFor>
void GiveShields(ActionRun& run, ShieldFor shieldFor) {
    const int buffId = run.row.int_param1, turns = run.row.int_param2;
    for (ShipObject* ship : run.Receivers(ShieldsOnlyHost(run)))
        if (run.Affects(ship, run.row.bool_param1))
            run.result.AddCountAddedBuff(
                ship->BuffManager().AddBuff(run.host, run.host, buffId, turns, Truncate(shieldFor(*ship))));
}

// The shield is an amount, or a share of an attribute of the skill's owner or of the target.
void SkillActionAddShield(ActionRun& run) {
    const int flat = run.row.int_param3;
    const bool isOfHost = ShieldsOnlyHost(run) || run.row.int_param5 != 0;
    // The upgrade scales the share here: 0.1 with an upgrade of 0.5 gives 0.15. ShieldFromDamage
    // adds the upgrade instead.
    const float share = run.row.float_param1 * (1 + run.skill.GetShieldPercentUpgrade());
    const Attr attr = flat >= 1 ? Attr::HP : ReferenceAttribute(run.row);

    float ofHost = flat >= 1 ? flat : run.host ? share * ReferenceValue(run.row, *run.host, attr) : 0;
    // The host's modifier changes just the amount based on the host. With a base of 500 and a
    // modifier of 0.2, the shield is 600 before MultipleValue applies. Shares of a target's
    // attribute do not get this bonus.
    if (run.host) ofHost *= 1 + run.host->GetShipAttribute(Attr::SHIELD_CAST_MODIFIER);
    GiveShields(run, [&](const ShipObject& ship) {
        return run.use.MultipleValue * (isOfHost ? ofHost : ship.GetShipAttribute(attr) * share);
    });
}

// --- Shields for a share of some damage; each function returns their size

float ShieldFromDamage(const ActionRun& run, float damage) {
    // A damage of 1000 with a share of 0.2, an upgrade of 0.05 and a MultipleValue of 2 gives 500.
    return damage * (run.row.float_param1 + run.skill.GetShieldPercentUpgrade()) * run.use.MultipleValue;
}

float SkillActionAddShieldByDamage(const ActionRun& run) {
    return ShieldFromDamage(run, run.lastResult.AttackResults.TotalRealDamage);
}

// Adds up the damage of all component runs recorded in this use, whereas
// SkillActionAddShieldByDamage looks at the previous result alone.
float SkillActionAddShieldBySkillDamMade(const ActionRun& run) {
    const auto damageOf = [](const ComponentRun& each) {
        return each.ComponentActionResults.AttackResults.TotalRealDamage;
    };
    return ShieldFromDamage(run, SumOf(run.use.components, damageOf));
}

float SkillActionAddShieldByTriggerDamage(const ActionRun& run) {
    const float share = run.row.float_param1, mostOfMaximum = run.row.float_param2;
    if (!run.trigger || !run.host) return 0;
    // The host's maximum HP limits the shield. Half of 3000 damage would be 1500, but with 10000
    // HP and a limit of 0.1 the ship gets 1000. Neither the upgrade nor MultipleValue applies
    // here.
    return std::min(run.trigger->AttackResults.TotalRealDamage * share, run.host->GetRealMaxHp() * mostOfMaximum);
}

// Each receiver gets the full measured size; it is not divided among them.
void GiveMeasuredShields(ActionRun& run) {
    GiveShields(run, [&](const ShipObject&) { return run.value; });
}

// --- Existing shields

void SkillActionIncreaseShield(ActionRun& run) {
    const float share = run.row.float_param1, mostGrowth = run.row.float_param2;
    const bool growsAll = run.row.bool_param1;
    for (ShipObject* target : Living(run.targets)) {
        target->BuffManager().IncreaseShieldByPercent(share, growsAll, mostGrowth);
        // Called after the change, so that the ship reacts to the new size of the shield.
        target->OnShipShieldModified();
    }
}

// --- Grants

struct SkillActionAddDmgResByAttacker : SkillActionBase {
    // Does its work before the waits of the run, so the resistance already applies during them. It
    // returns true in each case, which lets the remaining phases run.
    bool StartAction(ActionRun& run) override {
        const float step = run.row.float_param1, most = run.row.float_param2;
        ShipObject* attacker = run.trigger && run.trigger->Skill ? run.trigger->Skill->HostShip() : nullptr;
        if (!attacker || !run.host) return true;
        // A reference to the entry for this attacker, so the next line updates the stored value.
        // With a step of 0.05 and a limit of 0.2, the fourth hit reaches the limit and later hits
        // add nothing.
        float& resistance = run.host->DamageResByAttacker.Of(attacker);
        resistance = std::min(resistance + step, most);
        return true;
    }
};

// Gives the targets a passive skill. Blocks it while this skill is blocked, or while the owner of this skill is sunk.
struct SkillActionAddPassiveToTarget : SkillActionBase {
    void OnCreate() override {
        Skill().OnSkillBlockedStateChangedListener.Append(this, &SkillActionAddPassiveToTarget::OnBlockedStateChanged);
        Hub().OnShipDeadListener.Append(this, &SkillActionAddPassiveToTarget::OnShipDead);
        Hub().OnShipReviveListener.Append(this, &SkillActionAddPassiveToTarget::OnShipRevive);
    }

    // The listeners hold a pointer to this action, so all three must be removed before it is
    // destroyed.
    void Dispose() override {
        Skill().OnSkillBlockedStateChangedListener.Remove(this);
        Hub().OnShipDeadListener.Remove(this);
        Hub().OnShipReviveListener.Remove(this);
    }

    Task<> DoAction(ActionRun& run) override {
        const int skillId = run.row.int_param1;
        const bool skipsOwners = run.row.bool_param2;
        if (skillId <= 0 || run.IsWeak(run.host, run.row.bool_param1)) co_return;
        for (ShipObject* target : run.targets) {
            BattleSkillManager& skills = target->SkillManager();
            // A target that already has a skill from this action is skipped, so repeated runs do
            // not stack it. With bool_param2, ships that have the same passive from elsewhere are
            // skipped as well.
            if (mSkillList.Find(target) || (skipsOwners && skills.HasPassiveSkillById(skillId))) continue;
            BattleSkillData* granted = BattleSkillData::CreateBattleSkill(skillId, &skills);
            if (!granted) break;
            // The id is the same for all targets, so a skill that is not passive ends the whole
            // loop. It has not been added to a ship yet and must be disposed of here.
            if (!granted->AsPassive()) co_return granted->Dispose();
            skills.AddTempSkill(granted);
            // Remembered so that BlockGranted can reach the skill later.
            mSkillList.Of(target) = granted;
        }
    }

    void OnShipDead(ShipObject* ship, ShipObject* /*killer*/) {
        if (ship == HostShip()) DisableRelatedSkills();
    }
    void OnShipRevive(ShipObject* ship) {
        if (ship == HostShip()) EnableRelatedSkills();
    }
    void OnBlockedStateChanged() { BlockGranted(Skill().IsBlocked()); }

    void EnableRelatedSkills() { BlockGranted(false); }
    void DisableRelatedSkills() { BlockGranted(true); }
    void BlockGranted(bool blocked) {
        // Loops over a copy, so changes to mSkillList while a skill is being blocked cannot
        // disturb the loop.
        for (const auto& [ship, granted] : CopyOf(mSkillList)) granted->SetIsBlocked(blocked);
    }

    PerShip<BattleSkillData*> mSkillList;
};

// Raises an attribute of the skill's owner until the wave ends, even if the ship loses the skill earlier.
struct SkillActionAddBaseAttr : SkillActionBase {
    void OnCreate() override {
        // Read once at creation, so that shares do not compound. With a base of 100, two raises of
        // 10% give 120, not 121.
        if (HostShip()) mOriginAttrValue = HostShip()->Data().GetShipBasicAttribute(Attribute());
    }

    Task<> DoAction(ActionRun& run) override {
        if (run.host && !run.IsWeak(run.host, run.row.bool_param1)) ApplyBaseAttrIncrease(run);
        co_return;
    }

    void ApplyBaseAttrIncrease(const ActionRun& run) {
        const bool isShare = run.row.int_param1 > 0;
        // With a positive int_param1, float_param1 is a share of the original value; otherwise it
        // is the amount itself.
        Raise(run.use.MultipleValue * run.row.float_param1 * (isShare ? mOriginAttrValue : 1));
        Hub().OnBattleRoundEndListener.Add(this, &SkillActionAddBaseAttr::UpdateOnRoundEnd);
    }

    void UpdateOnRoundEnd() {
        Hub().OnBattleRoundEndListener.Remove(this);
        // Takes back the sum of all raises, however often the action has run, and so brings the
        // total back to 0.
        Raise(-mTotalIncreaseValue);
    }

    float GetShipAttributeAffect(Attr attr) const override { return attr == Attribute() ? mTotalIncreaseValue : 0; }

    Attr Attribute() const { return Attributes::IntToEnum(RawData().ref_attr_id); }

    // Changes the ship's own data, which is why the bonus does not depend on the skill staying on
    // the ship.
    void Raise(float amount) {
        ShipObject& host = *HostShip();
        host.Data().SetShipBasicAttribute(Attribute(), host.Data().GetShipBasicAttribute(Attribute()) + amount);
        mTotalIncreaseValue += amount;
        // Lowering the maximum can leave the current HP above it: at 1100 HP with a new maximum of
        // 1000, the ship drops to 1000. A raise does not heal.
        if (Attribute() == Attr::HP) host.SetCurrentHp(std::min(host.GetCurrentHp(), host.GetRealMaxHp()));
    }

    float mOriginAttrValue = 0, mTotalIncreaseValue = 0;
};

const ActionFamily kShieldActions{
    Action(SkillActionType::AddShield, SkillActionAddShield),
    Action(SkillActionType::AddShieldByDmgMade, SkillActionAddShieldByDamage, GiveMeasuredShields),
    Action<SkillActionAddBaseAttr>(SkillActionType::AddBaseAttr),
    Action<SkillActionAddPassiveToTarget>(SkillActionType::AddPassiveToTarget),
    Action<SkillActionAddDmgResByAttacker>(SkillActionType::AddDmgResByAttacker),
    Action(SkillActionType::AddShieldBySkillDamMade, SkillActionAddShieldBySkillDamMade, GiveMeasuredShields),
    Action(SkillActionType::IncreaseShield, SkillActionIncreaseShield),
    Action(SkillActionType::AddShieldByTriggerDmg, SkillActionAddShieldByTriggerDamage, GiveMeasuredShields),
};

}  // namespace
