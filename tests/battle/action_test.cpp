/*
 * Runs battle actions frame by frame and turns their effects into short texts and numbers that
 * tests can compare. BeginWith writes the table rows, starts a battle and builds the SkillUse;
 * Start fixes the random seed and launches the action; Run steps until it has ended. Listeners on
 * the hub collect hints and failed buffs meanwhile. The tests cover actions without a host, timing
 * at high speed and an unknown type.
 */
#include "battle/action_test.h"

#include <fmt/ranges.h>

#include "base/log_watch.h"
#include "battle/skills/actions/action_run.h"

namespace {

int NumberOfShip(const ShipObject* ship) {
    const Ships all = FixedSide(2);
    return static_cast<int>(std::ranges::find(all, ship) - all.begin());
}

void SeedForMiddlingRolls() {
    for (int seed = 1;; ++seed) {
        Random::Instance().Seed(seed);
        int rolls = 0;
        while (rolls < 6 && std::abs(Roll() - 0.5f) < 0.4f) ++rolls;
        // The trial has used up the six rolls, so the seed is set again to replay them for the
        // action.
        if (rolls == 6) return Random::Instance().Seed(seed);
    }
}

}  // namespace

void ActionTest::BeginWith(const std::string& action, const std::vector<TestShip>& own,
                           const std::vector<TestShip>& foes) {
    Rows("skill_action id=1 " + action);
    Rows("skill_component id=900 skill_action=1\n skill_info id=900 skill_components=900 damage_base=1001 CD_turns=4");
    Begin(own, foes);
    use =
        std::make_shared<SkillUse>(*BattleSkillData::CreateBattleSkill(900, &Own(0).SkillManager()), SkillUseRequest());
    // Gives the tested action a result of its own at the back, apart from the first step's, which
    // LastResult returns.
    use->components.emplace_back();
    mActions = {};
    mHints = failures = {};
    Hub().OnShipSkillEffectHintListener.Append(
        this, [this](ShipObject* ship, const std::string& key, BattleInfoTextColorType color) {
            const char mood = color == kGoodHint ? '+' : color == kBadHint ? '-' : '=';
            // std::size counts the closing null too, 14 in all, which also removes the underscore:
            // LOC_BATTLELOG_BUFF_STEAL becomes BUFF_STEAL. A key of fewer than 14 characters would
            // make substr throw.
            mHints.push_back(fmt::format("{}{}{}", NumberOfShip(ship), mood, key.substr(std::size("LOC_BATTLELOG"))));
        });
    Hub().OnShipAddBuffFailedListener.Append(this, [this](ShipObject* ship, bool isDebuff, bool isBlocked) {
        failures.push_back(fmt::format("{} {} {}", NumberOfShip(ship), isDebuff ? "debuff" : "buff",
                                       isBlocked ? "blocked" : "resisted"));
    });
}

void ActionTest::HitWeakly(ShipObject& blueShip) {
    SystemConfig::AffinityDisadvantageWeakHitRate = 1;
    // On failure ASSERT_EQ leaves just this helper, so the calling test goes on.
    ASSERT_EQ(use->TryTriggerSkillState(&blueShip), BattleSkillStateOnTarget::Weak);
    use->UpdateHostSkillState();
}

void ActionTest::Start(Ships targets) {
    SeedForMiddlingRolls();
    use->SkillTargets = std::move(targets);
    use->skill.ComponentList().front()->StartComponent(use, mActions);
}

const SkillActionResult& ActionTest::Run(Ships targets) {
    Start(std::move(targets));
    // The limit turns an action that never ends into a failed test instead of a hang.
    for (int frame = 0; frame < 1000 && IsRunning(); ++frame) Step();
    EXPECT_FALSE(IsRunning()) << "the action has not finished";
    return use->components.back().ComponentActionResults;
}

ActionTest::Texts ActionTest::BuffsOfAll() {
    Texts all;
    for (const ShipObject* ship : FixedSide(2)) {
        Texts buffs;
        for (const BattleBuff* buff : ship->BuffManager().GetAllBuffList())
            buffs.push_back(fmt::format("{}:{}", buff->Id(), buff->LeftDuration()));
        all.push_back(fmt::format("{}", fmt::join(buffs, " ")));
    }
    return all;
}

ActionTest::Numbers ActionTest::BarsOfAll() {
    Numbers bars;
    for (const ShipObject* ship : FixedSide(2)) bars.push_back(std::round(ship->ActionValue() * 100) / 100);
    return bars;
}

std::string ActionTest::Hints() const { return fmt::format("{}", fmt::join(mHints, " ")); }

// Runs without a host, like modules of the maze. The second row of each type uses the host wherever a column allows it.
TEST_F(ActionTest, ActionsOfAllTypesFinishWithoutAHostShip) {
    Rows("buff_info id=1 tag=1\n skill_info id=1\n weather_info id=1 prefab=Rain");
    std::vector<int> ids;
    // Ids are 100 + 2 * type + flag, so type 24 gets 148 and 149, clear of id 1 from BeginWith.
    for (int type = 0; type < 86; ++type)
        for (const int flag : {0, 1})
            Rows(
                fmt::format("skill_action id={0} type={1} int_param1=1 int_param2={2} int_param4={2} int_param5={2} "
                            "float_param1=0.5 string_param=1",
                            ids.emplace_back(100 + 2 * type + flag), type, flag));
    BeginWith("type=24", {{}}, {{}, {}});
    for (const int id : ids) {
        skill_component_raw::GetData(900)->skill_action = {id};
        // An earlier action may have sunk the foes.
        for (ShipObject* foe : Foes()) foe->ShipRevive(1000, 0);
        Give(Foe(0), 1);
        EXPECT_TRUE(Use(*BattleSkillData::CreateBattleSkill(900, nullptr),
                        {.targets = Foes(), .actionResultForTrigger = std::make_shared<SkillActionResult>()}))
            << id;
    }
}

TEST_F(ActionTest, ActionTimesAreShorterAtTheHighestSpeed) {
    // At this speed 1.45 s shrink to 1 s. A pre-action time of 0.0005 s still costs one step, the
    // same post-action time none.
    const struct {
        const char* times;
        float effect, end;  // seconds
    } cases[] = {
        {"", 0, 0},
        {"post_action_time=0.0005", 0, 0},
        {"pre_action_time=0.0005", 0.1f, 0.1f},
        {"pre_action_time=1.45", 1, 1},
        {"action_time=1.45", 1, 1},
        {"post_action_time=1.45", 0, 1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.times);
        BeginWith(fmt::format("type=78 int_param1=10 {}", c.times), {{}}, {{}});
        Battle().Timer().ExtraBattleSpeedRatio = 1.5f;
        Start(Foes());
        // A step lasts 0.1 s and frame 0 is the state right after Start. With an effect at 1 s,
        // frames 0 to 9 show 1000 hit points and frame 10 shows 990.
        for (int frame = 0; frame <= 10; ++frame, Step()) {
            EXPECT_EQ(Foe(0).GetCurrentHp(), frame < c.effect * 10 ? 1000 : 990) << frame;
            EXPECT_EQ(IsRunning(), frame < c.end * 10) << frame;
        }
    }
}

TEST_F(ActionTest, AnUnknownTypeIsLoggedAndLeftOut) {
    ExpectError("Skill action not implemented!!! ");
    ExpectError("Skill action can not be created!!! ");
    Rows("skill_action id=1 type=86\n skill_action id=2 type=78 int_param1=10");
    Begin({{}}, {{}});
    Act({1, 2}, Own(0), Foes());
    EXPECT_EQ(Foe(0).GetCurrentHp(), 990);
}
