/*
 * Keeps the buffs of one ship and decides which may land, stack, replace others or end. AddBuff
 * checks resistance, lets Place find a spot in mAllBuffList, and then OnLanded triggers the
 * passives. Ordinary removal has two phases: a buff is first marked in mPendingRemoveList while
 * passives react to it, and then taken off the list, announced and reverted. Removed buffs wait in
 * mBuffGC with their row and tags still readable until ReleaseBuffInGC. Passives can change the
 * lists in the middle of a loop, so such loops run over copies and ask Has again.
 */
#include "battle/skills/buffs/battle_buff_manager.h"

#include "battle/battle.h"
#include "battle/rules/battle_recorder.h"

namespace {

// The id of a buff that Place renews instead of replacing when it is stolen.
constexpr int kRenewedWhenStolen = 91;
constexpr int kPriorityThatInheritsDuration = 10000;
constexpr uint64_t kInvisibleTags = MaskOf(StateTagType::Invisible, StateTagType::PerfectInvisible);

const buff_info_raw* BuffRow(int id) {
    const buff_info_raw* row = buff_info_raw::GetData(id);
    if (!row) LogError("There is no buff {}", id);
    return row;
}

}  // namespace

// Only forgets the buffs. Unlike ClearAllBuff, it announces nothing and doesn't revert their
// effects.
void BattleBuffManager::Dispose() {
    for (Buffs* list : {&mAllBuffList, &mHiddenBuffList, &mPendingRemoveList, &mBuffGC}) list->clear();
    for (auto* event : {&OnUpdateBuffListener, &OnAddBuffListener, &OnRemoveBuffListener}) event->Clear();
}

// --- Adding

BattleBuff* BattleBuffManager::AddBuff(ShipObject* buffAccCalc, ShipObject* buffCaster, int buffId, int duration,
                                       int shieldValue, bool isSteal) {
    const buff_info_raw* row = mHostShip.IsAlive() ? BuffRow(buffId) : nullptr;
    if (!row) return nullptr;
    const bool isBuff = row->ContainsStateTag(StateTagType::Buff);
    const bool isBlocked = IsBlocked(buffAccCalc, *row);
    // This tag skips the CalculateBuffReceive check for debuffs, but it doesn't help against a
    // block.
    const bool isSure = !isBuff && buffAccCalc && buffAccCalc->HasStateTag(StateTagType::SkipCalcDebuffHitRate);
    if (isBlocked || !(isSure || mHostShip.CalculateBuffReceive(buffAccCalc, isBuff))) {
        // The last argument lets listeners tell a block from a failed CalculateBuffReceive.
        Hub().OnShipAddBattleBuffFailed(&mHostShip, !isBuff, isBlocked);
        return nullptr;
    }

    Stage().PlaySound(shieldValue >= 1 ? "shield" : isBuff ? "buff" : "debuff");
    // The caster's bonus and the host's modifier apply one after the other, with a truncation
    // after each. A shield of 5 with 0.5 and 0.5 becomes 7 and then 10, where a single truncation
    // at the end would give 11.
    if (buffCaster)
        shieldValue =
            Truncate((1 + buffCaster->SkillManager().GetPassiveExtraShieldForCurrentTarget(&mHostShip)) * shieldValue);
    shieldValue = Truncate((1 + mHostShip.Data().GetShipBasicAttribute(Attr::SHIELD_RECEIVE_MODIFER)) * shieldValue);

    BattleBuff* buff = Place(buffCaster, *row, duration, static_cast<float>(shieldValue), isSteal);
    // Null means that a held buff won, a held buff was renewed, or the ship is full. No landing
    // passives run then.
    if (buff) OnLanded(buff, buffCaster);
    return buff;
}

bool BattleBuffManager::IsBlocked(const ShipObject* buffAccCalc, const buff_info_raw& row) {
    using enum StateTagType;
    const uint64_t mask = row.StateTagMask();
    // IgnoreAnyAntiTag lifts only this check; the chance check and the block tags below still
    // apply.
    if (!row.ContainsStateTag(IgnoreAnyAntiTag) && mHostShip.HasAnyAntiStateTagByMask(mask)) return true;
    if (mHostShip.TryAnyChanceAntiStateTagByMask(mask)) return true;
    const bool isBuff = row.ContainsStateTag(Buff);
    // The ship behind `buffAccCalc` can carry a tag that overrides the block. Without such a ship
    // the block stands.
    return mHostShip.HasStateTag(isBuff ? BlockBuff : BlockDebuff) &&
           !(buffAccCalc && buffAccCalc->HasStateTag(isBuff ? IgnoreBlockBuff : IgnoreBlockDebuff));
}

// A ship can have at most one buff of each overlap group, except group 0.
BattleBuff* BattleBuffManager::Place(ShipObject* caster, const buff_info_raw& row, int duration, float shield,
                                     bool isSteal) {
    const auto held = std::ranges::find(mAllBuffList, row.overlap_type, &BattleBuff::OverlapType);
    // Group 0 must be tested here, because the search above also finds held buffs of group 0,
    // which may exist side by side.
    if (row.overlap_type == 0 || held == mAllBuffList.end()) return TryAddBuff(caster, row, duration, shield);
    if (!(*held)->TryOverlap(row, duration)) return nullptr;
    // A renewal changes the held buff in place. Null is returned so that AddBuff doesn't treat it
    // as a newly landed buff.
    if (BattleBuff* same = isSteal && row.id == kRenewedWhenStolen ? GetBuffWithId(row.id) : nullptr) {
        same->SetLeftDuration(duration);
        same->BuffCater = caster;
        OnUpdateBuffListener.Raise(same);
        return nullptr;
    }
    // Must come before the removal, which empties a stack and makes its LeftDuration 0. With
    // priority 10001, a new duration of 2 and 3 turns left give 5. A priority of exactly 10000
    // inherits nothing.
    if (row.overlap_priority > kPriorityThatInheritsDuration) duration += (*held)->LeftDuration();
    // The old buff goes directly, without the marking phase, so the passives for removed buffs
    // don't run. It leaves before the new one is created, because creation changes the attributes
    // at once.
    InternalRemoveBuff(*held);
    return InternalAddBuff(BattleBuff::CreateBattleBuff(caster, mHostShip, row, duration, shield));
}

// Adds the buff to a stack of the same buff, or as a new one. Returns null if the ship has too many buffs.
BattleBuff* BattleBuffManager::TryAddBuff(ShipObject* caster, const buff_info_raw& row, int duration, float shield) {
    // A stack is looked for before the limit is checked, so it can still grow on a ship that has
    // no room for another buff.
    if (BattleBuff* stack = row.same_buff_type == 1 ? GetBuffWithId(row.id) : nullptr) {
        stack->AddNewInstance(duration, shield);
        return stack;
    }
    const bool isBuff = row.ContainsStateTag(StateTagType::Buff);
    if (GetBuffOrDebuffCount(isBuff) >= SystemConfig::GetOnShipMaxBuffLimit(isBuff)) return nullptr;
    return InternalAddBuff(BattleBuff::CreateBattleBuff(caster, mHostShip, row, duration, shield));
}

BattleBuff* BattleBuffManager::InternalAddBuff(BattleBuff* buff) {
    // The related skill and the list entry come before the events, so that listeners find the buff
    // complete and in place.
    buff->InitializeRelatedSkill(mHostShip.SkillManager());
    mAllBuffList.push_back(buff);
    OnUpdateBuffListener.Raise(buff);
    OnAddBuffListener.Raise(buff);
    Hub().OnShipAddBattleBuff(&mHostShip, buff);
    mHostShip.View().OnBuffAdded(*buff);
    BattleRecorder::Buff(buff);
    if (buff->HasShield()) mHostShip.OnShipShieldModified();
    if (buff->HasStateTag(StateTagType::BlockActiveSkill)) mHostShip.SkillManager().SetActiveSkillsBlockState(true);
    if (buff->HasStateTag(StateTagType::BlockPassiveSkill)) mHostShip.SkillManager().SetPassiveSkillsBlockState(true);
    return buff;
}

void BattleBuffManager::OnLanded(BattleBuff* buff, const ShipObject* caster) {
    using enum PassiveTriggerTiming;
    // InternalAddBuff has already done this for a new buff, but a new instance in a stack comes
    // only through here.
    if (buff->HasShield()) mHostShip.OnShipShieldModified();
    // A buff with an invisible tag shows only that effect, even if it also has Acid.
    // AnnounceRemoval follows the same order.
    if (buff->HasAnyStateTag(kInvisibleTags)) mHostShip.TryAddShipStateEffect(StateTagType::Invisible);
    else if (buff->HasStateTag(StateTagType::Acid)) mHostShip.TryAddShipStateEffect(StateTagType::Acid);

    const PassiveMoment moment{.relatedBuff = buff};
    mHostShip.Trigger(PassiveTriggerOnBuffAdded, moment);
    if (caster)
        mHostShip.Trigger(BattleManager::IsSameGroup(*caster, mHostShip) ? PassiveTriggerOnBuffAddedByAlly
                                                                         : PassiveTriggerOnBuffAddedByEnemy,
                          moment);
    TriggerOnAll(Without(mHostShip.OwnSide(), &mHostShip), PassiveTriggerOnAllyReceivedBuff, moment);
    TriggerOnAll(mHostShip.RivalSide(), PassiveTriggerOnEnemyReceivedBuff, moment);
    // The battle owns the buff, so the object still exists even if one of the passives above has
    // removed it.
    buff->SaveTurnNum = mHostShip.Data().CurrentActionTurnCount;
}

// Hidden buffs skip all checks, events and passives, and their duration of 0 isn't counted down.
// They still change attributes and count in AllTags, and they leave through ClearHiddenBuff or
// ClearAllBuff.
BattleBuff* BattleBuffManager::AddHiddenBuff(ShipObject* buffCaster, int buffId) {
    const buff_info_raw* row = BuffRow(buffId);
    if (!row) return nullptr;
    BattleBuff* buff = BattleBuff::CreateBattleBuff(buffCaster, mHostShip, *row, 0, 0);
    mHiddenBuffList.push_back(buff);
    return buff;
}

// --- Removing

Buffs BattleBuffManager::FindBuff(const BuffSearch& search) {
    const uint64_t mask = search.ignoreStateTagsMask;
    // The resistance is tried once for the whole search, not per buff, and only if a mask is
    // given.
    const bool resists = mask != 0 && mHostShip.TryAnyChanceAntiStateTagByMask(mask);
    Buffs found = Where(mAllBuffList, [&](const BattleBuff* buff) {
        return (!search.caster || buff->BuffCater == search.caster) && !buff->HasAnyStateTag(mask) &&
               buff->IsEqualIdAndTag(search.buffId, search.buffTagId);
    });
    // Resisting matters only if something was found; otherwise there is no hint and no trigger.
    if (resists && !found.empty()) {
        mHostShip.Hint("LOC_BATTLELOG_DEBUFF_RESISTED", kGoodHint);
        mHostShip.Trigger(Timing::PassiveTriggerRemoveBuffResistBySkill, {.relatedMask = mask});
        return {};
    }
    if (search.randomCount != 0) KeepRandom(found, search.randomCount);
    return found;
}

void BattleBuffManager::RemoveBuff(const BuffSearch& search, bool triggerBeforeRemove,
                                   const std::function<void(const Buffs&)>& onGotRemoveBuffs) {
    const Buffs found = FindBuff(search);
    // The callback also gets an empty result, and it runs before the removal, while the buffs are
    // still intact.
    if (onGotRemoveBuffs) onGotRemoveBuffs(found);
    if (found.empty()) return;
    if (triggerBeforeRemove) RemoveAfterTheirSkills(found, false);
    else RemoveAll(found, false);
}

int BattleBuffManager::ChangeBuffDuration(int buffId, int buffTagId, int durationChange, int randomCount) {
    Buffs buffs = mAllBuffList;
    // Starts at a random buff and goes around: A, B, C, D with start C becomes C, D, A, B. A count
    // of 2 then changes the first two that match.
    if (randomCount >= 1) std::ranges::rotate(buffs, buffs.begin() + RandomIndex(buffs));
    const auto refusal = durationChange >= 1 ? StateTagType::CantIncreaseDuration : StateTagType::CantDecreaseDuration;
    int changed = 0;
    bool hasLostShield = false;
    for (BattleBuff* buff : buffs) {
        if (!Has(buff) || !buff->IsEqualIdAndTag(buffId, buffTagId) || buff->HasStateTag(refusal)) continue;
        hasLostShield |= buff->ChangeDuration(durationChange, Battle().CurrentTotalTurnCount());
        if (buff->IsAlive()) OnUpdateBuffListener.Raise(buff);
        else WillRemoveBuffAndTriggerPassive(buff);
        // `changed` is at least 1 here, so a count of 0 never matches and all fitting buffs are
        // changed.
        if (++changed == randomCount) break;
    }
    RemoveAll({}, hasLostShield);
    return changed;
}

void BattleBuffManager::UpdateBuffDuration(BattleBuff* specifiedBuff) {
    Buffs lastWords;
    bool hasLostShield = false;
    // The conditional expression yields a copy of the list, so passives may change mAllBuffList
    // during the loop.
    for (BattleBuff* buff : specifiedBuff ? Buffs{specifiedBuff} : mAllBuffList) {
        // Buffs that update only on a trigger are skipped in the general countdown and need to be
        // passed as `specifiedBuff`.
        if (!Has(buff) || (!specifiedBuff && buff->OnlyUpdateDurationOnTriggered())) continue;
        const bool wasAlive = buff->IsAlive();
        hasLostShield |= buff->UpdateDuration(Battle().CurrentTotalTurnCount());
        // Don't trigger the skill of a buff that had already ended: the skill itself may have caused this update.
        const BattlePassiveSkillData* skill = wasAlive || !specifiedBuff ? buff->RelatedPassiveSkill() : nullptr;
        if (buff->IsAlive()) OnUpdateBuffListener.Raise(buff);
        else if (skill && skill->TriggerTiming() == Timing::PassiveTriggerOnBuffDurationEnd) lastWords.push_back(buff);
        else WillRemoveBuffAndTriggerPassive(buff);
    }
    // Buffs in `lastWords` aren't marked yet, because their own skill has to run before they go.
    // Those marked in the loop are removed together with them.
    if (lastWords.empty()) RemoveAll({}, hasLostShield);
    else RemoveAfterTheirSkills(std::move(lastWords), hasLostShield);
}

void BattleBuffManager::OnBuffDurationChanged(BattleBuff* buff) {
    if (Has(buff)) OnUpdateBuffListener.Raise(buff);
}

void BattleBuffManager::RemoveAfterTheirSkills(Buffs buffs, bool redrawsShield) {
    using enum PassiveTriggerTiming;
    Batch skills;
    for (const BattleBuff* buff : buffs) {
        BattlePassiveSkillData* skill = buff->RelatedPassiveSkill();
        if (!skill || skill->Row().passive_action_wait) continue;
        const PassiveTriggerTiming timing = skill->TriggerTiming();
        // Only skills with these timings get a last run. Buffs with other skills are simply
        // removed below.
        if (timing == PassiveTriggerOnSelfTurnBegin || timing == PassiveTriggerOnSelfTurnEnd ||
            timing == PassiveTriggerOnTurnEnd || timing == PassiveTriggerOnBuffDurationEnd)
            skill->TriggerPassive(nullptr, skills.Join(), nullptr);
    }
    // The removal is handed to the batch, so the buffs stay on the ship while their skills are
    // triggered.
    skills.Then(Guard(this, [this, buffs = std::move(buffs), redrawsShield] { RemoveAll(buffs, redrawsShield); }));
}

// Removes the given buffs, and all buffs that are marked for removal.
void BattleBuffManager::RemoveAll(const Buffs& buffs, bool redrawsShield) {
    // All buffs are marked before the first is removed, so the passives still see the whole group.
    // Whatever those passives mark is removed in the same pass.
    for (BattleBuff* buff : buffs) WillRemoveBuffAndTriggerPassive(buff);
    RemovePendingRemovingBuff();
    if (redrawsShield) mHostShip.OnShipShieldModified();
}

void BattleBuffManager::WillRemoveBuffAndTriggerPassive(BattleBuff* buff) {
    // Marking before the triggers matters: if a passive tries to remove the same buff again, this
    // check stops it and the passives don't run twice.
    if (!Has(buff) || std::ranges::count(mPendingRemoveList, buff)) return;
    mPendingRemoveList.push_back(buff);
    if (buff->BuffCater) buff->BuffCater->Trigger(Timing::PassiveTriggerOnCastBuffRemoved, {.relatedBuff = buff});
    mHostShip.Trigger(Timing::PassiveTriggerOnBuffRemoved, {.relatedBuff = buff});
}

// InternalRemoveBuff erases its buff from this list even if the ship no longer has it, so the loop
// advances. Buffs marked by listeners meanwhile are handled too.
void BattleBuffManager::RemovePendingRemovingBuff() {
    while (!mPendingRemoveList.empty()) InternalRemoveBuff(mPendingRemoveList.front());
}

void BattleBuffManager::InternalRemoveBuff(BattleBuff* buff) {
    std::erase(mPendingRemoveList, buff);
    if (!std::erase(mAllBuffList, buff)) return;
    // The order counts: AnnounceRemoval needs the buff off the list to see which tags are left,
    // and listeners can still read its instances and skill before OnRemove drops them.
    AnnounceRemoval(buff);
    buff->OnRemove();
    mBuffGC.push_back(buff);
}

void BattleBuffManager::AnnounceRemoval(BattleBuff* buff) {
    using enum StateTagType;
    OnRemoveBuffListener.Raise(buff);
    Hub().OnShipRemoveBattleBuff(&mHostShip, buff);
    mHostShip.View().OnBuffRemoved(*buff);

    // True if this buff had one of the tags and no remaining buff has any. With two buffs that
    // block active skills, removing the first keeps the block and removing the second lifts it.
    // The buff must be off the list already.
    const auto wasLast = [&](uint64_t tags) { return buff->HasAnyStateTag(tags) && !HasAnyStateTag(tags); };
    if (buff->HasShield()) mHostShip.OnShipShieldModified();
    if (wasLast(MaskOf(BlockActiveSkill))) mHostShip.SkillManager().SetActiveSkillsBlockState(false);
    if (wasLast(MaskOf(BlockPassiveSkill))) mHostShip.SkillManager().SetPassiveSkillsBlockState(false);
    if (wasLast(kInvisibleTags)) mHostShip.TryRemoveShipStateEffect(Invisible);
    if (!buff->HasAnyStateTag(kInvisibleTags) && wasLast(MaskOf(Acid))) mHostShip.TryRemoveShipStateEffect(Acid);
}

void BattleBuffManager::ClearHiddenBuff(bool isAll) {
    // Runs backwards because entries are erased on the way.
    for (auto i = std::ssize(mHiddenBuffList) - 1; i >= 0; --i) {
        BattleBuff* buff = mHiddenBuffList[i];
        if (!isAll && buff->OnlyUpdateDurationOnTriggered()) continue;
        mHiddenBuffList.erase(mHiddenBuffList.begin() + i);
        buff->ReleaseBuff();
    }
}

void BattleBuffManager::ClearAllBuff() {
    ClearHiddenBuff(true);
    mPendingRemoveList.clear();
    // The list is emptied first, so each announcement sees no other visible buff. The passives for
    // removed buffs aren't triggered here.
    for (BattleBuff* buff : std::exchange(mAllBuffList, {})) {
        AnnounceRemoval(buff);
        buff->ReleaseBuff();
    }
    ReleaseBuffInGC();
    mHostShip.OnShipShieldModified();
}

// After this the removed buffs have no row, caster or tags, so it must not run while someone still
// reads them.
void BattleBuffManager::ReleaseBuffInGC() {
    for (BattleBuff* buff : mBuffGC) buff->ReleaseBuff();
    mBuffGC.clear();
}

// --- Shields

float BattleBuffManager::GetCurrentShield() const { return SumOf(mAllBuffList, &BattleBuff::GetLeftShield); }

void BattleBuffManager::DamageShield(float& damage, float& shieldDamageMade) {
    // Buffs absorb in the order in which they were added, each taking from the damage that the
    // previous ones left. The remainder goes back to the caller in `damage`.
    for (BattleBuff* buff : Where(mAllBuffList, &BattleBuff::HasShield)) {
        if (!Has(buff)) continue;
        buff->DamageShield(damage, shieldDamageMade);
        if (!buff->IsAlive()) WillRemoveBuffAndTriggerPassive(buff);
    }
    RemovePendingRemovingBuff();
}

void BattleBuffManager::IncreaseShieldByPercent(float percent, bool chooseAll, float totalMax) {
    Buffs shields = Where(mAllBuffList, [](auto* buff) { return buff->HasShield() && buff->GetLeftShield() > 0; });
    // Without `chooseAll` one random buff is chosen here, and if it is a stack, one random
    // instance of it.
    if (!chooseAll && !shields.empty()) shields = {shields[RandomIndex(shields)]};
    // The buffs share one `totalMax`, which each call reduces by the growth it used.
    for (BattleBuff* buff : shields) buff->TryIncreaseShield(percent, chooseAll, totalMax);
}

// --- Queries

bool BattleBuffManager::Has(const BattleBuff* buff) const { return std::ranges::count(mAllBuffList, buff) > 0; }

uint64_t BattleBuffManager::AllTags() const {
    uint64_t tags = 0;
    for (const BattleBuff* buff : mAllBuffList) tags |= buff->StateTag().StateTagMask();
    for (const BattleBuff* buff : mHiddenBuffList) tags |= buff->StateTag().StateTagMask();
    return tags;
}

bool BattleBuffManager::HasAnyAntiStateTag(uint64_t mask) const {
    const auto protects = [=](const BattleBuff* buff) { return buff->HasAnyAntiStateTag(mask); };
    return std::ranges::any_of(mAllBuffList, protects) || std::ranges::any_of(mHiddenBuffList, protects);
}

float BattleBuffManager::GetShipAttributeAffect(EnumShipInfoAttr attr) const {
    const auto affect = [=](const BattleBuff* buff) { return buff->GetAttributeValueAffect(attr); };
    // Hidden buffs count here, while the lookups by id or tag below see only mAllBuffList.
    return SumOf(mAllBuffList, affect) + SumOf(mHiddenBuffList, affect);
}

float BattleBuffManager::GetShipAttributePercentAffect(EnumShipInfoAttr attr) const {
    const auto affect = [=](const BattleBuff* buff) { return buff->GetAttributePercentAffect(attr); };
    return SumOf(mAllBuffList, affect) + SumOf(mHiddenBuffList, affect);
}

bool BattleBuffManager::TryTriggerChaos() const {
    // The roll is made only if the ship has the tag.
    return HasAnyStateTag(MaskOf(StateTagType::Chaos)) && Roll() < SystemConfig::ChaosTriggerRate;
}

bool BattleBuffManager::TryTriggerTrueChaos() const {
    return HasAnyStateTag(MaskOf(StateTagType::TrueChaos)) && Roll() < SystemConfig::TrueChaosTriggerRate;
}

BattleBuff* BattleBuffManager::GetBuffWithTag(StateTagType tag) const {
    return FirstOf(mAllBuffList, [=](auto* buff) { return buff->HasStateTag(tag); });
}

BattleBuff* BattleBuffManager::GetBuffWithId(int buffId) const {
    return FirstOf(mAllBuffList, [=](auto* buff) { return buff->Id() == buffId; });
}

// A stack counts as one buff here, while GetBuffTotalCount counts its instances: a stack of 3
// gives 1 here and 3 there.
int BattleBuffManager::GetBuffCountWithTag(int tagId, const ShipObject* source) const {
    return CountIf(mAllBuffList, [=](auto* buff) {
        return buff->IsEqualIdAndTag(0, tagId) && (!source || buff->BuffCater == source);
    });
}

int BattleBuffManager::GetBuffDurationWithTag(int tagId) const {
    // A stack adds only the duration of its oldest instance: with 1 and 4 turns left it adds 1.
    return SumOf(mAllBuffList, [=](auto* buff) { return buff->IsEqualIdAndTag(0, tagId) ? buff->LeftDuration() : 0; });
}

int BattleBuffManager::GetBuffTotalCount(int buffId, const ShipObject* source) const {
    return SumOf(mAllBuffList, [=](auto* buff) {
        return buff->Id() == buffId && (!source || buff->BuffCater == source) ? buff->InstanceCount() : 0;
    });
}

int BattleBuffManager::GetBuffTotalCountByMask(uint64_t mask, const ShipObject* source) const {
    return SumOf(mAllBuffList, [=](auto* buff) {
        return buff->HasAnyStateTag(mask) && (!source || buff->BuffCater == source) ? buff->InstanceCount() : 0;
    });
}

// Adds up separate buffs with the same id; within a stack again only the oldest instance counts.
int BattleBuffManager::GetBuffTotalDuration(int buffId) const {
    return SumOf(mAllBuffList, [=](auto* buff) { return buff->Id() == buffId ? buff->LeftDuration() : 0; });
}
