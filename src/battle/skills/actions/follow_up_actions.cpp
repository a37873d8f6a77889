// Actions that revive or summon ships, or use another skill.
#include "battle/skills/actions/skill_action_base.h"
#include "framework/assets/asset_paths.h"

namespace {

// --- Reviving and summoning

class SkillActionRevive : public SkillActionBase {
    // While pending skills are being triggered, the base class's step before the action is left
    // out and DoAction follows directly.
    Task<> PreAction(ActionRun& run) override {
        if (!GamePlay().IsInTriggeringPendingSkills()) co_await SkillActionBase::PreAction(run);
    }

    Task<> DoAction(ActionRun& run) override {
        const bool revives = run.row.int_param1 > 0, hostOnly = run.row.int_param4 > 0;
        const float shareOfHp = run.row.float_param1, shareOfBar = run.row.float_param2;
        for (ShipObject* ship : run.Receivers(hostOnly)) {
            // An int_param1 of 0 or less turns the whole action off. Living ships are passed over,
            // so the action never resets their hit points.
            if (!revives || ship->IsAlive()) continue;
            const float hp = ship->GetRealMaxHp() * shareOfHp;
            // The host takes the pending route and every other ship is revived directly. Only a
            // call that reports success is counted in the result. With 8000 maximum hit points and
            // a share of 0.25, the ship gets 2000.
            if (ship == run.host ? ship->PendingRevive(hp, shareOfBar) : ship->ShipRevive(hp, shareOfBar))
                run.result.AddCountRevivedTargets(ship);
        }
        co_return;
    }
};

constexpr float kSummonShowsAfter = 1.5f, kSummonArrivesAfter = 2.5f;

void SummonInto(ShipGroup& group, int summonGroupId, Callback<void()> onArrived) {
    group.SummonWarship(summonGroupId, Unguarded([onArrived](ShipObject* ship) {
                            // onArrived has to be called on this path too, because the summoning
                            // action waits for every arrival it has joined.
                            if (!ship) return onArrived();
                            ship->View().PlayAnimation(GlobalDefine::ANIM_SHIPS_APPEAR, false);
                            Timeline& time = Clock::Instance().game;
                            time.After(kSummonShowsAfter, Guard(ship, [ship] { Hub().OnShipLoaded(ship); }));
                            time.After(kSummonArrivesAfter, onArrived);
                        }));
}

Task<> SkillActionSummonWarship(ActionRun& run) {
    const int summonGroupId = run.row.int_param1, wanted = run.row.int_param2;
    if (!run.host || wanted == 0) co_return;
    ShipGroup* group = Battle().GetSelfShipGroup(*run.host);
    // With two free slots and three ships wanted, only two are summoned.
    const int count = std::min(group->GetAvailableShipSlotsCount(), wanted);
    Batch arrivals;
    for (int started = 0, slot = 0; started < count; ++started) {
        // The search continues behind the last slot used, because a ship that is still on its way
        // may not occupy its slot yet. Starting from the beginning could choose the same slot
        // twice.
        slot = group->FindAvailableShipSlot(slot + 1);
        if (slot < 0) co_return;
        const Callback<void()> arrived = arrivals.Join();
        const Callback<void()> summon = Guard(group, [=] { SummonInto(*group, summonGroupId, arrived); });
        // Waits only until the view asks for the next summon, so the ships start one after another
        // while their arrivals may overlap.
        co_await WaitFor([&](auto startNext) { run.host->View().OnSummonObject(slot, summon, startNext); });
    }
    co_await arrivals.Ended();
}

// --- Follow-up skills

void UseAsPartOf(ActionRun& run, BattleSkillData& skill, SkillUseRequest request, Batch& batch) {
    run.isCountedElsewhere = true;
    run.UseSkill(skill, std::move(request), Guard(&run, [&run, done = batch.Join()](SharedResult result) {
                     // The result is merged before done is called, because done can let the
                     // waiting action go on and that action's result must be complete by then.
                     run.result.CombineActionResult(*result);
                     done();
                 }));
}

// Adapts a plain callback for skill uses whose result isn't merged into that of the action.
Callback<void(SharedResult)> WithoutResult(Callback<void()> done) {
    return Unguarded([done](SharedResult) { done(); });
}

// Random teammates use their default skills on the target of this turn.
Task<> SkillActionRandomUnionDefaultAttack(ActionRun& run) {
    // A count of 0 means one teammate, and a modifier of 0.01 or less means unchanged damage.
    const int count = run.row.int_param1 == 0 ? 1 : run.row.int_param1;
    const float damageModifier = run.row.float_param1 > 0.01f ? run.row.float_param1 : 1;
    if (!run.host) co_return;
    Ships candidates = Living(Without(run.host->OwnSide(), run.host)), drawn;
    while (std::ssize(drawn) < count && !candidates.empty()) drawn.push_back(TakeRandom(candidates));

    Batch attacks;
    for (ShipObject* teammate : drawn) {
        // A drawn teammate that can't act or gives in to chaos uses up its place, and no other is
        // drawn instead. Chaos is tried only on teammates that can act.
        if (!teammate->TryActionCheck() || teammate->TryTriggerTrueChaos() || teammate->TryTriggerChaos()) continue;
        BattleSkillData* attack = teammate->SkillManager().DefaultSkill();
        if (!attack) continue;
        teammate->Hint("LOC_BATTLELOG_ASSISTATTACK", kGoodHint);
        UseAsPartOf(run, *attack, {.isUnionAttack = true, .skillDamageModifier = damageModifier}, attacks);
    }
    co_await attacks.Ended();
}

// Uses a copy of the skill in int_param1. The copy has its own cooldown, which the player doesn't see.
class SkillActionUseActiveSkill : public SkillActionBase {
    void OnCreate() override {
        const int skillId = RawData().int_param1;
        // If the skill doesn't exist, mSkillData stays null and StartAction refuses every run.
        if (skill_info_raw::GetData(skillId))
            mSkillData = BattleSkillData::CreateBattleSkill(skillId, Skill().SkillManager());
        else LogError("Skill action {}: there is no skill {}", RawData().id, skillId);
    }

    void Dispose() override {
        // The copy was created by this action, so it is disposed with it.
        if (mSkillData) mSkillData->Dispose();
    }

    bool StartAction(ActionRun& run) override { return mSkillData && (!run.host || run.host->TryActionCheck()); }

    Task<> DoAction(ActionRun& run) override {
        // The action waits for the skill to end but drops its result, unlike the action below,
        // which merges it.
        co_await WaitFor([&](auto done) { run.UseSkill(*mSkillData, {.targets = run.targets}, WithoutResult(done)); });
    }

    BattleSkillData* mSkillData = nullptr;
};

class SkillActionUseSelfActiveSkill : public SkillActionBase {
    // DoAction uses the host without checking it, so a run without a host must be refused here.
    bool StartAction(ActionRun& run) override { return run.host && run.host->TryActionCheck(); }

    Task<> DoAction(ActionRun& run) override {
        const int position = run.row.int_param1;
        const BattleSkillManager& skills = run.host->SkillManager();
        Batch use;
        // Position 0 stands for the default skill, and other positions are looked up in the skill
        // manager.
        if (BattleSkillData* skill = position == 0 ? skills.DefaultSkill() : skills.GetSkillAt(position))
            UseAsPartOf(run, *skill, {.targets = run.targets}, use);
        co_await use.Ended();
    }
};

// Runs once per turn, and never in reaction to another counter-attack or an assist.
class SkillActionCounterAttack : public SkillActionBase {
    bool StartAction(ActionRun& run) override {
        const SkillUseRequest& cause = run.use.request;
        return run.host && !run.host->isCounterAttack && run.host->TryActionCheck() &&
               !cause.isTriggeredByUnionAttack && !cause.isTriggeredByCounterAttack;
    }

    Task<> DoAction(ActionRun& run) override {
        ShipObject& host = *run.host;
        BattleSkillData* attack = host.SkillManager().DefaultSkill();
        // Check again, because another counter-attack may have started during pre_action_time.
        if (!attack || host.isCounterAttack) co_return;
        // If chaos takes over, the counter-attack is dropped and the step after the action is
        // skipped as well.
        run.skipsPostAction = host.TryTriggerChaos() || host.TryTriggerTrueChaos();
        ShipObject* target = run.targets.front();
        if (run.skipsPostAction || target == &host || IsDead(target)) co_return;

        host.Hint("LOC_BATTLELOG_COUNTERATTACK", kGoodHint);
        // Set before the skill is used, so that a counter-attack set off during it is already
        // refused. The flag stays set when the action ends, which is what holds the host to one.
        host.isCounterAttack = true;
        Batch use;
        run.UseSkill(*attack,
                     {.selectedTarget = target, .isCounterAttack = true, .skillDamageModifier = DamageModifier()},
                     WithoutResult(use.Join()));
        // Fires once the attack has been requested, without waiting for it to end.
        host.Trigger(Timing::PassiveTriggerOnCounterAttackStart);
        co_await use.Ended();
    }

    // A base of 0.5 with an extra ratio of 0.2 and a scale of 1.5 gives 1.05. With a base of 0.01
    // or less, both attributes are ignored and the damage stays unchanged.
    float DamageModifier() const {
        const float base = RawData().float_param1;
        if (base <= 0.01f) return 1;
        return (base + HostShip()->GetShipAttribute(Attr::COUNTER_ATTACK_EXTRA_RATIO)) *
               HostShip()->GetShipAttribute(Attr::COUNTER_ATTACK_RATIO_SCALE);
    }
};

const ActionFamily kFollowUpActions{
    Action<SkillActionRevive>(SkillActionType::ReviveTarget),
    Action(SkillActionType::SummonWarship, SkillActionSummonWarship),
    Action(SkillActionType::UnionTeammateAttack, SkillActionRandomUnionDefaultAttack),
    Action<SkillActionUseActiveSkill>(SkillActionType::UseActiveSkill),
    Action<SkillActionUseSelfActiveSkill>(SkillActionType::UseSelfActiveSkill),
    Action<SkillActionCounterAttack>(SkillActionType::CounterAttack),
};

}  // namespace
