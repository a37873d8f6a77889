// Enhancements that provide values for formulas, such as extra damage, damage sharing and auras.
#include "battle/skills/conditions/skill_condition_base.h"
#include "battle/skills/count_skills.h"
#include "battle/skills/enhancements/skill_passive_enhance_base.h"

namespace {

// --- State tags

uint64_t TagsOfRow(const skill_passive_enhance_raw& row) {
    // One row can name up to four tags, and callers test or hand out the combined mask as a whole.
    return MaskOf(row.int_param1, row.int_param2, row.int_param3, row.int_param4);
}

struct SkillPassiveAddStateTag : SkillPassiveEnhanceBase {
    uint64_t GetStateTag() const override { return TagsOfRow(Row()); }
};

struct SkillPassiveAddAntiStateTag : SkillPassiveEnhanceBase {
    uint64_t GetAntiStateTag() const override { return TagsOfRow(Row()); }
};

// Gives the tag in int_param2 to a counting skill of the host once its count reaches int_param1.
// The skills to watch are looked up once, on creation, in the id range from int_param3 to
// int_param4.
struct SkillEnhancePassiveAddStateTagBySkillCount : SkillPassiveEnhanceBase {
    void OnCreate() override {
        const int lowestId = Row().int_param3, highestId = Row().int_param4;
        // This only subscribes and checks no count, so the tag is added at the earliest when a
        // skill next reports a change.
        for (BattleSkillData* skill : CountSkillsOf(Host(), lowestId, highestId))
            skill->OnCountChangeListener.Append(this, &SkillEnhancePassiveAddStateTagBySkillCount::OnCountChanged);
    }

    void OnCountChanged(BattleSkillData* skill) {
        const int leastCount = Row().int_param1, tag = Row().int_param2;
        // The count must be tested before the exchange, because a count that is too low would
        // otherwise use up the flag. With int_param1 = 3, counts 1 and 2 leave the flag alone, 3
        // sets it and adds the tag, and 4 does nothing more.
        if (skill->CurCount >= leastCount && !std::exchange(mHasAddedTag, true))
            skill->AsPassive()->UpdateStateTag(MaskOf(tag), 0);
    }

    // Shared by all watched skills: the first to reach the count gets the tag, later ones do not.
    // It is not reset when a count falls.
    bool mHasAddedTag = false;
};

struct SkillEnhancePassiveChanceAntiStateTag : SkillPassiveEnhanceBase {
    bool TryAddAntiStateTagWithChance(uint64_t tagMask) const override {
        // The roll only takes place if the masks share a tag, so unrelated tags use no random
        // number. A roll equal to float_param1 fails.
        return (tagMask & TagsOfRow(Row())) != 0 && Roll() < Row().float_param1;
    }
};

// --- Damage dealt

struct SkillPassiveExtraDamage : SkillPassiveEnhanceBase {
    float GetExtraDamage(BattleSkillData*, ShipObject*) const override { return Row().float_param1; }
};

// Adds damage depending on how many of the configured buffs are on the target.
struct SkillPassiveExtraDamageByTargetBuffCount : SkillPassiveEnhanceBase {
    float GetExtraDamage(BattleSkillData*, ShipObject* target) const override {
        const int compare = Row().int_param3, value = Row().int_param4;
        const bool isCompared = Row().float_param2 > 0.1f;
        // A missing or dead target gives no bonus, and this must be settled before its buffs are
        // read.
        if (!target || !target->IsAlive()) return 0;
        const int count = CountBuffs(target->BuffManager());
        // Without the comparison the bonus grows with the count: 0.05 per buff and 3 buffs give
        // 0.15. With it, the result of the comparison replaces the count, so a true result gives
        // 0.05 once, however many buffs there are.
        return Row().float_param1 * (isCompared ? Compare(compare, count, value) : count);
    }

    // The mask in long_param1 goes before the id, and the id before the tag. The first that is at
    // least 1 decides alone and the others are ignored; if none is set, the count is 0.
    int CountBuffs(const BattleBuffManager& buffs) const {
        const int buffId = Row().int_param1, tag = Row().int_param2;
        if (Row().long_param1 >= 1) return buffs.GetBuffTotalCountByMask(Row().long_param1);
        if (buffId >= 1) return buffs.GetBuffTotalCount(buffId);
        return tag >= 1 ? buffs.GetBuffCountWithTag(tag) : 0;
    }
};

// Adds damage that grows with each use of the default skill.
struct SkillPassiveAddExtraDamageForDefaultSkill : SkillPassiveEnhanceBase {
    void OnCreate() override {
        Host().SkillManager().OnSkillEndListener.Append(this,
                                                        &SkillPassiveAddExtraDamageForDefaultSkill::OnShipSkillEnd);
    }

    void OnShipSkillEnd(BattleSkillData* skill) {
        const float step = Row().float_param1, most = Row().float_param2;
        // The cap applies to the sum, so a step of 0.1 with a cap of 0.25 gives 0.1, 0.2, 0.25 and
        // then stays there. As this runs when a skill ends, damage calculated earlier in the same
        // use only has the growth from previous uses.
        if (skill->IsDefaultSkill) mExtraDamage = std::min(mExtraDamage + step, most);
    }

    float GetExtraDamage(BattleSkillData* skill, ShipObject*) const override {
        // Other skills, and damage without a skill, get nothing from the growth.
        return skill && skill->IsDefaultSkill ? mExtraDamage : 0;
    }

    float mExtraDamage = 0;
};

// Turns the host's kills into extra damage for all its skills and targets, up to the cap in
// float_param2.
struct SkillEnhanceAddExtraDamageByKillTarget : SkillPassiveEnhanceBase {
    void OnCreate() override {
        // In another battle mode nothing is subscribed, so the bonus stays 0 for the whole battle.
        if (!IsInBattleMode(Row().int_param2)) return;
        Hub().OnShipDeadListener.Append(this, &SkillEnhanceAddExtraDamageByKillTarget::OnShipKilled);
    }

    void OnShipKilled(ShipObject*, ShipObject* killer) {
        const float perKill = Row().float_param1, most = Row().float_param2;
        // The bonus is calculated anew from the number of kills: 0.1 per kill with a cap of 0.25
        // gives 0.1, 0.2 and 0.25. Kills beyond the cap are still counted but change nothing.
        if (killer == &Host()) mExtraDamage = std::min(perKill * ++mKills, most);
    }

    float GetExtraDamage(BattleSkillData*, ShipObject*) const override { return mExtraDamage; }

    int mKills = 0;
    float mExtraDamage = 0;
};

struct SkillPassiveExtraDamageByShield : SkillPassiveEnhanceBase {
    float GetExtraDamageToAddBeforeResist(ShipObject*) const override {
        // The shield is read at each call, so the bonus shrinks as the shield is used up: a shield
        // of 500 and a factor of 0.2 give 100.
        return Host().GetCurrentShield() * Row().float_param1;
    }
};

// --- Damage taken

// Changes the damage from attackers that satisfy the condition in int_param1.
struct SkillPassiveChangeReceivedDmgByAttacker : SkillPassiveEnhanceBase {
    void OnCreate() override {
        const int conditionId = Row().int_param1;
        // Without a valid condition id mCondition stays empty, and the damage taken is then never
        // changed.
        if (const auto* row = conditionId >= 1 ? skill_condition_raw::GetData(conditionId) : nullptr)
            mCondition = SkillConditionBase::CreateSkillCondition(*row, nullptr, nullptr, &Host());
    }

    // The base version is not called. It only reverts the attribute modifier, and this class
    // creates none.
    void Dispose() override {
        if (mCondition) mCondition->Dispose();
    }

    float GetExtraDamageTaken(ShipObject* attacker, const DamageInfo&) const override {
        if (!mCondition || !attacker || !attacker->IsAlive()) return 0;
        // The condition is asked about a list that holds just the attacker, so its answer depends
        // on this ship and not on the targets of a skill.
        std::optional<Ships> targets = Ships{attacker};
        return mCondition->Ask(targets) ? Row().float_param1 : 0;
    }

    std::unique_ptr<SkillConditionBase> mCondition;
};

// A row feeds exactly one of the two getters, and the other returns 0. With int_param1 = 1 and
// float_param1 = 0.3, the share is 0.3 for critical damage and 0 for GetSharedDamage; with
// int_param1 = 0 it is the reverse.
struct SkillPassiveShareDamage : SkillPassiveEnhanceBase {
    bool IsOfCriticalHits() const { return Row().int_param1 > 0; }
    float GetSharedDamage() const override { return IsOfCriticalHits() ? 0 : Row().float_param1; }
    float GetSharedCritDamage() const override { return IsOfCriticalHits() ? Row().float_param1 : 0; }
};

// Here int_param1 chooses between the general share and the one for the first round. A row that
// should cover both needs a second enhancement.
struct SkillPassiveShareFinalDamage : SkillPassiveEnhanceBase {
    bool IsOfFirstAttack() const { return Row().int_param1 > 0; }
    float GetSharedFinalDamage() const override { return IsOfFirstAttack() ? 0 : Row().float_param1; }
    float GetSharedFinalDamageFirstRound() const override { return IsOfFirstAttack() ? Row().float_param1 : 0; }
};

// --- Heals, shields, buffs and auras

struct SkillPassiveAddExtraHeal : SkillPassiveEnhanceBase {
    float GetExtraHeal() const override { return Row().float_param1; }
};

struct SkillPassiveAddExtraShield : SkillPassiveEnhanceBase {
    float GetExtraShield() const override { return Row().float_param1; }
};

struct SkillPassiveAddExtraBuffDuration : SkillPassiveEnhanceBase {
    int GetBuffExtraDuration(const BattleBuff& buff) const override { return CheckBuff(buff) ? Row().int_param1 : 0; }

    // The two exclusions come first, so they also win over a buff whose id is configured
    // explicitly.
    bool CheckBuff(const BattleBuff& buff) const {
        const int buffId = Row().int_param2, tag = Row().int_param3;
        const int64_t excepted = Row().long_param1;
        if (buff.HasStateTag(StateTagType::CantIncreaseDuration)) return false;
        if (excepted > 0 && buff.HasAnyStateTag(excepted)) return false;
        // A configured id decides alone and the tag is then ignored. If neither is at least 1, no
        // buff is prolonged.
        return buffId >= 1 ? buff.Id() == buffId : tag >= 1 && buff.HasAnyStateTag(MaskOf(tag));
    }
};

struct SkillPassiveSetBuffDamageCap : SkillPassiveEnhanceBase {
    float GetBuffDamageCap(const BattleBuff& buff) const override {
        const int buffId = Row().int_param1, tag = Row().int_param2;
        // Buffs the row does not concern get 0, the same answer as from enhancements without a
        // cap.
        if (!buff.IsEqualIdAndTag(buffId, tag)) return 0;
        // The rarity of the ship that cast the buff counts, not that of the host. Rarity 4 takes
        // int_param4, rarity 3 takes int_param3, and so does a buff without a caster.
        const bool isOfRareShip = buff.BuffCater && buff.BuffCater->Row().rarity >= 4;
        return static_cast<float>(isOfRareShip ? Row().int_param4 : Row().int_param3);
    }
};

struct SkillPassiveAddExtraAura : SkillPassiveEnhanceBase {
    float GetExtraAura() const override { return Row().float_param1; }
};

struct SkillPassiveDecayEnemyAura : SkillPassiveEnhanceBase {
    float GetEnemyDecayAura() const override { return Row().float_param1; }
};

// Constructing this object registers the types, before CreatePassiveEnhance can look them up. A
// new struct has no effect until it is listed here, and listing a type that is already registered
// throws during startup.
const EnhancementFamily kEffectEnhancements{
    Enhancement<SkillPassiveAddStateTag>(EnhanceType::PassiveAddStateTag),
    Enhancement<SkillPassiveAddAntiStateTag>(EnhanceType::PassiveAddAntiStateTag),
    Enhancement<SkillEnhancePassiveAddStateTagBySkillCount>(EnhanceType::PassiveAddStateTagBySkillCount),
    Enhancement<SkillEnhancePassiveChanceAntiStateTag>(EnhanceType::PassiveChanceAntiStateTag),
    Enhancement<SkillPassiveExtraDamage>(EnhanceType::PassiveAddExtraDamage),
    Enhancement<SkillPassiveExtraDamageByTargetBuffCount>(EnhanceType::PassiveAddExtraDamageByTargetBuffCount),
    Enhancement<SkillPassiveAddExtraDamageForDefaultSkill>(EnhanceType::PassiveAddExtraDamageForDefaultSkill),
    Enhancement<SkillEnhanceAddExtraDamageByKillTarget>(EnhanceType::PassiveAddExtraDamageByKillTarget),
    Enhancement<SkillPassiveExtraDamageByShield>(EnhanceType::PassiveAddExtraDamageByShield),
    Enhancement<SkillPassiveChangeReceivedDmgByAttacker>(EnhanceType::PassiveChangeReceivedDmgByAttacker),
    Enhancement<SkillPassiveShareDamage>(EnhanceType::PassiveShareDamage),
    Enhancement<SkillPassiveShareFinalDamage>(EnhanceType::PassiveShareFinalDamage),
    Enhancement<SkillPassiveAddExtraHeal>(EnhanceType::PassiveAddExtraHeal),
    Enhancement<SkillPassiveAddExtraShield>(EnhanceType::PassiveAddExtraShield),
    Enhancement<SkillPassiveAddExtraBuffDuration>(EnhanceType::PassiveAddExtraBuffDuration),
    Enhancement<SkillPassiveSetBuffDamageCap>(EnhanceType::PassiveSetBuffDmgCap),
    Enhancement<SkillPassiveAddExtraAura>(EnhanceType::PassiveAddExtraAura),
    Enhancement<SkillPassiveDecayEnemyAura>(EnhanceType::PassiveDecayEnemyAura),
};

}  // namespace
