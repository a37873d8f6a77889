// Actions that protect or strengthen ships: shields, which are buffs, resistances, lent passives, raised attributes.
#include "battle/skills/actions/amounts.h"
#include "battle/skills/actions/skill_action_base.h"

namespace {

bool ShieldsOnlyHost(const ActionRun& run) { return run.row.int_param4 == 1; }

template <class ShieldFor>
void GiveShields(ActionRun& run, ShieldFor shieldFor) {
    const int buffId = run.row.int_param1, turns = run.row.int_param2;
    for (ShipObject* ship : run.Receivers(ShieldsOnlyHost(run)))
        if (run.Affects(ship, run.row.bool_param1))
            run.result.AddCountAddedBuff(
                ship->BuffManager().AddBuff(run.host, run.host, buffId, turns, Truncate(shieldFor(*ship))));
}

// An amount or a share of an attribute of the host, or for each target a share of its own.
void SkillActionAddShield(ActionRun& run) {
    const int flat = run.row.int_param3;
    const bool isOfHost = ShieldsOnlyHost(run) || run.row.int_param5 != 0;
    const float share = run.row.float_param1 * (1 + run.skill.GetShieldPercentUpgrade());
    const Attr attr = flat >= 1 ? Attr::HP : ReferenceAttribute(run.row);

    float ofHost = flat >= 1 ? flat : run.host ? share * ReferenceValue(run.row, *run.host, attr) : 0;
    if (run.host) ofHost *= 1 + run.host->GetShipAttribute(Attr::SHIELD_CAST_MODIFIER);
    GiveShields(run, [&](const ShipObject& ship) {
        return run.use.MultipleValue * (isOfHost ? ofHost : ship.GetShipAttribute(attr) * share);
    });
}

// --- Shields worth a share of some damage, as it stood when the action started

struct ShieldFromDamageAction : SkillActionBase {
    virtual float Shield(const ActionRun& run) const = 0;

    static float ShareOf(float damage, const ActionRun& run) {
        return damage * (run.row.float_param1 + run.skill.GetShieldPercentUpgrade()) * run.use.MultipleValue;
    }
    bool StartAction(ActionRun& run) override {
        run.value = Shield(run);
        return true;
    }
    Task<> DoAction(ActionRun& run) override {
        GiveShields(run, [&](const ShipObject&) { return run.value; });
        co_return;
    }
};

struct SkillActionAddShieldByDamage : ShieldFromDamageAction {
    float Shield(const ActionRun& run) const override {
        return ShareOf(run.lastResult.AttackResults.TotalRealDamage, run);
    }
};

struct SkillActionAddShieldBySkillDamMade : ShieldFromDamageAction {
    float Shield(const ActionRun& run) const override {
        if (!run.lastResult.Skill) return 0;
        const auto damageOf = [](const ComponentRun& each) {
            return each.ComponentActionResults.AttackResults.TotalRealDamage;
        };
        return ShareOf(SumOf(run.use.components, damageOf), run);
    }
};

struct SkillActionAddShieldByTriggerDamage : ShieldFromDamageAction {
    float Shield(const ActionRun& run) const override {
        const float share = run.row.float_param1, mostOfMaximum = run.row.float_param2;
        if (!run.trigger || !run.host) return 0;
        return std::min(run.trigger->AttackResults.TotalRealDamage * share, run.host->GetRealMaxHp() * mostOfMaximum);
    }
};

void SkillActionIncreaseShield(ActionRun& run) {
    const float share = run.row.float_param1, mostGrowth = run.row.float_param2;
    const bool growsAll = run.row.bool_param1;
    for (ShipObject* target : Living(run.targets)) {
        target->BuffManager().IncreaseShieldByPercent(share, growsAll, mostGrowth);
        target->OnShipShieldModified();
    }
}

// --- Grants

struct SkillActionAddDmgResByAttacker : SkillActionBase {
    bool StartAction(ActionRun& run) override {
        const float step = run.row.float_param1, most = run.row.float_param2;
        ShipObject* attacker = run.trigger && run.trigger->Skill ? run.trigger->Skill->HostShip() : nullptr;
        if (!attacker || !run.host) return true;
        float& resistance = run.host->DamageResByAttacker.Of(attacker);
        resistance = std::min(resistance + step, most);
        return true;
    }
};

// Each ship gets the skill once, and keeps it. It rests while the giver is sunk or the giving skill is blocked.
struct SkillActionAddPassiveToTarget : SkillActionBase {
    void OnCreate() override {
        Skill().OnSkillBlockedStateChangedListener.Append(this, [this] { BlockGranted(Skill().IsBlocked()); });
        Hub().OnShipDeadListener.Append(this, [this](ShipObject* ship, ShipObject*) {
            if (ship == HostShip()) BlockGranted(true);
        });
        Hub().OnShipReviveListener.Append(this, [this](ShipObject* ship) {
            if (ship == HostShip()) BlockGranted(false);
        });
    }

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
            if (mSkillList.Find(target) || (skipsOwners && skills.HasPassiveSkillById(skillId))) continue;
            BattleSkillData* granted = BattleSkillData::CreateBattleSkill(skillId, &skills);
            if (!granted) break;
            if (!granted->AsPassive()) co_return granted->Dispose();
            skills.AddTempSkill(granted);
            mSkillList.Of(target) = granted;
        }
    }

    void BlockGranted(bool blocked) {
        for (const auto& [ship, granted] : CopyOf(mSkillList)) granted->SetIsBlocked(blocked);
    }

    PerShip<BattleSkillData*> mSkillList;
};

// Raises an attribute of the host until the wave ends.
struct SkillActionAddBaseAttr : SkillActionBase {
    void OnCreate() override {
        if (!HostShip()) return;
        mOriginAttrValue = HostShip()->Data().GetShipBasicAttribute(Attribute());
        Hub().OnBattleRoundEndListener.Append(this, [this] { Raise(-mTotalIncreaseValue); });
    }

    void Dispose() override { Hub().OnBattleRoundEndListener.Remove(this); }

    Task<> DoAction(ActionRun& run) override {
        const bool isShare = run.row.int_param1 > 0;
        if (run.host && !run.IsWeak(run.host, run.row.bool_param1))
            Raise(run.use.MultipleValue * run.row.float_param1 * (isShare ? mOriginAttrValue : 1));
        co_return;
    }

    float GetShipAttributeAffect(Attr attr) const override { return attr == Attribute() ? mTotalIncreaseValue : 0; }

    Attr Attribute() const { return Attributes::IntToEnum(RawData().ref_attr_id); }

    void Raise(float amount) {
        ShipObject& host = *HostShip();
        host.Data().SetShipBasicAttribute(Attribute(), host.Data().GetShipBasicAttribute(Attribute()) + amount);
        mTotalIncreaseValue += amount;
        if (Attribute() == Attr::HP) host.SetCurrentHp(std::min(host.GetCurrentHp(), host.GetRealMaxHp()));
    }

    float mOriginAttrValue = 0, mTotalIncreaseValue = 0;
};

const ActionFamily kShieldActions{
    Action(SkillActionType::AddShield, SkillActionAddShield),
    Action<SkillActionAddShieldByDamage>(SkillActionType::AddShieldByDmgMade),
    Action<SkillActionAddBaseAttr>(SkillActionType::AddBaseAttr),
    Action<SkillActionAddPassiveToTarget>(SkillActionType::AddPassiveToTarget),
    Action<SkillActionAddDmgResByAttacker>(SkillActionType::AddDmgResByAttacker),
    Action<SkillActionAddShieldBySkillDamMade>(SkillActionType::AddShieldBySkillDamMade),
    Action(SkillActionType::IncreaseShield, SkillActionIncreaseShield),
    Action<SkillActionAddShieldByTriggerDamage>(SkillActionType::AddShieldByTriggerDmg),
};

}  // namespace
