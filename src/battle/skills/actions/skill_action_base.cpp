/*
 * Creates skill actions from their rows and takes each run through its phases. Plain functions are
 * wrapped in small action structs, so the runner treats them like hand-written ones. A run is a
 * coroutine that shares ownership of its ActionRun, and waits between phases follow the battle
 * speed. Whether the phases finish, are refused or throw, the result is recorded and reported
 * afterwards, so the caller can continue.
 */
#include "battle/skills/actions/skill_action_base.h"

namespace {

// Times in rows are meant for normal speed: at a ratio of 2, a wait of 3 seconds takes 1.5.
auto RowSeconds(float seconds) { return Seconds(seconds / Battle().Timer().ExtraBattleSpeedRatio); }

template <class Result>
struct FunctionAction : SkillActionBase {
    explicit FunctionAction(Result (*effect)(ActionRun&)) : effect(effect) {}

    Task<> DoAction(ActionRun& run) override {
        // An effect that returns nothing is finished after the call, while one that returns a Task
        // must be awaited, or the run would go on before it ends.
        if constexpr (std::is_void_v<Result>) co_return effect(run);
        else co_await effect(run);
    }

    Result (*effect)(ActionRun&);
};

struct MeasuringAction : FunctionAction<void> {
    MeasuringAction(float (*measure)(const ActionRun&), void (*effect)(ActionRun&))
        : FunctionAction(effect), measure(measure) {}

    bool StartAction(ActionRun& run) override {
        // Runs before the first wait, so the value reflects the moment at which the action starts.
        run.value = measure(run);
        return true;
    }

    float (*measure)(const ActionRun&);
};

}  // namespace

ActionFamily::Member Action(SkillActionType type, void (*effect)(ActionRun&)) {
    return {type, [=] { return std::make_unique<FunctionAction<void>>(effect); }};
}

ActionFamily::Member Action(SkillActionType type, Task<> (*effect)(ActionRun&)) {
    return {type, [=] { return std::make_unique<FunctionAction<Task<>>>(effect); }};
}

ActionFamily::Member Action(SkillActionType type, float (*measure)(const ActionRun&), void (*effect)(ActionRun&)) {
    return {type, [=] { return std::make_unique<MeasuringAction>(measure, effect); }};
}

std::unique_ptr<SkillActionBase> SkillActionBase::CreateSkillAction(const skill_action_raw& row,
                                                                    ShipSkillComponent& component) {
    // Marks the row as being created until this function returns. If creating the action leads
    // back to the same row, the check below stops the endless recursion.
    const RowInTheMaking making(&row);
    if (making.ContainsItself()) {
        LogError("Skill action {} contains itself", row.id);
        return nullptr;
    }
    auto action = ActionFamily::Make(SkillActionType(row.type), "Skill action");
    if (!action) return nullptr;
    action->mRawData = &row;
    action->mComponentData = &component;
    // A skill without a manager has no ship to ask for, so the host stays null and actions must
    // allow for that.
    action->mHostShip = component.Skill().SkillManager() ? component.Skill().HostShip() : nullptr;
    action->OnCreate();
    return action;
}

BattleSkillAttackRangeType SkillActionBase::SkillAttackRangeType() const {
    if (Type() == SkillActionType::NormalAttack) return BattleSkillAttackRangeType::SingleTarget;
    if (Type() == SkillActionType::UnionTeammateAttack) return BattleSkillAttackRangeType::UnionAttack;
    return BattleSkillAttackRangeType::None;
}

void SkillActionBase::Start(const std::shared_ptr<SkillUse>& use, const ComponentRun& component,
                            const ComponentRun* last, Callback<void(const SkillActionResult&)> onFinished,
                            bool isSubAction) {
    const auto run = std::make_shared<ActionRun>(*this, use, component, last);
    // A sub-action does not get the hit that the use responds to. The pointer leads into the
    // request, so it relies on the use staying alive.
    if (!isSubAction && use->request.damageInfo) run->answeredHit = &*use->request.damageInfo;
    Run(run, std::move(onFinished));
}

// Takes the pointer by value, so the coroutine keeps the run alive across its waits.
Task<> SkillActionBase::Run(std::shared_ptr<ActionRun> run, Callback<void(const SkillActionResult&)> onFinished) {
    try {
        // A refusal skips all phases, including PostActionEnd, but the result is still reported
        // below.
        if (StartAction(*run)) {
            co_await PreAction(*run);
            if (mRawData->action_time > 0) co_await RowSeconds(mRawData->action_time);
            co_await DoAction(*run);
            if (mRawData->post_action_time > 0.001f && !run->skipsPostAction)
                co_await RowSeconds(mRawData->post_action_time);
            co_await PostActionEnd(*run);
        }
    } catch (const std::exception& error) {
        // The error ends the remaining phases but goes no further, so onFinished is still called
        // and the skill does not get stuck.
        LogError("Skill action {}: {}", mRawData->id, error.what());
    }
    // Results that are counted elsewhere must not be added to the caster's statistics again.
    ShipObject* credited = run->isCountedElsewhere ? nullptr : Skill().CasterShip();
    if (credited) credited->StatisticsInfo().UpdateShipSkillActionResult(run->result);
    onFinished(run->result);
    OnActionFinished(*run);
}

Task<> SkillActionBase::PreAction(ActionRun&) {
    if (mRawData->pre_action_time > 0) co_await RowSeconds(mRawData->pre_action_time);
}

Task<> SkillActionBase::DoAction(ActionRun&) { co_return; }

Task<> SkillActionBase::PostActionEnd(ActionRun&) { co_return; }
