#include "base/log_watch.h"
#include "battle/battle_test.h"
#include "battle/rules/battle_maze_module_manager.h"

class BattleControllersTest : public BattleTest {
protected:
    // Returns the types of the next acting ships. Own ships are 1, 2, …, enemies 101, 102, …
    static std::vector<int> NextActors(int count) {
        std::vector<int> ids;
        for (; count > 0; --count) {
            ShipObject& ship = Need(GamePlay().ChooseNextActShip(), "acting ship");
            ship.SetActionValue(0);
            ids.push_back(ship.Row().id);
        }
        return ids;
    }

    static void PassRealSeconds(int seconds) {
        for (; seconds > 0; --seconds) {
            Step(1);
            Battle().Update();
        }
    }

    static ShipObject* Summon(int group) {
        const auto summoned = std::make_shared<ShipObject*>();
        Battle().CurrentEnemyGroup()->SummonWarship(group,
                                                    Unguarded([summoned](ShipObject* ship) { *summoned = ship; }));
        Step();
        return *summoned;
    }
};

TEST_F(BattleControllersTest, TheShipWithTheFullestActionBarActs) {
    const struct {
        const char* what;
        std::vector<TestShip> own, foes;
        std::vector<int> actors;
    } cases[] = {
        {"speed", {{.speed = 300}}, {{.speed = 250}}, {1, 101, 1, 101}},
        {"a tie goes to the side that has acted, then to the lower slot", {{}, {}}, {{}, {}}, {1, 2, 101, 102, 1}},
        {"an extra rate lets it act sooner",
         {{.speed = 100}},
         {{.speed = 80, .attributes = {{Attr::BATTLE_EXTRA_ACTION_FILL_RATE, 0.5f}}}},
         {101, 1}},
        {"who does not fill is passed over", {{.speed = 0}, {.speed = -50}}, {{.speed = 10}}, {101, 101, 101}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Begin(c.own, c.foes);
        EXPECT_EQ(NextActors(static_cast<int>(c.actors.size())), c.actors);
    }
}

TEST_F(BattleControllersTest, QueuedTurnsComeBeforeTheActionBar) {
    Begin({{.speed = 500}, {}}, {{}, {}});
    GamePlay().AddToHighPriorityQueue(&Foe(1), 1, 6);
    GamePlay().AddToHighPriorityQueue(&Foe(0), 2, 7);
    GamePlay().AddToFirstAttackQueue(&Own(1));
    Foe(1).InstantKill();
    Foe(0).isCounterAttack = true;
    EXPECT_EQ(NextActors(1), std::vector{2});
    EXPECT_FALSE(Foe(0).isCounterAttack) << "it may counter again in each turn";
    EXPECT_FALSE(GamePlay().IsInExtraTurn);
    EXPECT_EQ(NextActors(2), (std::vector{101, 101}));
    EXPECT_EQ(GamePlay().ExtraTurnSourceId, 7);
    EXPECT_EQ(Own(0).ActionValue(), 0);
    EXPECT_EQ(NextActors(1), std::vector{1});
    EXPECT_EQ(GamePlay().ExtraTurnSourceId, -1);
    EXPECT_EQ(Foe(0).ActionValue(), 200);

    GamePlay().AddToHighPriorityQueue(&Foe(0), 1, 7);
    Hub().OnBattleRoundEnd();
    EXPECT_EQ(Foe(0).ActionValue(), 0);
    EXPECT_EQ(NextActors(1), std::vector{1});
}

TEST_F(BattleControllersTest, InAutoBattleATapFocusesALivingEnemy) {
    Begin({{}}, {{}, {}});
    const auto focusAfterTap = [](ShipObject& ship) {
        Hub().OnShipClicked(&ship);
        return GamePlay().CurrentFocusTarget();
    };
    EXPECT_EQ(focusAfterTap(Foe(0)), nullptr);
    GamePlay().ToggleAutoPlay();
    EXPECT_EQ(focusAfterTap(Foe(0)), &Foe(0));
    EXPECT_EQ(focusAfterTap(Own(0)), &Foe(0));
    EXPECT_EQ(focusAfterTap(Foe(0)), nullptr);
    EXPECT_EQ(focusAfterTap(Foe(1)), &Foe(1));
    Foe(1).InstantKill();
    EXPECT_EQ(focusAfterTap(Foe(1)), nullptr);
    focusAfterTap(Foe(0));
    GamePlay().ToggleAutoPlay();
    EXPECT_EQ(GamePlay().CurrentFocusTarget(), nullptr);
}

TEST_F(BattleControllersTest, TheRealTimeStandsStillInCutScenesAndInThePause) {
    Begin({{}}, {{}});
    BattleTimer& timer = Battle().Timer();
    const auto times = [&] {
        return std::pair(std::lrint(timer.TimeSinceBattleStart()), timer.RealTimeSinceBattleStart());
    };
    timer.Init();
    timer.OnBattleStart();
    PassRealSeconds(2);
    Clock::Instance().real.Advance(3600);  // the computer sleeps
    timer.Update(0);
    timer.PauseBattleTimeByCutscene();
    PassRealSeconds(4);
    EXPECT_EQ(times().first, 9);
    EXPECT_FLOAT_EQ(times().second, 2);

    timer.ToggleSpeedUp();
    timer.PauseGame();
    timer.ResumeBattleTimeByCutscene();
    PassRealSeconds(10);
    EXPECT_EQ(times().first, 9);
    EXPECT_FLOAT_EQ(times().second, 2);

    timer.ResumeGame();
    timer.BattleTimeLimit = 11.5f;
    EXPECT_FALSE(timer.IsOutOfTime());
    PassRealSeconds(10);
    EXPECT_EQ(times().first, 9 + 27);
    EXPECT_EQ(timer.ExtraBattleSpeedRatio, 1.5f);
    EXPECT_TRUE(timer.IsOutOfTime());
    EXPECT_EQ(timer.LeftBattleTime(), 0);

    timer.PauseGame();
    BattleManager::Release();
    EXPECT_EQ(Clock::Instance().timeScale, 1);
}

TEST_F(BattleControllersTest, TheWeatherChangesAndComesBackForAReplay) {
    Rows(
        "attribute id=1001 attr_name=attack\n"
        "weather_info id=1 weather_type=1 prefab=Rain enhance_id=0;7;8\n weather_info id=2 weather_type=3 prefab=Snow\n"
        "time_info id=2 enhance_id=7\n time_weather_enhance id=7 change_attr_id=12\n"
        "time_weather_enhance id=8 change_attr_id=13\n change_attributes id=12 attributes_id=1001 type=1 value=0.25\n"
        "change_attributes id=13 attributes_id=1001 type=0 value=40");
    Begin({{}}, {{}});
    BattleWeatherController& weather = Battle().WeatherController();
    std::vector<int> shown;
    Hub().OnWeatherChangedListener.Append(this, [&] { shown.push_back(weather.CurrentWeatherType()); });
    weather.SetCurrentDayTimeType(BattleSceneDusk);
    weather.SetCurrentDayTimeType(BattleSceneNight);
    weather.LoadDefaultWeather(1);
    EXPECT_EQ(weather.CurrentDayTimeType(), BattleSceneDusk);
    EXPECT_EQ(weather.GetAttributePercentAffect(Attr::ATTACK), 0.5f);
    EXPECT_EQ(weather.GetAttributeValueAffect(Attr::ATTACK), 40);
    EXPECT_EQ(weather.GetAttributeValueAffect(Attr::HP), 0);

    ExpectError("Weather config not found: 9");
    for (const int id : {1, 2, 9, 2}) weather.ChangeCurrentWeather(id);
    EXPECT_EQ(weather.GetAttributePercentAffect(Attr::ATTACK), 0.25f);
    weather.ResetOnReplay();
    EXPECT_EQ(shown, (std::vector<int>{BattleWeatherRaining, BattleWeatherSnowing, BattleWeatherRaining}));
}

TEST_F(BattleControllersTest, MazeModulesGiveSkillsByTheirLimitsAndLevels) {
    using Given = std::vector<std::pair<int, int>>;  // skills with their levels
    const struct {
        const char* what;
        const char* rows;
        std::vector<MazeProgress::Module> owned;
        Given given;
    } cases[] = {
        {"a level for each win since", "id=1 effect_floor=4 skill_bonus=1 levelup_condition=1", {{1, 5}}, {{1, 5}}},
        {"each copy has its own wins",
         "id=1 effect_floor=4 skill_bonus=1 levelup_condition=1",
         {{1, 5}, {1, 8}},
         {{1, 5}, {1, 2}}},
        {"a level for each rare one",
         "id=1 effect_floor=4 skill_bonus=1 levelup_condition=2 rarity=1\n maze_module_info id=2 rarity=2 group_type=4",
         {{1}, {2}, {2}},
         {{1, 2}}},
        {"a group gives a skill for each copy",
         "id=1 effect_floor=4 skill_bonus=1;2;3 group_type=4\n maze_module_info id=2 group_type=4",
         {{1}, {2}},
         {{1, 2}, {2, 2}}},
        {"another floor", "id=1 effect_floor=3;5 skill_bonus=1", {{1}}, {}},
        {"another nation", "id=1 effect_floor=4 nation_limit=1 skill_bonus=1", {{1}}, {}},
        {"its ship, whatever else", "id=1 ship_limit=301 nation_limit=1 skill_bonus=1", {{1}}, {{1, 1}}},
        {"another ship", "id=1 ship_limit=302 effect_floor=4 skill_bonus=1", {{1}}, {}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        for (const int id : {1, 2, 3})
            Rows(fmt::format("skill_info id={} type=1 passive_trigger_time=19 skill_uprade=0;0;0;0;0", id));
        Rows(std::string("maze_module_info ") + c.rows);
        Begin({{.id = 301, .nation = 2}}, {{.id = 301, .nation = 2}});
        BattleMazeModuleManager modules({.modules = c.owned, .floor = 4, .totalWinBattleTimes = 9});
        modules.ApplyMazeModulesToShip(Own(0));
        modules.ApplyMazeModulesToShip(Foe(0));
        Given given;
        for (const auto* skill : Own(0).SkillManager().BattleSkills())
            given.emplace_back(skill->Id(), skill->SkillData().Level());
        EXPECT_EQ(given, c.given);
        EXPECT_TRUE(Foe(0).SkillManager().BattleSkills().empty());
    }
}

TEST_F(BattleControllersTest, SunkSummonedShipsAreReusedButNeverDuplicated) {
    Rows("attribute id=1000 attr_name=hp\n ship_info id=2 hp=500 speed=50 rank=1");
    for (const int group : {1, 2})
        Rows(
            fmt::format("battle_npc id={0} battle_level_id=1 battle_mode=7 round_index=1 ship=2 ship_lv=1 ship_rank=1 "
                        "summmon_group={0}",
                        group));
    Begin({{}}, {{}, {}, {}, {}});
    const ShipGroup& foes = *Battle().CurrentEnemyGroup();
    Foe(3).InstantKill();  // its wreck keeps the slot
    EXPECT_EQ(Summon(3), nullptr);
    ShipObject *first = Summon(1), *second = Summon(2);
    ASSERT_TRUE(first && second);
    EXPECT_EQ(Summon(1), nullptr);

    first->InstantKill();
    second->InstantKill();
    EXPECT_EQ(Summon(2), second);  // in the first free slot
    EXPECT_EQ(second->SlotIndexOnBattleField, 4);
    EXPECT_EQ(second->GetCurrentHp(), 500);
    ShipObject* third = Summon(2);  // the wreck of the first leaves the field
    EXPECT_EQ((Ships{foes.GetShipAt(4), foes.GetShipAt(5)}), (Ships{second, third}));

    third->InstantKill();
    EXPECT_EQ(Summon(1), first);
    second->InstantKill();
    EXPECT_NE(Summon(1), first);
    EXPECT_EQ(foes.AliveCount(), 5);
    EXPECT_EQ(std::ranges::count(foes.ShipObjectsOnBattleField(), first), 1);
    EXPECT_EQ(std::ranges::count(GamePlay().AllShipsOnBattleField(), first), 1);
}
