/*
 * Tests ships by their attributes, hit points, buffs, summons and kind, with the limits taken from
 * a table row. A test receives a Question, which holds the row, the skill's host, the current
 * targets and the moment that led to the check. Some tests only answer yes or no, while others
 * also narrow or replace q.targets, so code that runs afterwards works with the ships that are
 * left. The tests are plain functions, except for two structs that hold data between checks. The
 * table at the end links them to their condition types.
 */
#include "battle/skills/conditions/skill_condition_base.h"
#include "battle/skills/ship_filter.h"

namespace {

// --- Attributes and hit points

float AttributeValue(const ShipObject& ship, int attributeId) {
    const Attr attr = Attributes::IntToEnum(attributeId);
    // The maximum hit points come from GetRealMaxHp, not from the attribute itself, so a row that
    // names HP compares the maximum that is in effect.
    return attr == Attr::HP ? ship.GetRealMaxHp() : ship.GetShipAttribute(attr);
}

// Example: with 300 hit points left, a real maximum of 600 and an HP attribute of 1000, the ratio
// is 0.5, or 0.3 if isOfUncutMaximum is set.
float CurrentHpRatio(const ShipObject& ship, bool isOfUncutMaximum = false) {
    return ship.GetShipAttribute(Attr::BATTLE_CURRENT_HP) /
           (isOfUncutMaximum ? ship.GetShipAttribute(Attr::HP) : ship.GetRealMaxHp());
}

bool SkillConditionCheckAttribute(const Question& q) {
    const int compare = q.row.int_param1, mode = q.row.int_param2;
    const auto passes = [&](const ShipObject& ship) {
        return Compare(compare, AttributeValue(ship, q.row.ref_attr_id), q.row.float_param1);
    };
    return q.OfTargetsOrHost(mode, passes, true);
}

bool SkillConditionCompareAttributeWithTargets(const Question& q) {
    // int_param2 can name a different attribute for the targets; at 0 or less, both sides use
    // ref_attr_id. The host's value is the left side of the comparison, so "greater" means that
    // the host has more than the target.
    const int compare = q.row.int_param1, ofTarget = q.row.int_param2 > 0 ? q.row.int_param2 : q.row.ref_attr_id;
    const float own = AttributeValue(q.host, q.row.ref_attr_id);
    return q.Keep([=](const ShipObject& ship) { return Compare(compare, own, AttributeValue(ship, ofTarget)); }, true);
}

bool SkillConditionCompareCurrentHp(const Question& q) {
    const int compare = q.row.int_param1, mode = q.row.int_param2;
    const bool isOfUncutMaximum = q.row.int_param4 != 0;
    const auto passes = [&](const ShipObject& ship) {
        return Compare(compare, CurrentHpRatio(ship, isOfUncutMaximum), q.row.float_param1);
    };
    return q.OfTargetsOrHost(mode, passes, true);
}

// Compares two attributes of the same target.
bool SkillConditionEnemyAttrCompare(const Question& q) {
    const int compare = q.row.int_param1, first = q.row.int_param3, second = q.row.int_param4;
    const auto passes = [=](const ShipObject& ship) {
        return Compare(compare, AttributeValue(ship, first), AttributeValue(ship, second));
    };
    return q.Keep(passes, true);
}

// Keeps only the target with the best attribute. `best` is the value that it must beat.
template <class Beats>
bool KeepBestTarget(const Question& q, float best, Beats beats) {
    if (!q.targets) return false;
    // The exchange empties the target list and loops over the old one, so the list can be refilled
    // inside the loop. Only a strictly better value replaces the current ship, so the first of
    // several equal ships stays: for a minimum of 30, 20, 20, the second ship is kept. If none
    // beats the starting value, the list stays empty and the condition fails.
    for (ShipObject* ship : std::exchange(*q.targets, {})) {
        const float value = AttributeValue(*ship, q.row.ref_attr_id);
        if (!beats(value, best)) continue;
        best = value;
        *q.targets = {ship};
    }
    return !q.targets->empty();
}

bool SkillConditionMinAttributeInTargets(const Question& q) {
    return KeepBestTarget(q, std::numeric_limits<float>::max(), std::less());
}

bool SkillConditionMaxAttributeInTargets(const Question& q) { return KeepBestTarget(q, 0, std::greater()); }

bool SkillConditionAttrWithRank(const Question& q) {
    const int rank = q.row.int_param1;
    // Rank 1 is the highest value. A rank beyond the end of the list fails and leaves the targets
    // as they were.
    if (rank < 1 || !q.targets || rank > std::ssize(*q.targets)) return false;
    // Stable, so ships with equal values keep their order and the choice is repeatable. Example:
    // for 500, 700, 600, rank 2 keeps the ship with 600.
    std::ranges::stable_sort(*q.targets, std::greater(),
                             [&](const ShipObject* ship) { return AttributeValue(*ship, q.row.ref_attr_id); });
    q.targets = Ships{(*q.targets)[rank - 1]};
    return true;
}

// Triggers once per ship for each range of hit points. The row contains the upper limits in percent: 75, 50, 25 means
// 75-50, 50-25 and 25-0. If the row allows repeats, a range can trigger again after the ship was healed above it.
struct SkillConditionCheckCurrentHpChange : SkillConditionBase {
    enum Mode { kRivalSide, kHost, kOwnSide };

    void OnCreate() override {
        // The limits must run from high to low in the row, because FiresBand takes the next entry
        // as the lower end of a range.
        for (const int percent : RawData().string_param1) mTops.push_back(percent * 0.01f);
        Hub().OnBattleRoundEndListener.Append(this, &SkillConditionCheckCurrentHpChange::UpdateOnRoundEnd);
    }

    void UpdateOnRoundEnd() { mHasFiredInWave = false; }

    bool CheckCondition(const Question& q) override {
        const int mode = q.row.int_param2;
        const bool onceInWave = q.row.int_param4 != 0;
        // Returns before any ship is looked at, so no range is used up while the condition is
        // blocked. The block ends with the battle round, when UpdateOnRoundEnd clears the flag.
        if (onceInWave && mHasFiredInWave) return false;
        // FindTargets needs a list to fill. In kHost mode the list is only created if it was
        // missing, and the host is not added to it.
        if (!q.targets) q.targets.emplace();
        bool fires = false;
        if (mode == kHost) fires = q.host.IsAlive() && FiresBand(q.host);
        if (mode == kRivalSide) fires = FindTargets(q.host.RivalSide(), *q.targets);
        if (mode == kOwnSide) fires = FindTargets(q.host.OwnSide(), *q.targets);
        mHasFiredInWave |= fires;
        return fires;
    }

    bool FindTargets(const Ships& side, Ships& targets) {
        const bool onlySelectOne = RawData().int_param3 != 0;
        targets.clear();
        // Goes from the last ship of the side to the first. FiresBand comes first in the test
        // because it marks ranges as used: it runs for each ship, even if onlySelectOne is set and
        // a ship was already chosen. Swapping the two tests would keep the ranges of the other
        // ships open.
        for (auto ship = side.rbegin(); ship != side.rend(); ++ship)
            if (FiresBand(**ship) && (!onlySelectOne || targets.empty())) targets.push_back(*ship);
        return !targets.empty();
    }

    bool FiresBand(ShipObject& ship) {
        const bool isRepeat = RawData().int_param1 != 0;
        // The missing entry in mFired shows that the ship is new, so the listener is added only
        // once. This must stay before the call of Of, which creates the entry.
        if (isRepeat && !mFired.Find(&ship))
            ship.OnShipTakeHealListener.Append(this, &SkillConditionCheckCurrentHpChange::OnShipTakeHeal);
        std::vector<bool>& fired = mFired.Of(&ship);
        fired.resize(mTops.size());
        const float ratio = CurrentHpRatio(ship);
        // Uses up at most one range per call. Example: with limits 0.75, 0.5 and 0.25, a ratio of
        // 0.4 lies between 0.5 and 0.25 and fires the second range. If the ship fell there
        // straight from 0.8, the first range was skipped and stays open. The last range ends at 0.
        for (size_t i = 0; i < mTops.size(); ++i) {
            const float bottom = i + 1 < mTops.size() ? mTops[i + 1] : 0;
            if (fired[i] || !ValueCompareUtil::CompareValueBetweenTwoFloat(mTops[i], ratio, bottom)) continue;
            fired[i] = true;
            return true;
        }
        return false;
    }

    void OnShipTakeHeal(ShipObject* ship) {
        // Reopens the ranges whose upper limit the ship has reached again. Healed to 0.6, it can
        // trigger the ranges below 0.5 and 0.25 once more, but not the one below 0.75. The flags
        // exist by now, because FiresBand sizes them in the same call that adds the listener.
        for (size_t i = 0; i < mTops.size(); ++i)
            if (CurrentHpRatio(*ship) >= mTops[i]) mFired.Of(ship)[i] = false;
    }

    std::vector<float> mTops;
    PerShip<std::vector<bool>> mFired;
    bool mHasFiredInWave = false;
};

// --- Buffs

struct BuffTests {
    // A criterion that the row leaves out counts in neither field. With no criteria at all,
    // SkillConditionSelfBuffCheck fails because it needs a pass, while SkillConditionCheckBuff
    // passes because it only rejects failures.
    int passed = 0, failed = 0;
};

// Counts the ship's buffs by the mask, id and tag in `row`, and compares each count with the value in `row`.
BuffTests TestBuffCounts(const skill_condition_raw& row, const ShipObject& ship, const ShipObject* source) {
    const int buffId = row.int_param1, tag = row.int_param2, compare = row.int_param3, value = row.int_param4;
    const BattleBuffManager& buffs = ship.BuffManager();
    BuffTests tests;
    const auto test = [&](int count) { ++(Compare(compare, count, value) ? tests.passed : tests.failed); };
    if (row.long_param1 > 0) test(buffs.GetBuffTotalCountByMask(row.long_param1, source));
    // A stack of 3 counts as 3 by id here, but as 1 by tag in the next test, so the same value in
    // the row can give different results.
    if (buffId > 0) test(buffs.GetBuffTotalCount(buffId, source));
    if (tag > 0) test(buffs.GetBuffCountWithTag(tag, source));
    return tests;
}

bool SkillConditionSelfBuffCheck(const Question& q) {
    return q.host.IsAlive() && TestBuffCounts(q.row, q.host, nullptr).passed > 0;
}

// Sunk targets always pass.
bool SkillConditionCheckBuff(const Question& q) {
    // The first number in string_param1 acts as a switch: 1 counts only buffs cast by the host,
    // anything else those of all casters.
    const bool onlyOfHost = !q.row.string_param1.empty() && q.row.string_param1[0] == 1;
    const auto passes = [&](const ShipObject& ship) {
        return !ship.IsAlive() || TestBuffCounts(q.row, ship, onlyOfHost ? &q.host : nullptr).failed == 0;
    };
    return q.Keep(passes, false);
}

bool NamesBuff(const skill_condition_raw& row, const BattleBuff& buff) {
    // A mask takes precedence: if the row has one, its id and tag are not looked at.
    return row.long_param1 >= 1 ? buff.HasAnyStateTag(row.long_param1)
                                : buff.IsEqualIdAndTag(row.int_param1, row.int_param2);
}

bool SkillConditionCheckRelatedBuff(const Question& q) {
    // A related buff that is still valid decides alone, even if it doesn't fit. Only without one
    // are the targets of the triggering skill searched, and then just by the tag in int_param2.
    if (const BattleBuff* buff = q.moment.relatedBuff; buff && !buff->IsReleased()) return NamesBuff(q.row, *buff);
    const auto tag = StateTagType(q.row.int_param2);
    const BattleSkillData* skill = q.TriggeringSkill();
    return skill && FirstOf(skill->SkillTargets(), [=](auto* ship) { return ship->BuffManager().HasBuffWithTag(tag); });
}

bool SkillConditionCheckRelatedBuffExcepts(const Question& q) {
    const int buffId = q.row.int_param1, tag = q.row.int_param2;
    const int64_t excepted = q.row.long_param1;
    const BattleBuff* buff = q.moment.relatedBuff;
    // Here the mask excludes buffs, unlike in NamesBuff, and the id and tag must fit as well. A
    // row without a mask never passes.
    return buff && excepted > 0 && !buff->IsReleased() && !buff->HasAnyStateTag(excepted) &&
           buff->IsEqualIdAndTag(buffId, tag);
}

bool SkillConditionCheckTargetHasRelatedBuff(const Question& q) {
    const auto fits = [&](const BattleBuff* buff) { return buff->BuffCater == &q.host && NamesBuff(q.row, *buff); };
    return q.moment.sourceShip && FirstOf(q.moment.sourceShip->BuffManager().GetAllBuffList(), fits);
}

bool SkillConditionMaskCheck(const Question& q) {
    // One common tag is enough. All four parameters enter the mask, and 0 is a valid tag too.
    return (q.moment.relatedMask & MaskOf(q.row.int_param1, q.row.int_param2, q.row.int_param3, q.row.int_param4)) != 0;
}

// --- Sides and summons

// Passes if a living ship of the skill owner's side has the skill in int_param1 ready for use.
bool SkillConditionCheckTeamHasRelatedPasssive(const Question& q) {
    const int skillId = q.row.int_param1;
    const auto isReady = [=](const BattleSkillData* skill) {
        // A skill without a cooldown in its table row counts as ready, whatever CurrentCD says.
        return skill->Id() == skillId && (skill->Row().CD_turns == 0 || skill->CurrentCD == 0);
    };
    return FirstOf(q.host.OwnSide(), [=](auto* ship) {
        return ship->IsAlive() && FirstOf(ship->SkillManager().BattleSkills(), isReady);
    });
}

bool CompareShipsByBuff(const skill_condition_raw& row, const Ships& side, bool hasBuff) {
    const int buffId = row.int_param1, tag = row.int_param2, compare = row.int_param3, value = row.int_param4;
    int count = 0;
    // The id and the tag are counted separately, so a row with both can count a ship twice: 3
    // living ships that have both give 6. With hasBuff false, the ships that lack the buff are
    // counted instead.
    for (const ShipObject* ship : Living(side)) {
        count += buffId > 0 && ship->BuffManager().HasBuffWithId(buffId) == hasBuff;
        count += tag > 0 && ship->BuffManager().HasBuffWithTag(StateTagType(tag)) == hasBuff;
    }
    return Compare(compare, count, value);
}

bool SkillConditionCheckTeamBuffShip(const Question& q) {
    const bool isOfRivals = q.row.float_param1 > 0.01f;
    return CompareShipsByBuff(q.row, isOfRivals ? q.host.RivalSide() : q.host.OwnSide(), true);
}

bool SkillConditionCheckTeamNoBuffShip(const Question& q) { return CompareShipsByBuff(q.row, q.host.OwnSide(), false); }

bool SkillConditionCheckSummonCount(const Question& q) {
    const int compare = q.row.int_param1, value = q.row.int_param2;
    return Compare(compare, q.host.Group().LastMaxSummonCount(), value);
}

bool SkillConditionCheckTeamSummonCount(const Question& q) {
    const int compare = q.row.int_param1, value = q.row.int_param2, group = q.row.int_param3;
    const auto counts = [=](const ShipObject* ship) {
        const int own = ship->Data().SummonGroup();
        // Ships with a group of 0 or less are left out even if the row accepts all groups with 0.
        return ship->IsAlive() && own > 0 && (group == 0 || own == group);
    };
    return Compare(compare, CountIf(q.host.OwnSide(), counts), value);
}

bool SkillConditionMadeKillAndSummonGroup(const Question& q) {
    const int group = q.row.int_param1;
    return q.LastResults() && FirstOf(q.LastResults()->KilledTargets, [=](const ShipObject* ship) {
               return ship->Data().IsPveEnemy() && ship->Data().SummonGroup() == group;
           });
}

bool CompareShipsOfSide(const Question& q, bool (*counts)(const ShipObject*)) {
    const int compare = q.row.int_param1, value = q.row.int_param2, side = q.row.int_param3;
    // An unknown side counts as a side without ships, so the comparison with 0 can still pass.
    if (side != 0 && side != 1) return Compare(compare, 0, value);
    return Compare(compare, CountIf(side == 0 ? q.host.RivalSide() : q.host.OwnSide(), counts), value);
}

bool SkillConditionCheckTeamAliveCount(const Question& q) { return CompareShipsOfSide(q, IsAlive); }

bool SkillConditionCheckTeamDeadCount(const Question& q) { return CompareShipsOfSide(q, IsDead); }

bool SkillConditionSpecifiedShipInTeam(const Question& q) {
    const int shipId = q.row.int_param1;
    if (!q.lastComponent) return false;
    // The skill's own table row decides whether a sunk ship counts. Only the first ship with the
    // id is looked at.
    const bool mustBeAlive = q.lastComponent->component->Skill().Row().is_live;
    const ShipObject* ship = FirstOf(q.host.OwnSide(), [=](auto* each) { return each->Row().id == shipId; });
    return ship && (!mustBeAlive || ship->IsAlive());
}

// --- Kinds of ships

template <class Test>
bool CheckKindOfShip(const Question& q, Test test) {
    const int mode = q.row.int_param1;
    // Mode 0 passes whatever the test says. The call stands to the left of || so that it runs in
    // that mode too.
    return q.OfTargetsOrHost(mode, test, true) || mode == 0;
}

bool CheckTargetShipType(const skill_condition_raw& row, const ShipObject& ship) {
    const int type = ship.Row().ship_type;
    // The check for a positive type keeps a ship without one from matching parameters that are
    // left at 0.
    return type > 0 && (type == row.int_param2 || type == row.int_param3 || type == row.int_param4);
}

bool SkillConditionCheckShip(const Question& q) {
    return CheckKindOfShip(q, [&](const ShipObject& ship) { return CheckTargetShipType(q.row, ship); });
}

struct SkillConditionCheckShipBasic : SkillConditionBase {
    // Builds the filter once from the row, so that the checks don't have to read the text again.
    void OnCreate() override { mFilter = ShipFilter(RawData().string_param2); }
    bool CheckCondition(const Question& q) override {
        return CheckKindOfShip(q, [this](const ShipObject& ship) { return CheckConditionFit(ship); });
    }
    bool CheckConditionFit(const ShipObject& ship) const { return mFilter(&ship); }

    ShipFilter mFilter;
};

bool SkillConditionCheckTargetEnemyType(const Question& q) {
    const auto wanted = EnemyClass(q.row.int_param1);
    const auto passes = [=](const ShipObject& ship) {
        const CampaignEnemyShipInfo* enemy = ship.Data().PveEnemyShipInfo();
        // Ships without enemy data count as Normal, so a row that asks for Normal also accepts
        // them.
        return (enemy ? enemy->ClassType() : EnemyClass::Normal) == wanted;
    };
    return q.Keep(passes, false);
}

bool SkillConditionCheckCurrentActingShip(const Question& q) {
    const int type = q.row.int_param1, color = q.row.int_param2, nation = q.row.int_param3, shipId = q.row.int_param4;
    if (!GamePlay().CurrentActingShip()) return false;
    const ship_info_raw& ship = GamePlay().CurrentActingShip()->Row();
    // A ship id overrides the other criteria. Without one, those at 0 or less match all ships:
    // type 3, color 0, nation 2 tests only type and nation.
    if (shipId > 0) return ship.id == shipId;
    const auto fits = [](int wanted, int value) { return wanted <= 0 || wanted == value; };
    return fits(type, ship.ship_type) && fits(color, ship.color_type) && fits(nation, ship.nation);
}

bool SkillConditionIsCurrentActing(const Question& q) {
    const bool isOfHost = q.row.int_param2 == 1;
    const ShipObject* acting = GamePlay().CurrentActingShip();
    // Without the host switch, only the first target is compared, so the order of the list
    // matters.
    return isOfHost ? &q.host == acting : q.targets && !q.targets->empty() && q.targets->front() == acting;
}

// Of the two struct entries, CheckCurrentHpChange needs an object for its used ranges and its
// listeners, and CheckTargetShipBasic for its prepared filter.
const ConditionFamily kShipConditions{
    Condition(SkillConditionType::AttrCheck, SkillConditionCheckAttribute),
    Condition(SkillConditionType::AttrCompare, SkillConditionCompareAttributeWithTargets),
    Condition(SkillConditionType::CheckCurrentHp, SkillConditionCompareCurrentHp),
    Condition(SkillConditionType::EnemyAttrCompare, SkillConditionEnemyAttrCompare),
    Condition(SkillConditionType::MinAttr, SkillConditionMinAttributeInTargets),
    Condition(SkillConditionType::MaxAttr, SkillConditionMaxAttributeInTargets),
    Condition(SkillConditionType::AttrWithRank, SkillConditionAttrWithRank),
    Condition<SkillConditionCheckCurrentHpChange>(SkillConditionType::CheckCurrentHpChange),
    Condition(SkillConditionType::SelfBuffCheck, SkillConditionSelfBuffCheck),
    Condition(SkillConditionType::BuffCheck, SkillConditionCheckBuff),
    Condition(SkillConditionType::CheckRelatedBuff, SkillConditionCheckRelatedBuff),
    Condition(SkillConditionType::CheckRelatedBuffExcepts, SkillConditionCheckRelatedBuffExcepts),
    Condition(SkillConditionType::CheckTargetHasRelatedBuff, SkillConditionCheckTargetHasRelatedBuff),
    Condition(SkillConditionType::MaskCheck, SkillConditionMaskCheck),
    Condition(SkillConditionType::CheckTeamHasRelatedPasssive, SkillConditionCheckTeamHasRelatedPasssive),
    Condition(SkillConditionType::CheckTeamBuffShip, SkillConditionCheckTeamBuffShip),
    Condition(SkillConditionType::CheckTeamNoBuffShip, SkillConditionCheckTeamNoBuffShip),
    Condition(SkillConditionType::CheckSummonCount, SkillConditionCheckSummonCount),
    Condition(SkillConditionType::CheckTeamSummonCount, SkillConditionCheckTeamSummonCount),
    Condition(SkillConditionType::MadeKillAndSummonGroup, SkillConditionMadeKillAndSummonGroup),
    Condition(SkillConditionType::CheckTeamAliveCount, SkillConditionCheckTeamAliveCount),
    Condition(SkillConditionType::CheckTeamDeadCount, SkillConditionCheckTeamDeadCount),
    Condition(SkillConditionType::SpecifiedShipInTeam, SkillConditionSpecifiedShipInTeam),
    Condition(SkillConditionType::CheckTargetShipType, SkillConditionCheckShip),
    Condition<SkillConditionCheckShipBasic>(SkillConditionType::CheckTargetShipBasic),
    Condition(SkillConditionType::CheckTargetEnemyType, SkillConditionCheckTargetEnemyType),
    Condition(SkillConditionType::CheckCurrentActingShip, SkillConditionCheckCurrentActingShip),
    Condition(SkillConditionType::IsCurrentActing, SkillConditionIsCurrentActing),
};

}  // namespace
