// Targets of skills, components and passives.
#include <set>

#include "base/log_watch.h"
#include "battle/battle_test.h"

// Own ships are a to d, enemies w to z. c and y are sunk, d and z cannot be revived, x is invisible.
class SkillTargetsTest : public BattleTest {
protected:
    // Ships c and y are sunk with no attacker, whereas d and z are hit for 1000 by b, after b has
    // been given buff 41. Keep this order, because the tables below tell the two kinds of sunk
    // ship apart: type 9, for example, expects c but not d.
    void BeginWith(const std::vector<int>& skills = {}) {
        Rows("buff_info id=1 tag=1\n buff_info id=2 tag=2\n buff_info id=6 tag=1;6\n buff_info id=41 tag=1;41");
        Rows("skill_action id=1 type=78 int_param1=10\n skill_component id=1 skill_action=1");
        Begin({{.skills = skills}, {}, {}, {}}, {{}, {}, {}, {}});
        Give(Foe(1), 6);
        Give(Own(1), 41);
        for (ShipObject* ship : {&Own(2), &Foe(2)}) ship->InstantKill();
        for (ShipObject* ship : {&Own(3), &Foe(3)}) Hit(*ship, 1000, &Own(1));
    }

    // Keeps the order and the duplicates of the list, so xw and wx are different results. The slot
    // is added to the first letter of the side: an enemy in slot 2 gives 'w' + 2, which is y.
    static std::string Letters(const Ships& ships) {
        std::string letters;
        for (const ShipObject* ship : ships)
            letters += static_cast<char>((ship->IsPlayerSide() ? 'a' : 'w') + ship->SlotIndexOnBattleField);
        return letters;
    }
};

TEST_F(SkillTargetsTest, EachSettingHasItsPossibleAndItsSelectedTargets) {
    const std::map<int, std::pair<std::string, std::string>> expected{
        // the player has selected z, and the turn's target is w; missing types have no targets
        {1, {"a", "a"}},   {2, {"w", "z"}},      {3, {"w", "wx"}}, {4, {"ab", "z"}},  {5, {"b", "z"}},
        {6, {"ab", "ab"}}, {7, {"b", "b"}},      {8, {"c", "z"}},  {9, {"c", "c"}},   {10, {"y", "z"}},
        {11, {"y", "y"}},  {12, {"abwx", "ab"}}, {13, {"b", "b"}}, {14, {"cy", "c"}}, {28, {"abcd", "abcd"}},
        {31, {"", "w"}},   {34, {"c", "c"}},
    };
    using namespace SkillTargetSelector;
    BeginWith();
    // Numbers that the map leaves out are searched too and must give two empty strings, so a type
    // that starts to find targets has to be added to the map.
    for (int type = 0; type <= 35; ++type) {
        const std::pair found(Letters(FindPossibleTargets(TargetType(type), Own(0), false)),
                              Letters(FindSelectedTargets(TargetType(type), 0, false, &Own(0), &Foe(3))));
        EXPECT_EQ(found, expected.contains(type) ? expected.at(type) : decltype(found)()) << type;
    }
    // The last argument makes the invisible x a possible target. Without it, x becomes possible
    // only when w is sunk and no visible enemy is left afloat.
    EXPECT_EQ(Letters(FindPossibleTargets(TargetType::AllEnemy, Own(0), true)), "wx");
    Foe(0).InstantKill();
    EXPECT_EQ(Letters(FindPossibleTargets(TargetType::AllEnemy, Own(0), false)), "x");
}

TEST_F(SkillTargetsTest, RandomPicksComeFromTheRightShips) {
    // Some types put the selected w first and draw only the rest: type 5 with a count of 2 gives
    // w, then b twice. Without repeats the count is an upper limit, so type 2 with a count of 5
    // ends at wx.
    const struct {
        int type, count;
        bool noRepeat;
        std::set<std::string> outcomes;  // with w selected
    } cases[] = {
        {2, 1, false, {"ww", "wx"}}, {2, 5, true, {"wx"}},
        {4, 1, false, {"wa", "wb"}}, {5, 2, false, {"wbb"}},
        {8, 1, false, {"wc", "wd"}}, {10, 5, true, {"wyz", "wzy"}},
        {16, 2, true, {"wx", "xw"}}, {17, 2, false, {"aa", "ab", "ba", "bb"}},
    };
    BeginWith();
    for (const auto& c : cases) {
        std::set<std::string> outcomes;
        // An outcome that is never drawn fails the test as a wrong one does. If four outcomes are
        // equally likely, 100 draws miss one of them with a chance of about 4 * 0.75^100, which is
        // negligible.
        for (int draw = 0; draw < 100; ++draw)
            outcomes.insert(Letters(
                SkillTargetSelector::FindSelectedTargets(TargetType(c.type), c.count, c.noRepeat, &Own(0), &Foe(0))));
        EXPECT_EQ(outcomes, c.outcomes) << c.type;
    }
}

TEST_F(SkillTargetsTest, ComponentsAndPassivesCanTargetShipsOfEarlierResults) {
    // Fills the results of the current use, or of the passive's trigger.
    const auto fill = [&](SkillActionResult& result) {
        // Only w's hit is critical, so type 21 expects xw, type 22 w and type 23 x. Doubles are
        // not treated alike: b receives buff 1 twice but type 24 names it once, while type 27
        // keeps both entries of x.
        result.AttackResults.UpdateResult({.Target = &Foe(1), .IsHit = true});
        result.AttackResults.UpdateResult({.Target = &Foe(0), .IsHit = true, .IsCritical = true});
        result.AddedBuffs = {Give(Own(1), 1), Give(Foe(0), 2), Give(Own(1), 1)};
        result.DispelledBuffsTargets = {&Foe(1), &Foe(1)};
        result.ReduceActionBarInEnemy = &Foe(0);
    };
    const auto triggerOfX = [&] {
        return std::make_shared<SkillActionResult>(BattleSkillData::CreateBattleSkill(3, &Foe(1).SkillManager()));
    };

    const std::map<int, std::string> ofComponents{{0, "a"},  {3, "wx"}, {18, "wy"}, {20, "y"}, {21, "xw"},
                                                  {22, "w"}, {23, "x"}, {24, "b"},  {25, "w"}, {27, "xx"},
                                                  {29, "y"}, {31, "x"}, {33, "a"},  {15, ""}};
    for (const auto& [type, letters] : ofComponents) {
        Rows(fmt::format("skill_component id=2 skill_target={}\n skill_info id=1 skill_components=2\n skill_info id=3",
                         type));
        BeginWith({1});
        BattleSkillData& skill = SkillOf(Own(0), 1);
        const auto use = std::make_shared<SkillUse>(skill, SkillUseRequest{.actionResultForTrigger = triggerOfX()});
        use->SkillTargets = {&Own(0)};
        // Stands for an earlier component of the same use. Its two lists differ so that the types
        // reading them can be told apart: type 18 expects wy and type 20 expects y.
        use->components.emplace_back().targetList = {&Foe(0), &Foe(2)};
        use->components.back().TargetListForActions = {&Foe(2)};
        fill(*use->result);
        Batch actions;
        skill.ComponentList()[0]->StartComponent(use, actions);
        EXPECT_EQ(Letters(use->components.back().TargetListForActions), letters) << "component " << type;
    }

    const std::map<int, std::string> ofPassives{{1, "a"},   {15, "x"}, {19, "xw"}, {24, "b"}, {25, "w"}, {26, "b"},
                                                {27, "xx"}, {29, "d"}, {30, ""},   {31, "x"}, {32, "w"}, {35, "y"}};
    for (const auto& [type, letters] : ofPassives) {
        Rows(fmt::format("skill_info id=1 type=1 passive_trigger_time=7 skill_target={} skill_components=1", type));
        Rows("skill_info id=3");
        BeginWith({1});
        Own(2).ShipRevive(1, 0);
        const SharedResult trigger = triggerOfX();
        fill(*trigger);
        // The related buff is on b and the source ship is y, which is what types 26 and 35 expect.
        // Neither comes from the filled result.
        Own(0).Trigger(Timing(7), {.actionResult = trigger, .relatedBuff = Give(Own(1), 1), .sourceShip = &Foe(2)});
        EXPECT_EQ(Letters(SkillOf(Own(0), 1).SkillTargets()), letters) << "passive " << type;
    }
}

TEST_F(SkillTargetsTest, AFirstComponentCannotInheritAndUsesTheSkillsTargets) {
    ExpectError("Skill : 1 component : 2  has no last component");
    // Type 18 takes over the targets of the component before it, and here there is none. The
    // skill's own type 3 decides instead, and as in the first table it selects the invisible x
    // along with w.
    Rows("skill_component id=2 skill_target=18 skill_action=1\n skill_info id=1 skill_target=3 skill_components=2");
    BeginWith({1});
    EXPECT_EQ(Letters(Use(Own(0), 1)->HitShips()), "wx");
}
