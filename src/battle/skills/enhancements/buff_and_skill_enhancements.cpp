// Enhancements that change an attribute of the skill's owner depending on buffs and skills.
#include "battle/skills/count_skills.h"
#include "battle/skills/enhancements/stacking_enhancement.h"

namespace {

// --- Buffs

struct EnhancementByOwnBuffs : RecountingEnhancement {
    // Tells which buffs can affect the number of stacks. It must accept each buff that Recount
    // counts, or the stacks would go stale when such a buff comes or goes.
    virtual bool Concerns(const BattleBuff& buff) const = 0;

    void Start() override {
        // One handler serves both adding and removing, because Recount reads the whole state
        // instead of adjusting the old number.
        const auto onBuffChanged = [this](BattleBuff* buff) {
            if (Concerns(*buff)) Recount();
        };
        Host().BuffManager().OnAddBuffListener.Append(this, onBuffChanged);
        Host().BuffManager().OnRemoveBuffListener.Append(this, onBuffChanged);
    }
};

// The attribute rises with the number of buffs on the ship that have the configured id or tag.
struct SkillEnhancePassiveAddAttrByBuffCount : EnhancementByOwnBuffs {
    bool Concerns(const BattleBuff& buff) const override {
        const int buffId = Row().int_param2, tag = Row().int_param3;
        // An id or tag of 0 or less counts as not set. The tag is a single number here, so it is
        // turned into a mask before the test.
        return (buffId > 0 && buff.Id() == buffId) || (tag > 0 && buff.HasAnyStateTag(MaskOf(tag)));
    }

    void Recount() override {
        const int buffId = Row().int_param2, tag = Row().int_param3, cap = Row().int_param4;
        const BattleBuffManager& buffs = Host().BuffManager();
        // The id takes precedence: if both are set, only buffs with the id are counted. If neither
        // is set, there are no stacks.
        SetStacks(buffId > 0 ? buffs.GetBuffTotalCount(buffId) : tag > 0 ? buffs.GetBuffCountWithTag(tag) : 0, cap);
    }
};

struct SkillEnhanceAddAttrByAnyBuff : EnhancementByOwnBuffs {
    bool Concerns(const BattleBuff& buff) const override { return buff.HasAnyStateTag(Row().long_param1); }
    // One stack at most, however many buffs match. When one of two matching buffs is removed, the
    // other keeps the stack. Unlike the tag numbers elsewhere, long_param1 is used directly as a
    // mask.
    void Recount() override { SetStacks(Host().BuffManager().HasAnyStateTag(Row().long_param1) ? 1 : 0); }
};

// The attribute rises with the number of buffs that have the configured tag, on the ships of one or both sides.
struct SkillEnhancePassiveAddAttrByTeamBuffs : RecountingEnhancement {
    enum Side { kOwn, kRival };  // int_param3: the side whose buffs are counted; other values mean both sides

    void Start() override {
        const auto onBuffChanged = [this](ShipObject* ship, BattleBuff*) {
            const int side = Row().int_param3;
            if (BattleManager::IsSameGroup(*ship, Host()) ? side == kOwn : side >= kRival) Recount();
        };
        Hub().OnBattleRoundBeginListener.Append(this, &SkillEnhancePassiveAddAttrByTeamBuffs::Recount);
        Hub().OnShipAddBuffListener.Append(this, onBuffChanged);
        Hub().OnShipRemoveBuffListener.Append(this, onBuffChanged);
    }

    void Recount() override {
        const int tag = Row().int_param2, side = Row().int_param3, cap = Row().int_param4;
        const auto buffsOf = [=](const ShipObject* ship) {
            // Sunk ships add nothing, even if they still carry buffs. If two living ships have 2
            // and 1 matching buffs and a sunk one has 4, the sum is 3.
            return tag > 0 && ship->IsAlive() ? ship->BuffManager().GetBuffCountWithTag(tag) : 0;
        };
        const int own = side != kRival ? SumOf(Host().OwnSide(), buffsOf) : 0;
        const int rivals = side != kOwn ? SumOf(Host().RivalSide(), buffsOf) : 0;
        SetStacks(own + rivals, cap);
    }
};

// --- Actions of the host

struct EnhancementByDeeds : StackingEnhancement {
    void AddStack() {
        const int cap = Row().int_param4;
        // A cap of 0 or less means no limit. With a cap of 3, the fourth event changes nothing.
        if (cap <= 0 || Stacks() < cap) SetStacks(Stacks() + 1);
    }

    void ResetWithEachWave() {
        Hub().OnBattleRoundBeginListener.Append(this, [this] { SetStacks(0); });
    }
};

struct SkillEnhanceAddAttrByCastBuff : EnhancementByDeeds {
    void Start() override {
        Hub().OnShipAddBuffListener.Append(this, [this](ShipObject*, BattleBuff* buff) {
            const int tag = Row().int_param2;
            // What matters is that the host is the buff's BuffCater, not which ship receives the
            // buff.
            if (buff->BuffCater == &Host() && tag > 0 && buff->HasAnyStateTag(MaskOf(tag))) AddStack();
        });
        // The number serves as a switch: above 0.1 the stacks start again from 0 with each battle
        // round, otherwise they carry over.
        if (Row().float_param1 > 0.1f) ResetWithEachWave();
    }
};

struct SkillEnhanceAddAttrByUseSkill : EnhancementByDeeds {
    void Start() override {
        Host().SkillManager().OnSkillEndListener.Append(this, [this](BattleSkillData* skill) {
            // Counts a skill when it ends, and only active nature skills other than the default
            // one.
            if (!skill->IsDefaultSkill && skill->IsNatureSkill && skill->IsActive()) AddStack();
        });
        ResetWithEachWave();
    }
};

// --- Cooldowns

struct EnhancementByCooldowns : RecountingEnhancement {
    void Start() override {
        Hub().OnBattleTurnEndListener.Append(this, [this] { Recount(); });
        Hub().OnBattleRoundInitListener.Append(this, [this] { Recount(); });
    }

    // Skills that aren't nature skills are ignored. With onlyActive, passive ones that are cooling
    // down are left out too.
    int OwnSkillsCoolingDown(bool onlyActive) const {
        return CountIf(Host().SkillManager().BattleSkills(), [=](const BattleSkillData* skill) {
            return skill->IsNatureSkill && skill->CurrentCD > 0 && (!onlyActive || skill->IsActive());
        });
    }
};

struct SkillEnhanceAddAttrByNoSkillInCd : EnhancementByCooldowns {
    // Passive skills count here as well, so a single one on cooldown removes the stack. A ship
    // without any nature skills has the stack, since its count is 0.
    void Recount() override { SetStacks(OwnSkillsCoolingDown(false) == 0 ? 1 : 0); }
};

struct SkillEnhanceAddAttrBySkillCountWithCd : EnhancementByCooldowns {
    // Passes no cap, so the number of stacks follows the number of active skills on cooldown
    // directly.
    void Recount() override { SetStacks(OwnSkillsCoolingDown(true)); }
};

// --- Counts

struct SkillEnhancePassiveAddAttrBySkillCount : StackingEnhancement {
    void Start() override {
        const int lowestId = Row().int_param3, highestId = Row().int_param4, cap = Row().int_param4;
        // Each skill reports its own count, and the counts aren't added up. If several skills
        // match, the one that changed last sets the stacks.
        for (BattleSkillData* skill : CountSkillsOf(Host(), lowestId, highestId))
            skill->OnCountChangeListener.Append(this, [this, skill, cap] { SetStacks(skill->CurCount, cap); });
    }
};

// The stacks follow the lowest count among the matching skills, so all of them have to rise before
// the attribute does.
struct SkillEnhancePassiveAddAttrByMinSkillCount : StackingEnhancement {
    void Start() override {
        const int lowestId = Row().int_param3, highestId = Row().int_param4;
        for (BattleSkillData* skill : CountSkillsOf(Host(), lowestId, highestId)) {
            // The index is taken before the push_back below, so it is the slot that this skill is
            // about to get. An index stays valid when the vector grows, which a pointer to the
            // element would not.
            skill->OnCountChangeListener.Append(this, [this, skill, index = mCounts.size()] {
                const float cap = Row().float_param1;
                mCounts[index] = skill->CurCount;
                SetStacks(std::ranges::min(mCounts), cap);
            });
            // Each slot starts at 0 whatever the skill's count is, so the minimum stays 0 until
            // every skill has reported a change. With two skills, a report of 3 gives min(3, 0) =
            // 0, and a report of 5 from the other then gives 3.
            mCounts.push_back(0);
        }
    }

    std::vector<int> mCounts;
};

const EnhancementFamily kBuffAndSkillEnhancements{
    Enhancement<SkillEnhancePassiveAddAttrByBuffCount>(EnhanceType::PassiveAddAttrByBuffCount),
    Enhancement<SkillEnhanceAddAttrByAnyBuff>(EnhanceType::PassiveAddAttrByAnyBuff),
    Enhancement<SkillEnhancePassiveAddAttrByTeamBuffs>(EnhanceType::PassiveAddAttrByTeamBuffs),
    Enhancement<SkillEnhanceAddAttrByCastBuff>(EnhanceType::PassiveAddAttrByCastBuff),
    Enhancement<SkillEnhanceAddAttrByUseSkill>(EnhanceType::PassiveAddAttrByUseSkill),
    Enhancement<SkillEnhanceAddAttrByNoSkillInCd>(EnhanceType::PassiveAddAttrByNoSkillInCd),
    Enhancement<SkillEnhanceAddAttrBySkillCountWithCd>(EnhanceType::PassiveAddAttrBySkillCountWithCd),
    Enhancement<SkillEnhancePassiveAddAttrBySkillCount>(EnhanceType::PassiveAddAttrBySkillCount),
    Enhancement<SkillEnhancePassiveAddAttrByMinSkillCount>(EnhanceType::PassiveAddAttrByMinSkillCount),
};

}  // namespace
