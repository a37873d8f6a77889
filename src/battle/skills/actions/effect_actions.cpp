// Actions that only show something, that pick other actions, or that move the host's bar in answer to an attack.
#include "battle/data/skill_effect_configs.h"
#include "battle/skills/actions/skill_action_base.h"

namespace {

struct SkillActionPlayEffect : SkillActionBase {
    void OnCreate() override {
        const std::string& name = RawData().string_param;
        if (name.find_first_not_of(" \t") == name.npos)
            return LogError("Skill action PlayEffectAndAttack does not have effect config ! action id = {}",
                            RawData().id);
        mConfig = Stage().Data<SkillEffectConfigBase>(AttackEffectPath(name));
        if (mConfig) Stage().PreloadSkillEffect(*mConfig);
    }

    Task<> DoAction(ActionRun& run) override {
        if (!mConfig) co_return;
        if (run.host && !mConfig->AnimName.empty()) run.host->View().PlaySkillAnimation(mConfig->AnimName, 0.1f);
        if (!mConfig->SkillEffectPrefabPath.empty()) Stage().PlaySkillEffect(*mConfig, run.host, Living(run.targets));
        co_await Seconds(mConfig->ActionDurationTime);
    }

    const SkillEffectConfigBase* mConfig = nullptr;
};

void SkillActionPlayAvatarAnim(ActionRun& run) {
    if (run.host) run.host->View().PlayAvatarAnim(run.row.string_param);
}

// Runs int_param5 of the four actions that the other whole numbers name.
struct SkillActionRandomAction : SkillActionBase {
    void OnCreate() override {
        const skill_action_raw& row = RawData();
        for (const auto* each :
             RowsOf<skill_action_raw>({row.int_param1, row.int_param2, row.int_param3, row.int_param4}))
            if (auto action = CreateSkillAction(*each, Component())) mActions.push_back(std::move(action));
    }

    void Dispose() override {
        for (const auto& action : mActions) action->Dispose();
    }

    Task<> DoAction(ActionRun& run) override {
        if (run.row.int_param5 <= 0) co_return;
        std::vector<SkillActionBase*> picked;
        for (const auto& action : mActions) picked.push_back(action.get());
        KeepRandom(picked, run.row.int_param5);
        Batch running;
        for (SkillActionBase* action : picked) run.StartSubAction(*action, running.Join());
        co_await running.Ended();
    }

    std::vector<std::unique_ptr<SkillActionBase>> mActions;
};

// --- The host's own bar, by a share that is worked out at the start

struct BarAnswerAction : SkillActionBase {
    virtual float Share(const ActionRun& run) const = 0;

    bool StartAction(ActionRun& run) override {
        if (run.host) run.value = Share(run);
        return run.host;
    }
    Task<> DoAction(ActionRun& run) override {
        ShipObject& host = *run.host;
        host.ChangeActionBar(run.value, false, host.GetShipAttribute(Attr::ACTION_BAR_ENHANCE));
        if (run.value > kTiny) host.Hint("LOC_BATTLELOG_ACTIONBAR_INCREASE", kGoodHint);
        if (run.value < -kTiny) host.Hint("LOC_BATTLELOG_ACTIONBAR_DECREASE", kBadHint);
        co_return;
    }
};

struct SkillActionChangeActionBarByDmgTaken : BarAnswerAction {
    float Share(const ActionRun& run) const override {
        const float forEachStep = run.row.float_param1, step = run.row.float_param2;  // a share of the maximum
        const auto* taken = run.trigger ? run.trigger->AttackResults.PerTargetDamage.Find(run.host) : nullptr;
        if (!taken || taken->TotalRealDamage <= 0 || step <= 0) return 0;
        return forEachStep * Truncate(taken->TotalRealDamage / run.host->GetRealMaxHp() / step);
    }
};

struct SkillActionChangeActionBarByAttackType : BarAnswerAction {
    float Share(const ActionRun& run) const override {
        const BattleSkillData* skill = run.trigger && run.trigger->Skill ? run.trigger->Skill : run.lastResult.Skill;
        return skill && skill->CheckIsAoeAttackSkill() ? run.row.float_param1 : run.row.float_param2;
    }
};

const ActionFamily kEffectActions{
    Action<SkillActionPlayEffect>(SkillActionType::PlayEffect),
    Action<SkillActionRandomAction>(SkillActionType::RandomAction),
    Action<SkillActionChangeActionBarByDmgTaken>(SkillActionType::ChangeActionBarByDmgTaken),
    Action<SkillActionChangeActionBarByAttackType>(SkillActionType::ChangeActionBarByAttackType),
    Action(SkillActionType::PlayAvatarAnim, SkillActionPlayAvatarAnim),
};

}  // namespace
