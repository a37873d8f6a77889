// Enhancements that change an attribute of the skill's owner, for example depending on its hit points.
#include "battle/skills/enhancements/stacking_enhancement.h"
#include "battle/skills/ship_filter.h"
#include "config/change_attributes_raw.h"

namespace {

// Applies one attribute change for as long as the modifier is enabled, without reacting to battle
// events. Derived structs scale it by overriding Multiplier.
struct SkillEnhancePassiveAddAttr : SkillPassiveEnhanceBase {
    virtual float Multiplier() const { return 1; }

    void OnCreate() override {
        // Multiplier is already called here, during creation, so an override may depend only on
        // what is set by then, such as the row and the skill level.
        if (CreateChangeAttributeWithMultiplyValue(Row().int_param1, Multiplier()))
            mAttributeModifier->Enable(Host().Data().Attribute());
    }

    // Asks for the multiplier anew with each call and reports 0 if there is no change value.
    float GetShipAttributeAffect(EnumShipInfoAttr attr) const override {
        return mChangeAttrValue ? mChangeAttrValue->GetShipAttributeChange(attr) * Multiplier() : 0;
    }

    float GetShipAttributePercentAffect(EnumShipInfoAttr attr) const override {
        return mChangeAttrValue ? mChangeAttrValue->GetShipAttributeChangePercent(attr) * Multiplier() : 0;
    }
};

struct SkillEnhancePassiveAddAttrMultiSkillLevel : SkillEnhancePassiveAddAttr {
    float Multiplier() const override {
        const int perLevel = Row().int_param2, most = Row().int_param3;
        // The limit has no value for "unlimited". At level 3 with 2 per level and a limit of 5,
        // the multiplier is 5; with a limit of 0 it would be 0.
        return static_cast<float>(std::min(SkillLevel * perLevel, most));
    }
};

// Adds one stack each time the skill's owner has lost another share (float_param1) of its hit points.
struct SkillEnhancePassiveAddAttrByCurrentHp : StackingEnhancement {
    void Start() override {
        Hub().OnBattleTurnEndListener.Append(this, &SkillEnhancePassiveAddAttrByCurrentHp::Update);
        Hub().OnCurrentSelectedShipWillActionListener.Append(this, [this] {
            // The event concerns whichever ship is about to act, so other ships' actions are
            // filtered out.
            if (GamePlay().CurrentActingShip() == &Host() && Host().IsAlive()) Update();
        });
    }

    void Update() {
        // A missing or negative share becomes 1, which avoids a division by zero. A stack then
        // needs the loss of all hit points.
        const float share = Row().float_param1 > 0 ? Row().float_param1 : 1;
        const int cap = Row().int_param4;
        const float most = Host().GetShipAttribute(Attr::HP);
        // The number is worked out afresh from the current hit points, so healing takes stacks
        // away again. With 350 of 1000 hit points left and a share of 0.2, 0.65 / 0.2 = 3.25 gives
        // 3 stacks. While the enhancement is blocked, this leaves the stacks as they are.
        if (!IsBlocked()) SetStacks(Truncate((most - Host().GetCurrentHp()) / most / share), cap);
    }
};

// The number of stacks is the value of another attribute, divided by float_param1.
struct SkillEnhancePassiveAddAttrByAnother : StackingEnhancement {
    // Counts once, at the start. No listener is registered here, so later changes of the other
    // attribute don't alter the stacks.
    void Start() override {
        const Attr other = Attributes::IntToEnum(Row().int_param2);
        const float amount = Row().float_param1;
        const int cap = Row().int_param4;
        // A cap of 0 or less means no limit, so a divisor of 0 is accepted only together with a
        // positive cap.
        if (amount == 0 && cap <= 0) return LogError("Passive enhancement {} would stack without end", Row().id);
        SetStacks(Truncate(Host().Data().GetShipBasicAttribute(other) / amount), cap);
    }
};

// Changes the attribute during a range of the skill owner's turns. If int_param4 is positive, each of these turns adds
// a stack.
struct SkillEnhancePassiveAddAttrByTurn : StackingEnhancement {
    void Start() override { Host().OnShipTurnBeginListener.Append(this, &SkillEnhancePassiveAddAttrByTurn::Update); }

    void Update() {
        const int firstTurn = Row().int_param2, length = Row().int_param3;
        const bool canStack = Row().int_param4 > 0;
        // Numbers the turns of the range from 1. With firstTurn 3 and length 2, turn counts 3 and
        // 4 give 1 and 2, which are within the range, and 5 gives 3, which is past it. A length of
        // 0 or less leaves the range open at the end.
        const int turn = Host().StatisticsInfo().TotalActionTurnCount - firstTurn + 1;
        const bool isWithin = turn >= 1 && (length <= 0 || turn <= length);
        // Outside the range the stacks drop to 0, which ends the change. Here int_param4 is only a
        // switch and doesn't limit the stacks.
        if (!IsBlocked()) SetStacks(!isWithin ? 0 : canStack ? turn : 1);
    }
};

struct SkillEnhanceAddAttrByKillTarget : RecountingEnhancement {
    void Start() override {
        // In other battle modes no listener is registered, so the kills stay at 0.
        if (!IsInBattleMode(Row().int_param2)) return;
        Hub().OnShipDeadListener.Append(this, [this](ShipObject*, ShipObject* killer) {
            if (killer != &Host()) return;
            ++mKills;
            Recount();
        });
    }

    // The kills are kept apart from the stacks. Recount can therefore run repeatedly without
    // adding anything, and kills beyond the cap are still counted.
    void Recount() override { SetStacks(mKills, Row().int_param4); }

    int mKills = 0;
};

// Adds one stack for each living or each sunk ship of certain kinds.
struct SkillEnhancePassiveAddAttrByShipCount : StackingEnhancement {
    enum Side { kRival, kOwn };  // int_param2: the side whose ships are counted; other values mean both sides
    using Self = SkillEnhancePassiveAddAttrByShipCount;

    void Start() override {
        // The filter must be ready before the listeners are added, because Update uses it.
        mFilter = ShipFilter(Row().string_param);
        Hub().OnBattleRoundBeginListener.Append(this, &Self::Update);
        Hub().OnShipDeadListener.Append(this, [this](ShipObject* ship, ShipObject*) { OnShipChanged(ship); });
        Hub().OnShipReviveListener.Append(this, &Self::OnShipChanged);
        Hub().OnShipLoadedListener.Append(this, &Self::OnShipChanged);
    }

    // A side is left out only if int_param2 names the opposite one. With kRival, the own side is
    // skipped and the rivals are counted; a value such as 2 equals neither, so both are counted.
    bool CountsSide(bool isOwn) const { return Row().int_param2 != (isOwn ? kRival : kOwn); }

    void OnShipChanged(ShipObject* ship) {
        if (CountsSide(BattleManager::IsSameGroup(*ship, Host()))) Update();
    }

    void Update() {
        const bool countsLiving = Row().int_param3 == 0;
        const int cap = Row().int_param4;
        // An int_param3 of 0 counts living ships, any other value sunk ones. The ships are counted
        // from scratch each time, so a revival corrects the number in either case.
        const auto counts = [&](const ShipObject* ship) { return ship->IsAlive() == countsLiving && mFilter(ship); };
        const int rivals = CountsSide(false) ? CountIf(Host().RivalSide(), counts) : 0;
        const int own = CountsSide(true) ? CountIf(Host().OwnSide(), counts) : 0;
        SetStacks(rivals + own, cap);
    }

    ShipFilter mFilter;
};

const EnhancementFamily kAttributeEnhancements{
    Enhancement<SkillEnhancePassiveAddAttr>(EnhanceType::PassiveAddAttr),
    Enhancement<SkillEnhancePassiveAddAttrMultiSkillLevel>(EnhanceType::PassiveAddAttrMultiSkillLvl),
    Enhancement<SkillEnhancePassiveAddAttrByCurrentHp>(EnhanceType::PassiveAddAttrByCurHp),
    Enhancement<SkillEnhancePassiveAddAttrByAnother>(EnhanceType::PassiveAddAttrByAnother),
    Enhancement<SkillEnhancePassiveAddAttrByTurn>(EnhanceType::PassiveAddAttrByTurn),
    Enhancement<SkillEnhanceAddAttrByKillTarget>(EnhanceType::PassiveAddAttrByKillTarget),
    Enhancement<SkillEnhancePassiveAddAttrByShipCount>(EnhanceType::PassiveAddAttrByShipCount),
};

}  // namespace
