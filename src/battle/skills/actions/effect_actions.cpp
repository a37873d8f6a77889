// Actions that only show something, and one that runs random other actions.
#include "base/trimmed.h"
#include "battle/data/skill_effect_configs.h"
#include "battle/skills/actions/skill_action_base.h"

namespace {

// Plays skill effects and avatar animations, and runs a random choice of other actions. Configs
// and sub-actions are prepared once in OnCreate, and DoAction only uses what it finds there. The
// effect action lasts as long as its config says, the avatar animation isn't waited for, and the
// random action waits for the sub-actions it has started.
struct SkillActionPlayEffect : SkillActionBase {
    void OnCreate() override {
        const std::string& name = RawData().string_param;
        if (IsBlank(name))
            return LogError("Skill action PlayEffectAndAttack does not have effect config ! action id = {}",
                            RawData().id);
        mConfig = Stage().Data<SkillEffectConfigBase>(AttackEffectPath(name));
        // Preloading at creation keeps the loading out of the moment when the effect is played.
        if (mConfig) Stage().PreloadSkillEffect(*mConfig);
    }

    Task<> DoAction(ActionRun& run) override {
        // Without a config the action ends at once and waits for nothing.
        if (!mConfig) co_return;
        if (run.host && !mConfig->AnimName.empty()) run.host->View().PlaySkillAnimation(mConfig->AnimName, 0.1f);
        if (!mConfig->SkillEffectPrefabPath.empty()) Stage().PlaySkillEffect(*mConfig, run.host, Living(run.targets));
        // Waits for the configured time even if neither the animation nor the effect was played,
        // so the duration alone sets the pace.
        co_await Seconds(mConfig->ActionDurationTime);
    }

    const SkillEffectConfigBase* mConfig = nullptr;
};

void SkillActionPlayAvatarAnim(ActionRun& run) {
    if (run.host) run.host->View().PlayAvatarAnim(run.row.string_param);
}

// Runs int_param5 random actions from the four in the other integer columns.
struct SkillActionRandomAction : SkillActionBase {
    void OnCreate() override {
        const skill_action_raw& row = RawData();
        // Rows for which no action can be created are left out, so mActions may hold fewer than
        // four.
        for (const auto* each :
             RowsOf<skill_action_raw>({row.int_param1, row.int_param2, row.int_param3, row.int_param4}))
            if (auto action = CreateSkillAction(*each, Component())) mActions.push_back(std::move(action));
    }

    // The sub-actions belong to this action, so nothing else passes Dispose on to them.
    void Dispose() override {
        for (const auto& action : mActions) action->Dispose();
    }

    Task<> DoAction(ActionRun& run) override {
        if (run.row.int_param5 <= 0) co_return;
        // The choice is made on a separate list of plain pointers, so mActions keeps all
        // sub-actions for the next run. With three of them and an int_param5 of 2, two are run.
        std::vector<SkillActionBase*> picked;
        for (const auto& action : mActions) picked.push_back(action.get());
        KeepRandom(picked, run.row.int_param5);
        Batch running;
        // Starts all picked actions before waiting, so they overlap. Each gets its own callback
        // from Join, and the wait ends after the last one has called it.
        for (SkillActionBase* action : picked) run.StartSubAction(*action, running.Join());
        co_await running.Ended();
    }

    std::vector<std::unique_ptr<SkillActionBase>> mActions;
};

const ActionFamily kEffectActions{
    Action<SkillActionPlayEffect>(SkillActionType::PlayEffect),
    Action<SkillActionRandomAction>(SkillActionType::RandomAction),
    Action(SkillActionType::PlayAvatarAnim, SkillActionPlayAvatarAnim),
};

}  // namespace
