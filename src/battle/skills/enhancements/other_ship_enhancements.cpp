// Enhancements that change an attribute of ships other than the skill's owner.
#include "battle/skills/enhancements/skill_passive_enhance_base.h"

namespace {

// Adds a share of one of the skill owner's attributes to an attribute of all allies.
struct SkillEnhanceAddAttrForAlly : SkillPassiveEnhanceBase {
    void OnCreate() override {
        const Attr given = Attributes::IntToEnum(Row().int_param1), read = Attributes::IntToEnum(Row().int_param2);
        if (!IsAttribute(given)) return LogError("Passive enhancement {} names no attribute", Row().id);
        const float value = Host().GetShipAttribute(read) * Row().float_param1;
        for (const ShipObject* ally : Without(Host().OwnSide(), &Host()))
            mModifiers.emplace_back(given, value, false).Enable(ally->Data().Attribute());
    }

    void Dispose() override {
        for (ShipAttributeModifierBase& modifier : mModifiers) modifier.Dispose();
    }

    std::vector<ShipAttributeModifierBase> mModifiers;
};

// Changes an attribute of ships once per stack. They keep the change if the skill's owner loses the skill.
struct EnhancementOnShips : SkillPassiveEnhanceBase {
    virtual void OnRoundBegin() = 0;
    virtual void OnBuffChanged(ShipObject* ship, BattleBuff* buff) = 0;

    void OnCreate() override {
        if (!CreateChangeAttribute(Row().int_param1)) return;
        Hub().OnBattleRoundBeginListener.Append(this, &EnhancementOnShips::OnRoundBegin);
        Hub().OnShipAddBuffListener.Append(this, &EnhancementOnShips::OnBuffChanged);
        Hub().OnShipRemoveBuffListener.Append(this, &EnhancementOnShips::OnBuffChanged);
    }

    void SetStacksOf(ShipObject* ship, int stacks) {
        std::optional<ShipAttributeModifierBase>& modifier = mModifiers.Of(ship);
        if (!modifier) modifier.emplace(*mAttributeModifier).Enable(ship->Data().Attribute());
        ApplyStacks(*modifier, stacks);
    }

    void TakeAllBack() {
        for (auto& [ship, modifier] : mModifiers) modifier->RevertAttr();
    }

    PerShip<std::optional<ShipAttributeModifierBase>> mModifiers;
};

// The attribute of each ship rises with the number of its buffs that come from the skill's owner and have the
// configured id or tag.
struct SkillEnhanceAddAttrByAddedBuff : EnhancementOnShips {
    void OnRoundBegin() override { TakeAllBack(); }

    void OnBuffChanged(ShipObject* ship, BattleBuff* changed) override {
        const int buffId = Row().int_param2, tag = Row().int_param3;
        const int64_t cap = Row().long_param1;
        if (changed->BuffCater != &Host() || IsBlocked()) return;
        const int count = CountIf(ship->BuffManager().GetAllBuffList(), [&](const BattleBuff* buff) {
            return buff->BuffCater == &Host() &&
                   (buffId > 0 ? buff->Id() == buffId : tag > 0 && buff->HasAnyStateTag(MaskOf(tag)));
        });
        SetStacksOf(ship, cap > 0 && cap < count ? static_cast<int>(cap) : count);
    }
};

// Changes an attribute of the ships on the skill owner's side, depending on how many of the configured buffs each has.
struct SkillEnhanceAddAttrForAllyByBuff : EnhancementOnShips {
    void OnRoundBegin() override { CountAnew(); }

    void OnBlockStateChanged() override {
        if (mChangeAttrValue) CountAnew();
    }

    void OnBuffChanged(ShipObject* ship, BattleBuff*) override {
        if (std::ranges::count(Host().OwnSide(), ship)) CountAnew();
    }

    void CountAnew() {
        const bool includesHost = Row().int_param4 != 0;
        TakeAllBack();
        if (IsBlocked()) return;
        for (ShipObject* ship : Host().OwnSide())
            if (includesHost || ship != &Host()) SetStacksOf(ship, StacksFor(*ship));
    }

    int StacksFor(const ShipObject& ship) const {
        const auto compare = ValueCompareType(Row().int_param2);
        const int tag = Row().int_param3, value = static_cast<int>(Row().long_param1);
        const bool multiplies = Row().float_param1 > 0.01f;
        const int most = Truncate(Row().float_param2 + 0.01f);
        const int count = ship.BuffManager().GetBuffCountWithTag(tag);
        if (!ValueCompareUtil::CompareValue(compare, count, value)) return 0;
        return multiplies ? std::min(most, count) : 1;
    }
};

const EnhancementFamily kOtherShipEnhancements{
    Enhancement<SkillEnhanceAddAttrForAlly>(EnhanceType::PassiveAddAttrForAlly),
    Enhancement<SkillEnhanceAddAttrByAddedBuff>(EnhanceType::PassiveAddAttrByAddedBuff),
    Enhancement<SkillEnhanceAddAttrForAllyByBuff>(EnhanceType::PassiveAddAttrForAllyByBuff),
};

}  // namespace
