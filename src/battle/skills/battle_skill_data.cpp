/*
 * Creates skills from their table rows, applies the upgrades of their level and runs them.
 * CreateBattleSkill picks the class and leaves the object with the battle, while the constructor
 * loads the components and creates the sub-skills, which go through CreateBattleSkill again.
 * UseSkill limits nested uses and starts Run, a coroutine that sets the cooldown, finds the
 * targets, runs the components one after the other and reports the result. The events it raises
 * can make passives call UseSkill again, so the counters of the chain are shared through
 * GamePlay().
 */
#include "battle/skills/battle_skill_data.h"

#include "battle/battle.h"
#include "battle/data/attack_effect_configs.h"
#include "battle/data/local_level_configs.h"
#include "battle/rules/battle_recorder.h"
#include "battle/skills/family.h"
#include "config/skill_uprade_raw.h"
#include "framework/assets/asset_paths.h"
#include "items/ship_skill_data.h"

namespace {

// Limits endless chains of passives that trigger each other.
constexpr int kMostNestedUses = 32, kMostUsesInTurn = 1000;

// Rows of both kinds become a BattlePassiveSkillData, which the cast in AsPassive relies on.
bool IsOfPassiveKind(const skill_info_raw& row) {
    return BattleSkillType(row.type) == BattleSkillType::PassiveSkill ||
           BattleSkillType(row.type) == BattleSkillType::Count;
}

}  // namespace

BattleSkillData* BattleSkillData::CreateBattleSkill(std::shared_ptr<ShipSkillData> data, BattleSkillManager* manager) {
    if (!data || !data->SkillRawData()) return nullptr;
    const skill_info_raw& row = *data->SkillRawData();
    // Has to live until the skill is built: the constructor creates the sub-skills in
    // passive_array, and a row that leads back to itself would otherwise recurse without end.
    const RowInTheMaking making(&row);
    if (making.ContainsItself()) {
        LogError("Skill {} contains itself", row.id);
        return nullptr;
    }
    if (IsOfPassiveKind(row)) return Battle().Keep(std::make_unique<BattlePassiveSkillData>(data, manager));
    // Types other than Aura are treated as active skills at this point.
    const auto type =
        BattleSkillType(row.type) == BattleSkillType::Aura ? BattleSkillType::Aura : BattleSkillType::ActiveSkill;
    return Battle().Keep(std::unique_ptr<BattleSkillData>(new BattleSkillData(data, manager, type)));
}

BattleSkillData* BattleSkillData::CreateBattleSkill(int skillId, BattleSkillManager* manager) {
    return CreateBattleSkill(ShipSkillData::CreateShipSkillData(skillId, 1, 0), manager);
}

BattleSkillData::BattleSkillData(std::shared_ptr<ShipSkillData> data, BattleSkillManager* manager, BattleSkillType type)
    : mSkillType(type), mSkillData(std::move(data)), mRow(mSkillData->SkillRawData()) {
    InitializeSkillUpgrade();  // must run before mSkillManager is set, or it reports a cooldown change
    // LoadAttackEffect and LoadSubSkills do nothing without a manager, so it has to be set before
    // them.
    mSkillManager = manager;
    LoadComponents();
    LoadAttackEffect();
    LoadSubSkills();
}

BattleSkillData::~BattleSkillData() = default;

void BattleSkillData::InitializeSkillUpgrade() {
    TakeValuesOfRow();
    ApplyUpgrades();
    // Has to follow the upgrades, because ChangeCd clamps to the base cooldown: from 0, a default
    // of 5 with a base of 3 gives 3.
    if (DefaultCDTurn() >= 1) ChangeCd(DefaultCDTurn());
}

void BattleSkillData::InitializeTestSkillUpgrade(const TestShipSkillConfig& config) {
    TakeValuesOfRow();
    // Only the address is stored, so the config has to outlive its use by this skill. The
    // overrides come before ApplyUpgrades, which still adds the upgrades of the level to them.
    if (config.SkillDamagePercentOverride) mDamagePercentBase = &config.SkillDamagePercent;
    if (config.SkillTriggerRate1Override) mTriggerRate1Base = config.SkillTriggerRate1;
    if (config.SkillTriggerRate2Override) mTriggerRate2Base = config.SkillTriggerRate2;
    if (config.SkillCooldownOverride) mBaseCD = config.SkillCooldown;
    ApplyUpgrades();
}

void BattleSkillData::TakeValuesOfRow() {
    mDamagePercentBase = &mRow->damage_percent;
    mTriggerRate1Base = mRow->trigger_rate_1;
    mTriggerRate2Base = mRow->trigger_rate_2;
    mBaseCD = mRow->CD_turns;
    // Without this reset, a second initialization would add the upgrades on top of the first ones.
    mDamagePercentUpgrade = mHealPercentUpgrade = mShieldPercentUpgrade = 0;
}

// Adds one upgrade for each level above the first.
void BattleSkillData::ApplyUpgrades() {
    // Level 4 gives three upgrades, or fewer if the row lists fewer. Level 1 gives none.
    const int count = std::min(mSkillData->Level() - 1, static_cast<int>(mRow->skill_uprade.size()));
    for (int i = 0; i < count; ++i) {
        // An entry of 0 or less, or one without a row, leaves its level without an upgrade, and
        // the later entries still count.
        const skill_uprade_raw* upgrade =
            mRow->skill_uprade[i] > 0 ? skill_uprade_raw::GetData(mRow->skill_uprade[i]) : nullptr;
        if (!upgrade) continue;
        mTriggerRate1Base += upgrade->trigger_probability_add;
        mTriggerRate2Base += upgrade->trigger_probability_add;
        mDamagePercentUpgrade += upgrade->damage_add;
        mHealPercentUpgrade += upgrade->heal_add;
        mShieldPercentUpgrade += upgrade->shield_add;
        // The base cooldown stops at 0, and from then on ChangeCd does nothing for the skill.
        mBaseCD = std::max(0, mBaseCD - upgrade->CD_reduce);
    }
}

void BattleSkillData::LoadComponents() {
    const bool isMulti = SkillTargetSelector::IsMultiTarget(TargetType(mRow->skill_target), mRow->random_target_num);
    for (const skill_component_raw* row : RowsOf<skill_component_raw>(mSkillData->SkillComponent())) {
        const auto& component = mComponentList.emplace_back(std::make_unique<ShipSkillComponent>(*this, *row));
        // The range type is built up over the components, each merged with the result of those
        // before it.
        mAttackRangeType =
            SkillTargetSelector::MergeAttackType(mAttackRangeType, component->CollectSkillActionsAttackType(), isMulti);
    }
}

void BattleSkillData::LoadAttackEffect() {
    if (!mSkillManager || mRow->attack_effect.empty()) return;
    const std::string path = GlobalDefine::ATTACK_EFFECT_CONFIG_PATH + mRow->attack_effect + ".asset";
    // An asset of a different kind gives null, and the skill then has no attack effect.
    mAttackEffectConfig = dynamic_cast<const AttackEffectConfigBase*>(HostShip()->LoadObject(path));
}

void BattleSkillData::LoadSubSkills() {
    if (!mSkillManager) return;
    for (skill_info_raw* row : RowsOf<skill_info_raw>(mRow->passive_array)) {
        if (!IsOfPassiveKind(*row) || !mSkillManager->CheckDependentShip(mRow->dependent_ship)) continue;
        auto* skill = CreateBattleSkill(ShipSkillData::CreateShipSkillData(row, mSkillData->Level(), 0), mSkillManager);
        if (!skill) continue;
        // Set before AddSkill, so the manager receives the skill already marked. Run uses the mark
        // to raise no begin event for sub-skills.
        skill->IsSubSkill = true;
        mSkillManager->AddSkill(skill);
    }
}

std::string BattleSkillData::SkillName() const { return mSkillData->SkillName(); }

BattlePassiveSkillData* BattleSkillData::AsPassive() {
    return IsPassive() || IsCount() ? static_cast<BattlePassiveSkillData*>(this) : nullptr;
}

bool BattleSkillData::CheckIsAoeAttackSkill() const {
    // A single component has to meet both conditions. An area heal next to a hit on one target
    // doesn't make an area attack.
    return std::ranges::any_of(mComponentList, [](auto& each) { return each->IsAoe() && each->IsDamageMaker(); });
}

ShipObject* BattleSkillData::HostShip() const {
    // Without a manager the skill belongs to whichever ship is acting, so the answer can change
    // between calls.
    return mSkillManager ? &mSkillManager->HostShip() : GamePlay().CurrentActingShip();
}

ShipObject* BattleSkillData::SkillCaster() const {
    // Falls back to the host if the buff has no caster. CasterShip returns null in that case.
    return CasterBuff && CasterBuff->BuffCater ? CasterBuff->BuffCater : HostShip();
}

ShipObject* BattleSkillData::CasterShip() const { return CasterBuff ? CasterBuff->BuffCater : HostShip(); }

// Returns the change that really took place: with 3 turns left, -100 gives 0 and returns -3. A
// skill without a base cooldown returns 0 and notifies nobody.
int BattleSkillData::ChangeCd(int delta) {
    if (mBaseCD <= 0) return 0;
    const int before = std::exchange(CurrentCD, std::clamp(CurrentCD + delta, 0, mBaseCD));
    if (mSkillManager) mSkillManager->OnSkillCdChanged();
    return CurrentCD - before;
}

void BattleSkillData::SetIsBlocked(bool blocked) {
    if (std::exchange(mIsBlocked, blocked) != blocked && !mIsDisposed) OnBlockedStateChanged();
}

void BattleSkillData::UseSkill(SkillUseRequest request, Callback<void(SharedResult)> onSkillComplete) {
    SkillChain& chain = GamePlay().Chain;
    // nesting falls again as soon as Run first suspends, so a use that starts later can carry its
    // depth in the request. The larger value counts.
    request.depth = std::max(request.depth, chain.nesting);
    if (request.depth >= kMostNestedUses || chain.usesInTurn >= kMostUsesInTurn) {
        if (!std::exchange(chain.wasCut, true)) LogWarning("An endless chain of skills is cut at skill {}", Id());
        // The callback still runs, with a fresh result, so a caller that waits for the skill can
        // go on.
        return onSkillComplete(std::make_shared<SkillActionResult>(this));
    }
    ++chain.usesInTurn;
    ++chain.nesting;
    Run(std::make_shared<SkillUse>(*this, std::move(request)), std::move(onSkillComplete));
    --chain.nesting;
}

Task<> BattleSkillData::Run(std::shared_ptr<SkillUse> use, Callback<void(SharedResult)> onSkillComplete) {
    mWasUsed = true;
    BattleRecorder::Skill(this);
    // Comes before the events and components, so a passive with a cooldown isn't ready again
    // during its own run, and actions can still shorten the new cooldown.
    ChangeCd(mBaseCD);
    if (ShipObject* host = HostShip(); host && IsNatureSkill && !IsSubSkill)
        host->Trigger(Timing::PassiveTriggerOnSelfSkillBegin, {use->result});
    // Without components the use ends here, before any target is looked for and without the events
    // in OnUseEnded.
    if (mComponentList.empty()) co_return onSkillComplete(use->result);

    const SkillUseRequest& request = use->request;
    ShipObject* selected = request.selectedTarget ? request.selectedTarget : GamePlay().CurrentSelectedActionTarget;
    // A given list is taken even if it is empty; the selector runs only if the request has none.
    use->SkillTargets = request.targets
                            ? *request.targets
                            : SkillTargetSelector::FindSelectedTargetsWithSkillData(HostShip(), *this, selected);
    mSkillTargets = use->SkillTargets;
    for (const auto& component : mComponentList) {
        Batch actions;
        bool hasActed = false;
        RunAndLogErrors([&] { hasActed = component->StartComponent(use, actions); });
        // The next component starts after the actions of this one have ended, so it can build on
        // their results.
        co_await actions.Ended();
        // If StartComponent fails, hasActed stays false, its results aren't merged and the loop
        // goes on with the next component.
        if (hasActed) use->UpdateSkillActionResult(use->components.back().ComponentActionResults);
    }
    onSkillComplete(use->result);
    use->ResetAllSkillStatesAndValues();
    OnUseEnded(use->result);
}

void BattleSkillData::OnUseEnded(const SharedResult& result) {
    ShipObject* host = HostShip();
    // The config is loaded only with a manager, so host isn't null here although the check for it
    // comes later.
    if (mAttackEffectConfig) host->View().OnSkillEnd(*this);
    if (host && host->IsAlive() && IsNatureSkill) {
        host->Trigger(Timing::PassiveTriggerOnSelfSkillEnd, {result});
        host->SkillManager().OnBattleSkillEnd(this);
    }
    // Outside the check of the host: damaged ships react even if the attacker has died or the
    // skill has no host.
    for (const auto& [ship, taken] : result->AttackResults.PerTargetDamage)
        ship->Trigger(Timing::PassiveTriggerOnTakenDmgBySkill, {result, &taken});
}

float BattleSkillData::GetShipAttributeAffect(EnumShipInfoAttr attr) const {
    return SumOf(mComponentList, [=](auto& component) { return component->GetShipAttributeAffect(attr); });
}

float BattleSkillData::GetShipAttributePercentAffect(EnumShipInfoAttr attr) const {
    return SumOf(mComponentList, [=](auto& component) { return component->GetShipAttributePercentAffect(attr); });
}

void BattleSkillData::Dispose() {
    // A second call does nothing. The flag is set before the rest, so a change of the blocked
    // state during disposal no longer reaches OnBlockedStateChanged.
    if (std::exchange(mIsDisposed, true)) return;
    for (const auto& component : mComponentList) component->Dispose();
    OnSkillBlockedStateChangedListener.Clear();
    OnDispose();
}
