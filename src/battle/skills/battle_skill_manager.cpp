/*
 * Keeps the skills of one ship during a battle, from building the lists to triggering passives and
 * combining their values for formulas. Permanent and temporary skills sit in two lists, while
 * mPassiveSkills holds the passive and count skills of both, so adding or removing a skill must
 * update both places. The skills themselves belong to the battle, so the lists hold plain
 * pointers. A triggered passive that stays pending goes into a queue, which
 * TriggerPendingPassiveSkills works off later. Counters of count skills are mirrored as virtual
 * buffs, keyed by skill id, and listeners are told of each change.
 */
#include "battle/skills/battle_skill_manager.h"

#include "battle/battle.h"
#include "config/fleet_pvp_aura_raw.h"
#include "config/l_ship_skills_raw.h"
#include "config/loc.h"
#include "config/mastery_info_raw.h"
#include "config/ship_blessing_level_raw.h"
#include "config/ship_special_attributes_raw.h"
#include "config/skill_count_info_raw.h"
#include "items/ship_item_data.h"
#include "services/analytics/lobby_events.h"

// NameKey comes from the virtual_desc column of the count row and is looked up in the texts of
// ship skills.
std::string VirtualBuff::BuffName() const { return Loc<l_ship_skills_raw>(NameKey); }

// Skills are disposed while the lists are still filled, and over copies, so that a skill which
// changes the lists during its disposal cannot break the loop. The listeners go last, so they
// still hear of anything that the disposal raises.
void BattleSkillManager::Dispose() {
    for (BattleSkillData* skill : CopyOf(mSkillDataList)) skill->Dispose();
    for (BattleSkillData* skill : CopyOf(mTempSkillDataList)) skill->Dispose();
    mSkillDataList.clear();
    mTempSkillDataList.clear();
    mPassiveSkills.clear();
    mPendingTriggerSkills.clear();
    mPossibleTargets.clear();
    mAllVirtualBuffList.clear();
    mCurrentSelectedSkill = nullptr;
    OnSkillCdChangedListener.Clear();
    OnUpdateVirtualBuffListener.Clear();
    OnRemoveVirtualBuffListener.Clear();
}

// --- The ship's skills

void BattleSkillManager::InitializeSkills() {
    // Skills that still need an ascension are left out entirely, not added as blocked.
    for (const auto& data : mHostShip.Data().SkillDataList)
        if (!data->NeedAscensionToUnlock()) AddSkill(data, true);
    // These skills are added as foreign ones, so none of them can become the default skill below.
    InitializeDevelopedSkills();

    // The default skill is the first of the ship's own active skills without a cooldown, in list
    // order. It stays null if there is none.
    const auto first = std::ranges::find_if(mSkillDataList, [](const BattleSkillData* skill) {
        return skill->IsNatureSkill && skill->IsActive() && skill->BaseCD() == 0;
    });
    mDefaultSkill = first == mSkillDataList.end() ? nullptr : *first;
    if (mDefaultSkill) mDefaultSkill->IsDefaultSkill = true;
    ForbidSkills.clear();
}

// Adds skills from mastery, blessing, ascension and crew sets.
void BattleSkillManager::InitializeDevelopedSkills() {
    const BattleShipData& data = mHostShip.Data();
    std::vector<int> ids;
    if (const ShipItemData* item = data.ShipItem()) {
        if (item->MasteryInfoData())
            for (const auto* mastery : RowsOf<mastery_info_raw>(item->MasteryInfoData()->UnlockedMasterys()))
                ids.push_back(mastery->skill);
        // A level id of 0 or less means that there is no blessing.
        if (const auto* blessing =
                item->BlessingLvId() > 0 ? ship_blessing_level_raw::GetData(item->BlessingLvId()) : nullptr)
            std::ranges::copy(blessing->skill_info_ids, std::back_inserter(ids));
    }
    if (data.AscensionLevel > 0) {
        const auto traits = data.SpecialAttrList();
        // Each ascension level opens one more trait, in list order. Level 3 with only two traits
        // reads both and stops, and a trait without a row is skipped.
        for (int i = 0; i < std::min<int>(data.AscensionLevel, traits.size()); ++i)
            if (traits[i].SpecialAttributesRaw) ids.push_back(traits[i].SpecialAttributesRaw->passiveskill_id);
    }
    if (!data.Crews.empty())
        for (const CrewSetInfo& set : CrewItemData::GetSetInfos(data.Crews))
            std::ranges::copy(set.PassiveBonus(), std::back_inserter(ids));
    // The ids may contain zeros, which AddForeignSkills skips, and duplicates, which are each
    // added as a separate skill.
    AddForeignSkills(ids);
}

// The flag must be set here because a new skill counts as the ship's own by default. Nothing is
// added if no skill could be created.
void BattleSkillManager::AddSkill(std::shared_ptr<ShipSkillData> skillData, bool isNatureSkill) {
    BattleSkillData* skill = BattleSkillData::CreateBattleSkill(std::move(skillData), this);
    if (!skill) return;
    skill->IsNatureSkill = isNatureSkill;
    AddSkill(skill);
}

// A skill that depends on a ship missing from the own side is disposed and never listed. This
// check is why all ships of the side must exist before skills are added.
void BattleSkillManager::AddSkill(BattleSkillData* skill) {
    if (!CheckDependentShip(skill->Row().dependent_ship)) {
        HideCountOf(*skill);
        return skill->Dispose();
    }
    // Count skills enter both lists too, because AsPassive is null only for active skills and
    // auras.
    mSkillDataList.push_back(skill);
    if (skill->AsPassive()) mPassiveSkills.push_back(skill->AsPassive());
}

void BattleSkillManager::AddForeignSkills(std::span<const int> skillIds) {
    for (const int id : skillIds)
        if (id > 0) AddSkill(ShipSkillData::CreateShipSkillData(id, 1, 0), false);
}

void BattleSkillManager::AddFleetAuraSkill(const std::vector<fleet_pvp_aura_raw*>& auraList, bool isPlayerGroup) {
    for (const fleet_pvp_aura_raw* aura : auraList)
        if (mHostShip.Data().FleetAuraCanAdd(*aura, isPlayerGroup)) AddForeignSkills(aura->skill_info);
}

// Temporary skills stay out of mSkillDataList, so UpdateSkillCD and the attribute bonuses below
// ignore them, while triggers and the other formula values include them. The dependent ship is not
// checked here.
void BattleSkillManager::AddTempSkill(BattleSkillData* skill) {
    skill->IsNatureSkill = false;
    mTempSkillDataList.push_back(skill);
    if (skill->AsPassive()) mPassiveSkills.push_back(skill->AsPassive());
}

// Only takes the skill off the lists and does not dispose it. An unlisted skill is ignored.
// HideCountOf must come last, since it keeps the counter for as long as a passive skill with this
// id is still listed.
void BattleSkillManager::RemoveSkill(BattleSkillData* skill) {
    if (!std::erase(mSkillDataList, skill)) return;
    std::erase(mPassiveSkills, skill);
    HideCountOf(*skill);
}

void BattleSkillManager::RemoveTempSkill(BattleSkillData* skill) {
    if (!std::erase(mTempSkillDataList, skill)) return;
    std::erase(mPassiveSkills, skill);
    HideCountOf(*skill);
}

// An id of 0 or less means that the skill depends on no ship.
bool BattleSkillManager::CheckDependentShip(int shipId) const {
    return shipId <= 0 ||
           std::ranges::any_of(mHostShip.OwnSide(), [=](auto* ship) { return ship->Row().id == shipId; });
}

// Temporary skills match whatever their type, permanent ones only if they are in mPassiveSkills.
bool BattleSkillManager::HasPassiveSkillById(int skillId) const {
    return std::ranges::count(mTempSkillDataList, skillId, &BattleSkillData::Id) ||
           std::ranges::count(mPassiveSkills, skillId, &BattleSkillData::Id);
}

std::vector<int> BattleSkillManager::GetAllOverrideSkills() const {
    std::vector<int> ids;
    for (const BattleSkillData* skill : mSkillDataList)
        std::ranges::copy(skill->Row().override_skills, std::back_inserter(ids));
    return ids;
}

// Excluded skills stay listed and can still trigger. In this class the flag only silences them in
// GetExtraAura and GetEnemyDecayAura.
void BattleSkillManager::DisableOverrideSkill(const std::vector<int>& excludeList) {
    for (BattleSkillData* skill : mSkillDataList)
        if (std::ranges::count(excludeList, skill->Id())) skill->IsExcluded = true;
}

BattleSkillData* BattleSkillManager::GetSkillAt(int index) const {
    return index >= 1 && index <= std::ssize(mSkillDataList) ? mSkillDataList[index - 1] : nullptr;
}

// --- Selection

void BattleSkillManager::SetCurrentSkill(BattleSkillData* skill, bool ignoreInvisible) {
    // Selecting the same skill again does nothing, so the targets are not refreshed either; call
    // UpdatePossibleTargets for that. Deselecting with null still notifies the hub and then
    // empties the targets.
    if (std::exchange(mCurrentSelectedSkill, skill) == skill) return;
    Hub().OnSelectShipSkill(skill != nullptr);
    if (!skill) return mPossibleTargets.clear();
    UpdatePossibleTargets(ignoreInvisible);
    if (mHostShip.IsPlayerSide()) ShowSkillPossibleTargetsHint();
    HotfixThinkingAnalyticsHelper::TrackTutorialPlayerSelectSkill(skill->SkillData());
}

void BattleSkillManager::UpdatePossibleTargets(bool ignoreInvisible) {
    if (mCurrentSelectedSkill) mPossibleTargets = FindPossibleTargets(*mCurrentSelectedSkill, ignoreInvisible);
}

Ships BattleSkillManager::FindPossibleTargets(const BattleSkillData& skill, bool ignoreInvisible) const {
    auto type = TargetType(skill.Row().skill_target);
    // A skill row has nothing to inherit a target from, so this value is a configuration error.
    // All enemies serve as the fallback, which keeps the skill usable.
    if (type == TargetType::InheritSkillInfo) {
        LogError("Skill target not set ! skill id = {}", skill.Id());
        type = TargetType::AllEnemy;
    }
    return SkillTargetSelector::FindPossibleTargets(type, mHostShip, ignoreInvisible);
}

bool BattleSkillManager::IsPossibleTarget(const ShipObject* target) const {
    return std::ranges::count(mPossibleTargets, target) > 0;
}

void BattleSkillManager::ShowSkillPossibleTargetsHint() {
    if (!GamePlay().AutoPlayEnabled()) GamePlay().ShowSkillPossibleTargetsHint(&mHostShip, mPossibleTargets);
}

// --- Cooldowns, blocks and counts

void BattleSkillManager::UpdateSkillCD() {
    // While the ship has this tag its cooldowns stand still, and no change is reported.
    if (mHostShip.HasStateTag(StateTagType::DisableUpdateSkillCd)) return;
    for (BattleSkillData* skill : mSkillDataList)
        if (skill->CurrentCD > 0) --skill->CurrentCD;
    OnSkillCdChanged();
}

// Without an id or a random count, the filter is skipped and every permanent skill is changed,
// including foreign ones.
BattleSkillManager::CdChange BattleSkillManager::ChangeSkillCd(int changeValue, int randomSkillCount, int skillId) {
    Skills skills = mSkillDataList;
    if (skillId >= 1 || randomSkillCount >= 1)
        std::erase_if(skills, [=](const BattleSkillData* skill) {
            // An id match fits at any cooldown. A random pick to shorten cooldowns needs one that
            // is running, so that the pick is not wasted. With a change of -2 and current
            // cooldowns of 0, 1 and 3, only the last two can be picked. A change of 0 fits no
            // random pick.
            const bool fits =
                skillId >= 1 ? skill->Id() == skillId : changeValue > 0 || (changeValue < 0 && skill->CurrentCD >= 1);
            return !(fits && skill->IsNatureSkill && skill->BaseCD() > 0);
        });
    // If several skills share the id, only the first is changed.
    if (skillId >= 1) skills.resize(std::min<size_t>(skills.size(), 1));
    else if (randomSkillCount >= 1) KeepRandom(skills, randomSkillCount);

    // skillCount includes skills whose cooldown could not move, whereas turns adds up the real
    // changes. One skill going from 1 to 0 on a change of -2 gives a count of 1 and -1 turns.
    CdChange change{static_cast<int>(skills.size())};
    for (BattleSkillData* skill : skills) change.turns += skill->ChangeCd(changeValue);
    return change;
}

void BattleSkillManager::ResetSkills() {
    for (BattleSkillData* skill : mSkillDataList) skill->CurrentCD = 0;
    for (BattleSkillData* skill : mTempSkillDataList) skill->CurrentCD = 0;
}

// Skills without a cooldown are left alone, so the default skill stays usable. The loop runs over
// a copy because changing the state calls listeners, which might alter the list.
void BattleSkillManager::SetActiveSkillsBlockState(bool blocked) {
    for (BattleSkillData* skill : CopyOf(mSkillDataList))
        if (skill->IsNatureSkill && skill->IsActive() && skill->BaseCD() > 0) skill->SetIsBlocked(blocked);
}

// Count skills are in this list as well but are not affected, nor are skills from crews, buffs or
// auras.
void BattleSkillManager::SetPassiveSkillsBlockState(bool blocked) {
    for (BattleSkillData* skill : CopyOf(mPassiveSkills))
        if (skill->IsNatureSkill && skill->IsPassive()) skill->SetIsBlocked(blocked);
}

void BattleSkillManager::ResetCountOnEndTurn() {
    for (BattleSkillData* skill : CopyOf(mPassiveSkills)) {
        if (!skill->IsCount()) continue;
        // The new value must be set before OnVirtualBuffUpdate, which reads it. A default below 1
        // blocks the skill and takes its icon away.
        skill->CurCount = skill_count_info_raw::GetData(skill->Row().count_id)->default_value;
        if (skill->CurCount < 1) skill->SetIsBlocked(true);
        OnVirtualBuffUpdate(*skill);
    }
}

// Only count skills with an icon are shown. Skills with the same id share one entry, so the latest
// update wins.
void BattleSkillManager::OnVirtualBuffUpdate(const BattleSkillData& skill) {
    const auto* count = skill.IsCount() ? skill_count_info_raw::GetData(skill.Row().count_id) : nullptr;
    if (!count || count->virtual_icon.empty()) return;
    const VirtualBuff buff{skill.Id(), count->virtual_icon, count->virtual_desc, skill.CurCount};
    const auto listed = std::ranges::find(mAllVirtualBuffList, buff.BuffId, &VirtualBuff::BuffId);
    // The removal is announced even if the counter was not listed.
    if (skill.CurCount < 1) {
        if (listed != mAllVirtualBuffList.end()) mAllVirtualBuffList.erase(listed);
        return OnRemoveVirtualBuffListener.Raise(buff);
    }
    if (listed == mAllVirtualBuffList.end()) mAllVirtualBuffList.push_back(buff);
    else *listed = buff;
    OnUpdateVirtualBuffListener.Raise(buff);
}

void BattleSkillManager::HideCountOf(const BattleSkillData& skill) {
    const auto listed = std::ranges::find(mAllVirtualBuffList, skill.Id(), &VirtualBuff::BuffId);
    if (listed == mAllVirtualBuffList.end() || HasPassiveSkillById(skill.Id())) return;
    // The copy is needed because erasing invalidates the iterator, and listeners should run after
    // the entry is gone.
    const VirtualBuff buff = *listed;
    mAllVirtualBuffList.erase(listed);
    OnRemoveVirtualBuffListener.Raise(buff);
}

// --- Triggers

// Permanent skills come before temporary ones.
BattleSkillManager::Passives BattleSkillManager::PassivesFor(PassiveTriggerTiming timing, bool lastFirst) const {
    // mPassiveSkills mixes both kinds in the order they were added. It therefore serves only for a
    // quick exit, and the two lists are walked to get the order right.
    Passives found;
    if (!std::ranges::count(mPassiveSkills, timing, &BattlePassiveSkillData::TriggerTiming)) return found;
    for (const Skills* list : {&mSkillDataList, &mTempSkillDataList}) {
        const auto before = found.size();
        for (BattleSkillData* skill : *list)
            if (auto* passive = skill->AsPassive(); passive && passive->TriggerTiming() == timing)
                found.push_back(passive);
        // Reverses only the part that came from the current list. Permanent A, B and temporary C,
        // D give B, A, D, C.
        if (lastFirst) std::reverse(found.begin() + before, found.end());
    }
    return found;
}

void BattleSkillManager::TriggerPassiveSkill(PassiveTriggerTiming timing, const PassiveMoment& moment, Batch* batch) {
    if (!mHostShip.IsAlive() && timing != Timing::PassiveTriggerOnDead) return;
    // PassivesFor returns a new list, so skills may be added or removed while others trigger.
    for (BattlePassiveSkillData* skill : PassivesFor(timing, true)) {
        if (!skill->CanTrigger(timing, moment)) continue;
        // The target stays null unless the skill aims at the source of the buff or at the source
        // ship of this moment.
        ShipObject* target = nullptr;
        const auto targetType = TargetType(skill->Row().skill_target);
        if (targetType == TargetType::BuffSource && moment.relatedBuff) target = moment.relatedBuff->BuffCater;
        if (targetType == TargetType::ShipSource) target = moment.sourceShip;
        skill->TriggerPassive(moment.actionResult, batch ? batch->Join() : nullptr, target);
        if (skill->IsPendingTrigger()) mPendingTriggerSkills.push_back(skill);
    }
}

// Runs the skills in list order, without a batch or the pending queue, because they must act
// before the damage is dealt. Count skills are passed over.
void BattleSkillManager::TriggerPassiveOnAttackedBeforeDamage(PassiveTriggerTiming timing, const DamageInfo& info) {
    if (!mHostShip.IsAlive()) return;
    for (BattlePassiveSkillData* skill : PassivesFor(timing, false))
        if (skill->IsPassive()) skill->TriggerPassiveOnAttackedBeforeDamageImmediately(timing, info);
}

Task<> BattleSkillManager::TriggerPendingPassiveSkills() {
    // The queue is emptied first, so skills that become pending during the waits below are kept
    // for the next call.
    const Passives pending = std::exchange(mPendingTriggerSkills, {});
    for (BattlePassiveSkillData* skill : pending) {
        // Checked anew for each skill, since the ship can sink while an earlier one runs.
        if (!mHostShip.IsAlive() && skill->TriggerTiming() != Timing::PassiveTriggerOnDead) skill->DropPendingTrigger();
        if (skill->IsPendingTrigger()) co_await WaitFor([&](auto done) { skill->TryTriggerPendingPassive(done); });
    }
}

bool BattleSkillManager::CanFirstAttack() const {
    return mHostShip.IsAlive() && std::ranges::any_of(mPassiveSkills, [](const BattlePassiveSkillData* skill) {
               return skill->IsPassive() && skill->CurrentCD < 1 &&
                      skill->TriggerTiming() == Timing::PassiveTriggerOnRoundBegin;
           });
}

// --- Values for formulas. Skills that are blocked or have no enhancements return 0.

BattleSkillManager::Passives BattleSkillManager::EnhancersFor(PassiveTriggerTiming gate, ShipObject* target) const {
    // The gate is a timing used as a condition: nothing is triggered, and the skill only tells
    // whether its bonus applies to this target.
    return Where(mPassiveSkills,
                 [=](auto* skill) { return skill->HasPassiveEnhance() && skill->CanTriggerWithTarget(gate, target); });
}

// Sums permanent skills only; a blocked skill adds nothing.
float BattleSkillManager::GetPassiveShipAttributeAffect(EnumShipInfoAttr attr) const {
    return SumOf(mSkillDataList,
                 [=](auto* skill) { return skill->IsBlocked() ? 0 : skill->GetShipAttributeAffect(attr); });
}

float BattleSkillManager::GetPassiveShipAttributePercentAffect(EnumShipInfoAttr attr) const {
    return SumOf(mSkillDataList,
                 [=](auto* skill) { return skill->IsBlocked() ? 0 : skill->GetShipAttributePercentAffect(attr); });
}

float BattleSkillManager::GetPassiveExtraDamagePercentForCurrentTarget(ShipObject* target,
                                                                       BattleSkillData* skill) const {
    return SumOf(EnhancersFor(Timing::PassiveHasExtraDamage, target),
                 [=](auto* passive) { return passive->GetExtraDamagePercent(skill, target); });
}

// Unlike the percentages above, these amounts do not stack: 50 and 80 give 80, not 130.
float BattleSkillManager::GetPassiveExtraDamageToAddBeforeResistForCurrentTarget(ShipObject* target) const {
    return LargestOf(EnhancersFor(Timing::PassiveHasExtraDamage, target),
                     [=](auto* skill) { return skill->GetExtraDamageToAddBeforeResist(target); });
}

// No gate is applied here, so each skill judges the source and the damage itself.
float BattleSkillManager::GetPassiveExtraDamageTakenPercent(ShipObject* source, const DamageInfo& info) const {
    return SumOf(mPassiveSkills, [&](auto* skill) { return skill->GetExtraDamageTakenPercent(source, info); });
}

float BattleSkillManager::GetPassiveExtraHealForCurrentTarget(ShipObject* target) const {
    return SumOf(EnhancersFor(Timing::PassiveHasExtraHeal, target), &BattlePassiveSkillData::GetExtraHealPercent);
}

float BattleSkillManager::GetPassiveExtraShieldForCurrentTarget(ShipObject* target) const {
    return SumOf(EnhancersFor(Timing::PassiveHasExtraShield, target), &BattlePassiveSkillData::GetExtraShieldPercent);
}

// Caps do not add up. The first skill with a value above 1 decides, so the order of mPassiveSkills
// matters.
float BattleSkillManager::GetPassiveBuffDamageCap(const BattleBuff* buff) const {
    return buff ? FirstAbove(1, mPassiveSkills, [=](auto* skill) { return skill->GetBuffDamageCap(*buff); }) : 0;
}

// Shared damage does not stack either: the first skill with a value above kTiny wins, as in the
// two methods below.
float BattleSkillManager::GetSharedFinalDamage() const {
    return FirstAbove(kTiny, mPassiveSkills, &BattlePassiveSkillData::GetSharedFinalDamage);
}

float BattleSkillManager::GetSharedFinalDamageFirstRound() const {
    return FirstAbove(kTiny, mPassiveSkills, &BattlePassiveSkillData::GetSharedFinalDamageFirstRound);
}

float BattleSkillManager::GetSharedCritDamage() const {
    return FirstAbove(kTiny, mPassiveSkills, &BattlePassiveSkillData::GetSharedCritDamage);
}

float BattleSkillManager::GetExtraBuffTriggerRate(const ShipSkillComponent* component) const {
    return component ? SumOf(mPassiveSkills, [=](auto* skill) { return skill->GetExtraBuffTriggerRate(*component); })
                     : 0;
}

// Only the strongest aura counts, and an excluded skill takes part with 0. With 10 and an excluded
// 15 the result is 10.
float BattleSkillManager::GetExtraAura() const {
    return LargestOf(mPassiveSkills, [](auto* skill) { return skill->IsExcluded ? 0 : skill->GetExtraAura(); });
}

float BattleSkillManager::GetEnemyDecayAura() const {
    return LargestOf(mPassiveSkills, [](auto* skill) { return skill->IsExcluded ? 0 : skill->GetEnemyDecayAura(); });
}

bool BattleSkillManager::HasAnyStateTag(uint64_t mask) const {
    return std::ranges::any_of(mPassiveSkills, [=](auto* skill) { return skill->HasAnyStateTag(mask); });
}

bool BattleSkillManager::HasAnyAntiStateTag(uint64_t mask) const {
    return std::ranges::any_of(mPassiveSkills, [=](auto* skill) { return skill->HasAnyAntiStateTag(mask); });
}

// Stops at the first skill that succeeds, so later ones are not tried.
bool BattleSkillManager::TryAnyChanceAntiStateTag(uint64_t mask) {
    return std::ranges::any_of(mPassiveSkills, [=](auto* skill) { return skill->TryAnyChanceAntiStateTag(mask); });
}

void BattleSkillManager::TryExtendBuffDuration(BattleBuff* buff) {
    if (!buff || buff->IsReleased() || !buff->IsAlive()) return;
    // The extra turns of all fitting skills add up: 1 and 2 extend the buff by 3.
    const int turns = SumOf(mPassiveSkills, [=](BattlePassiveSkillData* skill) {
        const bool counts =
            skill->HasPassiveEnhance() && skill->CanTrigger(Timing::PassiveHasExtraBuffDuration, {.relatedBuff = buff});
        return counts ? skill->GetBuffExtraDuration(*buff) : 0;
    });
    if (turns < 1) return;
    buff->ChangeDuration(turns, -1);  // -1 matches no turn, so that buffs added in this turn are extended too
    // The buff's own host is told, not mHostShip.
    buff->BuffHost()->BuffManager().OnBuffDurationChanged(buff);
}
