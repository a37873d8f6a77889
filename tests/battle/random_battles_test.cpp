// Battles of random teams with random rows: whatever the tables contain, a battle must end with valid numbers. For a
// long run: BATTLE_SEEDS="1000 5000" build/test/battle_tests --gtest_filter='RandomBattles*'
// It prints a number for each seed, which stays the same if a change of the rules doesn't affect battles.
#include <fmt/ranges.h>

#include <random>
#include <sstream>

#include "base/log_watch.h"
#include "battle/battle_digest.h"
#include "battle/battle_test.h"
#include "battle/rules/battle_state_controller.h"
#include "battle/skills/actions/skill_action_base.h"
#include "battle/skills/conditions/skill_condition_base.h"
#include "battle/skills/enhancements/skill_passive_enhance_base.h"
#include "items/ship_item_data.h"

namespace {

// All tables use ids from 1, so a small number in any column refers to a row, whatever the table.
class RandomRows {
public:
    static constexpr int kShips = 8, kActiveSkills = 8, kSkills = 32, kComponents = 48, kActions = 64, kOthers = 16;

    explicit RandomRows(uint32_t seed) : mDice(seed), mFirstType(seed * kActions) {}

    std::string All() {
        Attributes();
        for (int id = 1; id <= kActions; ++id) Action(id);
        for (int id = 1; id <= kComponents; ++id) Component(id);
        for (int id = 1; id <= kSkills; ++id) Skill(id);
        for (int id = 1; id <= kOthers; ++id) {
            Condition(id);
            Enhancement(id);
            Buff(id);
            Change(id);
        }
        for (int id = 1; id <= kShips; ++id) Ship(id);
        for (int id = 1; id <= 12; ++id) Enemy(id);
        return mText;
    }

    int Between(int least, int most) { return least + static_cast<int>(mDice() % (most - least + 1)); }
    bool OneIn(int count) { return Between(1, count) == 1; }

private:
    template <class Value>
    Value OneOf(std::initializer_list<Value> values) {
        return values.begin()[Between(0, static_cast<int>(values.size()) - 1)];
    }
    int Rarely(int value, int oneIn) { return OneIn(oneIn) ? value : 0; }
    int AnAttribute() { return 1000 + OneOf({0, Between(0, 3), Between(0, 13), Between(50, 110), Between(152, 178)}); }
    int ATag() { return OneOf({Between(1, 2), Between(1, 20), Between(1, 59)}); }
    int ATarget() { return OneOf({Between(1, 3), Between(1, 7), Between(1, 35)}); }
    int AWhole() {
        if (OneIn(12)) return OneOf({-1, -3, ATag(), AnAttribute()});
        return OneOf({0, 0, 1, 1, 2, Between(1, 5), Between(1, kOthers)});
    }
    float AShare() { return OneOf({0.0f, 0.05f, 0.1f, 0.3f, 0.3f, 0.5f, 1.0f, 2.5f, -0.2f, -1.0f, 40.0f}); }
    std::string Ids(int least, int most, int highestId) {
        std::vector<int> ids(Between(least, most));
        for (int& id : ids) id = Between(1, highestId);
        return fmt::format("{}", fmt::join(ids, ";"));
    }

    // One call per column, because the evaluation order of arguments is unspecified.
    void Row(const char* table, int id) { mText += fmt::format("\n{} id={}", table, id); }
    template <class Value>
    void Set(const std::string& column, const Value& value) {
        mText += fmt::format(" {}={}", column, value);
    }
    void Flags(std::initializer_list<const char*> columns, int oneIn) {
        for (const char* column : columns) Set(column, Rarely(1, oneIn));
    }
    void Parameters(int wholes) {
        for (int i = 1; i <= wholes; ++i) Set(fmt::format("int_param{}", i), AWhole());
        for (const char* column : {"float_param1", "float_param2"}) Set(column, AShare());
    }

    void Attributes() {
        int id = 1000;
        for (const char* name :
             {"hp", "attack", "defense", "speed", "antiair", "accuracy", "evade", "crit", "crit_dmg"}) {
            Row("attribute", id++);
            Set("attr_name", name);
        }
    }

    // A third of the rows use the types with the most effects; the others cycle through all types.
    void Action(int id) {
        using enum SkillActionType;
        const auto common = OneOf({NormalAttack, NormalAttack, DirectlyDamage, AddBuff, AddBuff, AddBuff, RemoveBuff,
                                   AddShield, HealTarget, ReviveTarget, SummonWarship, UseSelfActiveSkill});
        const auto type = id % 3 == 0 ? common : SkillActionType((mFirstType + id) % 86);
        Row("skill_action", id);
        Set("type", static_cast<int>(type));
        Set("ref_attr_id", AnAttribute());
        Parameters(5);
        Flags({"bool_param1", "bool_param2"}, 3);
        if (type == AddActionRandomAddBuff || type == SetMultipleByShipBasic) Set("string_param", "1,2,3");
        for (const char* time : {"pre_action_time", "action_time", "post_action_time"}) Set(time, Rarely(1, 6));
    }

    void Condition(int id) {
        Row("skill_condition", id);
        Set("type", Between(0, 53));
        Set("ref_attr_id", AnAttribute());
        Parameters(4);
        Set("long_param1", MaskOf(ATag()));
        Set("string_param1", Ids(0, 3, 99));
    }

    void Enhancement(int id) {
        Row("skill_passive_enhance", id);
        const auto type = SkillPassiveEnhanceType(Between(0, 40));
        Set("type", static_cast<int>(type));
        Set("int_param1", type == SkillPassiveEnhanceType::PassiveAddAttrForAlly ? AnAttribute() : Between(1, kOthers));
        Set("int_param2", OneIn(4) ? AnAttribute() : AWhole());
        for (const char* column : {"int_param3", "int_param4"}) Set(column, AWhole());
        for (const char* column : {"float_param1", "float_param2"}) Set(column, AShare());
        Set("long_param1", MaskOf(ATag()));
    }

    void Component(int id) {
        Row("skill_component", id);
        Set("skill_target", OneIn(2) ? 0 : ATarget());
        Set("random_target_num", Between(0, 2));
        Flags({"no_repeat_target"}, 2);
        Set("skill_condition", Ids(0, OneIn(2) ? 0 : 2, kOthers));
        Set("skill_action", Ids(1, 3, kActions));
    }

    // The first ones are active, the others are passives, count skills or auras.
    void Skill(int id) {
        const bool isActive = id <= kActiveSkills;
        const int type = isActive ? 0 : OneOf({1, 1, 1, 1, 1, 1, 1, 2, 3, 3});
        Row("skill_info", id);
        Set("type", type);
        Set("skill_target", isActive && !OneIn(4) ? Between(2, 3) : ATarget());
        Set("random_target_num", Between(0, 2));
        Set("skill_components", Ids(1, 3, kComponents));
        Set("damage_base", OneOf({1001, 1001, 1001, 1000, 2000}));
        Set("damage_percent", OneOf({0.3f, 1.0f, 2.0f}));
        Set("attack_type", Between(0, 4));
        Set("damage_type", Between(0, 10));
        Set("trigger_rate_1", 0.7f);
        Set("trigger_rate_2", 0.4f);
        Set("CD_turns", isActive && id > 3 ? Between(1, 3) : Rarely(2, 8));
        if (OneIn(10)) Set("passive_array", Ids(1, 1, kSkills));
        if (isActive) return;
        Set("passive_trigger_time", OneIn(3) ? OneOf({1, 4, 12, 14, 19, 20, 25, 30}) : Between(0, 62));
        Set("passive_trigger_condition", Rarely(Between(1, kOthers), 3));
        Set("passive_enhance", Ids(0, 2, kOthers));
        Flags({"passive_action_wait", "passive_trigger_limit", "passive_ignore_counter_attack"}, 4);
        Set("count_id", type == 3 ? Between(1, kOthers) : 0);
        Set("aura_id", type == 2 ? Between(1, kOthers) : 0);
    }

    void Buff(int id) {
        Row("buff_info", id);
        const int side = Between(1, 2), tag = ATag();
        Set("tag", fmt::format("{};{}", side, tag));
        if (OneIn(6)) Set("anti_tag", ATag());
        Set("overlap_type", Rarely(Between(1, 3), 3));
        Set("overlap_priority", OneOf({1, 1, 2, 10001}));
        Set("change_attributes", Ids(0, 2, kOthers));
        Set("skill_id", OneIn(4) ? 0 : Between(kActiveSkills, kSkills));
        Flags({"same_buff_type", "update_duration_on_trigger"}, 4);
    }

    // Also adds the aura and the count with the same id.
    void Change(int id) {
        Row("change_attributes", id);
        Set("attributes_id", AnAttribute());
        Set("type", Between(0, 1));
        Set("value", AShare());
        Row("skill_aura", id);
        Set("aura_type", Between(0, 1));
        Set("arua_effect", Ids(1, 2, kOthers));
        Row("skill_count_info", id);
        Set("max_value", Between(0, 4));
        Set("default_value", Between(0, 2));
        Set("passive_enhance", Ids(0, 1, kOthers));
    }

    void Ship(int id) {
        Row("ship_info", id);
        mText += " rank=1 accuracy=1 evade=0.1 crit=0.3 crit_dmg=1.5 antiair=0.2";
        Set("hp", Between(300, 2000));
        for (const char* column : {"attack", "defense", "speed"}) Set(column, Between(50, 250));
        for (const char* column : {"nation", "ship_type", "color_type", "rarity"}) Set(column, Between(1, 4));
        Set("skill1", Between(1, 3));
        for (const char* column : {"skill2", "skill3"}) Set(column, Between(4, kActiveSkills));
        for (int i = 4, last = Between(3, 8); i <= last; ++i)
            Set(fmt::format("skill{}", i), Between(kActiveSkills + 1, kSkills));
    }

    // Two waves of three ships, each with three ships that can be summoned.
    void Enemy(int id) {
        const int place = (id - 1) % 6;
        Row("battle_npc", id);
        mText += " battle_level_id=1 battle_mode=7 ship_lv=1 ship_rank=1";
        Set("round_index", id <= 6 ? 1 : 2);
        Set("ship", Between(1, kShips));
        Set("formation_slot", place % 3);
        Set("summmon_group", place < 3 ? 0 : Between(1, 2));
        Set("enemy_type", place < 3 ? Rarely(2, 8) : 0);
    }

    std::mt19937 mDice;
    uint32_t mFirstType;
    std::string mText;
};

class RandomBattles : public BattleTest {
protected:
    static constexpr int kTurnLimit = 40, kMostFrames = 200'000;  // a turn with a thousand skills takes thousands

    RandomBattles() {
        // Expected errors for such rows.
        for (const char* error : {"contains itself", "There is no buff", "there is no skill", "has no last component",
                                  "would stack without end", "names no", "Weather config not found",
                                  "does not have effect config", "not implemented", "can not be created"})
            AllowError(error);
        File("Assets/InnerResources/Prefab/Battle/Strategy/CommonStrategy.asset",
             R"(BattleStrategyConfigListAsset { BattleStrategyList = [ { StrategyAsset = "Rules.asset" } ] })");
        File("Rules.asset", R"(BattleStrategyConfigAsset { RuleList = [ { PickSkill = { SkillIndex = 3 } }
            { PickSkill = { SkillIndex = 2 }, PickTarget = { PriorityList = [HigherDamage, LessHpPercent] } } ] })");
    }

    void StartWithRandomTeam(RandomRows& dice, bool isReplay = false) {
        const auto level = info->Level;
        info = std::make_shared<BattleInfoBase>();
        info->Level = level;
        info->Level->battle_turn_limit = kTurnLimit;
        for (int count = dice.Between(1, 5); count > 0; --count) {
            ship_info_raw* kind = ship_info_raw::GetData(dice.Between(1, RandomRows::kShips));
            info->PlayerShips.push_back(
                std::make_shared<ShipItemData>(0, ShipDevelopment(), kind, nullptr, false, true));
        }
        if (isReplay) return Battle().PveBattleLevelReplayStart(info);
        BattleManager::Release();
        BattleManager::Initialize(info).PostInitialize();
        digest.Listen();
        GamePlay().ToggleAutoPlay();
    }

    // Describes the first invalid ship, or returns an empty text.
    static std::string FaultOfShips() {
        for (const ShipGroup* group : {Battle().PlayerShipGroup(), Battle().CurrentEnemyGroup()})
            for (const ShipObject* ship : group ? group->ShipObjectsOnBattleField() : Ships()) {
                const float hp = ship->GetCurrentHp(), most = ship->GetRealMaxHp(), shield = ship->GetCurrentShield();
                const bool isInRange = ship->IsAlive() ? hp > 0 && hp <= most * 1.0001f && std::isfinite(hp) : hp == 0;
                if (!isInRange || !(shield >= 0) || !std::isfinite(ship->GetShipAttribute(Attr::BATTLE_CURRENT_ACTION)))
                    return fmt::format("{} ship of kind {} has {} of {} hit points, a shield of {} and a bar of {}",
                                       ship->IsAlive() ? "a living" : "a sunk", ship->Row().id, hp, most, shield,
                                       ship->GetShipAttribute(Attr::BATTLE_CURRENT_ACTION));
            }
        return "";
    }

    // Runs until the battle ends, or for this many frames.
    std::string FaultWithin(int frames) {
        for (; frames > 0 && !info->BattleResult->IsBattleEnd; --frames) {
            Step(0.5f);
            Battle().Update();
            if (std::string fault = FaultOfShips(); !fault.empty()) return fault;
        }
        return "";
    }

    std::string FaultUntilTheEnd() {
        const std::string fault = FaultWithin(kMostFrames);
        if (!fault.empty() || info->BattleResult->IsBattleEnd) return fault;
        return fmt::format("it hangs in turn {}", Battle().CurrentTotalTurnCount());
    }

    // Runs four battles: one to its end, one restarted in the middle, one surrendered, and one that is left.
    std::string FaultOfSeed(uint32_t seed) {
        RandomRows dice(seed);
        Rows(dice.All());
        OpenRows();
        Random::Instance().Seed(seed);
        std::string fault;
        for (int way = 0; way < 4 && fault.empty(); ++way) {
            StartWithRandomTeam(dice);
            if (way > 0) fault = FaultWithin(dice.Between(1, 150));
            if (way == 1) StartWithRandomTeam(dice, true);
            if (way == 2 && !info->BattleResult->IsBattleEnd) GamePlay().PlayerSurrender();
            if (way < 3 && fault.empty()) fault = FaultUntilTheEnd();
        }
        BattleManager::Release();
        Pass(6);
        return fault + TakeUnexpectedErrors();
    }

    BattleDigest digest;
};

}  // namespace

TEST_F(RandomBattles, RandomBattlesEndWithValidNumbers) {
    uint32_t first = 0, end = 12;
    const char* seeds = std::getenv("BATTLE_SEEDS");
    if (seeds) std::istringstream(seeds) >> first >> end;
    for (uint32_t seed = first; seed < end; ++seed) {
        if (seeds) fmt::print(stderr, "seed {}", seed);  // in case of a crash
        EXPECT_EQ(FaultOfSeed(seed), "") << "seed " << seed;
        if (seeds) fmt::print(stderr, " {:016x}\n", digest.Value());
    }
}

TEST_F(RandomBattles, InvalidAndRecursiveRowsAreSkipped) {
    const struct {
        const char *rows, *error;
    } cases[] = {
        {"skill_component id=1 skill_action=2;1\n skill_action id=2 type=999", "can not be created"},
        {"skill_component id=1 skill_action=1 skill_condition=1\n skill_condition id=1 type=-1", "can not be created"},
        {"skill_component id=1 skill_action=1\n skill_passive_enhance id=1 type=999", "can not be created"},
        {"skill_component id=1 skill_action=1;2\n skill_action id=2 type=16 int_param1=1", "Skill 1 contains itself"},
        {"skill_component id=1 skill_action=1;2\n skill_action id=2 type=25 int_param1=3\n"
         "skill_action id=3 type=25 int_param1=2",
         "Skill action 2 contains itself"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.rows);
        const int before = TimesLogged(c.error);
        Rows("skill_info id=1 skill_target=2 skill_components=1\n skill_info id=2 type=1 passive_enhance=1");
        Rows("skill_action id=1 type=78 int_param1=10");
        Rows(c.rows);
        Begin({{.skills = {1, 2}}}, {{}});
        EXPECT_EQ(TimesLogged(c.error), before + 1);
        Use(Own(0), 1);
        EXPECT_EQ(Foe(0).GetCurrentHp(), 990);
    }
}

TEST_F(RandomBattles, ASkillThatRemovesItsOwnBuffRunsToItsEndOnce) {
    Rows(
        "buff_info id=1 tag=1 skill_id=1\n skill_info id=1 type=1 passive_trigger_time=1 skill_target=1 "
        "skill_components=1;2\n skill_component id=1 skill_action=1\n skill_component id=2 skill_action=2\n"
        "skill_action id=1 type=3 int_param1=1\n skill_action id=2 type=78 int_param1=100 action_time=1\n"
        "skill_action id=3 type=78 int_param1=10");
    Begin({{}}, {{}});
    Give(Foe(0), 1);
    for (const float hp : {890, 880}) {
        Act({3}, Own(0), {&Foe(0)});
        EXPECT_FALSE(Foe(0).BuffManager().HasBuffWithId(1));
        NextTurn(Own(0));
        Foe(0).BuffManager().ReleaseBuffInGC();
        Pass(2);
        EXPECT_EQ(Foe(0).GetCurrentHp(), hp);
    }
}
