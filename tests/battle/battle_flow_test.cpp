#include "battle/battle_flow_test.h"

#include "engine/scene/prefab.h"

TEST_F(BattleFlowTest, WavesFollowEachOtherAndTheFleetRecoversBetweenThem) {
    Prepare(Npc(0, 1) + Npc(1, 2));
    SystemConfig::RecoverPercentageOnBattleRoundEnd = 0.1f;
    Start();
    // The own ship is twice as fast. It wins the tie at its second full bar, because its side acted last.
    const BattleResultBase& result = Finish();
    EXPECT_EQ(story, "foe0 foe0 own0+ foe1 foe1 ");
    EXPECT_TRUE(result.IsPlayerVictory);
    EXPECT_EQ(result.BattleTurnCount, 4);
    EXPECT_EQ(Battle().CurrentTurnCount(), 2);
    EXPECT_EQ(Clock::Instance().timeScale, 1);
}

TEST_F(BattleFlowTest, SinkingTheBossWinsTheBattle) {
    Prepare(Npc(0, 1, "enemy_type=2") + Npc(1, 1));
    Start();
    EXPECT_TRUE(Finish().IsPlayerVictory);
    EXPECT_EQ(FoeHp(), (std::vector<float>{0, 500}));
}

TEST_F(BattleFlowTest, WaysToLose) {
    const struct {
        const char* what;
        int turnLimit;
        float timeLimit;
        bool isAuto, surrenders;
        int turns, survivors;
    } cases[] = {
        {"sunk by the fourth shot, after eight of its own", 0, 0, true, false, 12, 0},
        {"the turn limit", 3, 0, true, false, 3, 1},
        {"time runs out while the player thinks", 0, 30, false, false, 1, 1},
        {"surrender", 0, 0, false, true, 1, 1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Prepare(Npc(0, 1, "npc_fixed_hp=100000"));
        info->Level->battle_turn_limit = c.turnLimit;
        Start(c.isAuto);
        Battle().Timer().BattleTimeLimit = c.timeLimit;
        Frames(40);
        if (c.surrenders) GamePlay().PlayerSurrender();
        const BattleResultBase& result = Finish();
        EXPECT_FALSE(result.IsPlayerVictory);
        EXPECT_EQ(result.IsPlayerSurrendered, c.surrenders);
        EXPECT_EQ(result.BattleTurnCount, c.turns);
        EXPECT_EQ(result.PlayerSurvivalShipCount, c.survivors);
    }
}

TEST_F(BattleFlowTest, ThePlayerChoosesByTapsUnlessAnEnemyTaunts) {
    Prepare(Npc(0, 1) + Npc(1, 1) + "buff_info id=1 tag=1;6;59");  // also makes it invisible
    Start(false);
    Hub().OnCurrentSelectedShipWillActionListener.Add(this, [] {  // simulates the window's default selection
        BattleSkillManager& skills = GamePlay().CurrentActingShip()->SkillManager();
        skills.SetCurrentSkill(skills.DefaultSkill());
    });
    Frames(40);
    Hub().OnShipClicked(&Own(0));
    Frames(40);
    EXPECT_EQ(story, "");

    Give(Foe(0), 1, 9);
    Hub().OnShipClicked(&Foe(1));
    Frames(25);
    EXPECT_TRUE(story.starts_with("foe1 foe0 ")) << story;
}

TEST_F(BattleFlowTest, AStrategyUsesItsSkillWhenItIsReadyAndSeeksTheWeakest) {
    File("Assets/InnerResources/Prefab/Battle/Strategy/CommonStrategy.asset",
         R"(BattleStrategyConfigListAsset { BattleStrategyList = [ { StrategyAsset = "Rules.asset" } ] })");
    File("Rules.asset", R"(BattleStrategyConfigAsset { RuleList = [
        { PickSkill = { AnySkillTags = [7] } },
        { PickSkill = { SkillId = 1 }, PickTarget = { PriorityList = [LessHp] } } ] })");
    Prepare(Npc(0, 1, "npc_fixed_hp=900") + Npc(1, 1));
    Start();
    Finish();
    EXPECT_TRUE(story.starts_with("foe0 foe1 foe1 ")) << story;
}

TEST_F(BattleFlowTest, TheSameSeedGivesTheSameBattleInAReplayToo) {
    Prepare(Npc(0, 1, "npc_fixed_hp=6000") + Npc(1, 2, "npc_fixed_hp=6000"), 4);
    Start();
    const auto play = [&](uint32_t seed) {
        const auto next = std::make_shared<BattleInfoBase>();
        next->Level = info->Level;
        next->PlayerShips = info->PlayerShips;
        Battle().PveBattleLevelReplayStart(info = next);
        Random::Instance().Seed(seed);
        story.clear();
        EXPECT_TRUE(Finish().IsPlayerVictory);
        return story;
    };
    const std::string first = play(5);
    EXPECT_EQ(play(5), first);
    EXPECT_NE(play(6), first);
}

TEST_F(BattleFlowTest, ALogoutDuringARaidLeavesNoResult) {
    for (const bool logsOut : {false, true}) {
        Prepare("");
        info->ModeType = protocol::BattleModePvpRaid;
        info->Level = std::make_shared<PvpRaidBattleLevelRaw>();
        info->Opponent = {{nullptr, Ship(2)}};
        Start();
        if (logsOut) Battle().Logout();
        Frames(200);
        EXPECT_EQ(Battle().StateController()->CurrentStateType(), BattleStateEnum::PvpRaidBattleEnd);
        EXPECT_EQ(info->BattleResult->IsPlayerVictory, !logsOut);
        EXPECT_EQ(info->BattleResult->IsBattleEnd, !logsOut);
    }
    EXPECT_EQ(story, "foe1 foe1 ");
}

TEST_F(BattleFlowTest, AnErrorBetweenTheTurnsLetsThePlayerLeave) {
    struct Broken : BattleStage {
        explicit Broken(std::string where) : where(std::move(where)) {}
        void Fail(const std::string& place) const {
            if (place == where) throw std::runtime_error("broken " + place);
        }
        void LoadLevelScene(const BattleLevelRaw& level, Done done) override {
            Fail("begin");
            BattleStage::LoadLevelScene(level, done);
        }
        void BeginWaveMove() override { Fail("move"); }
        void ShowBattleEndCamera(const ShipGroup&) override { Fail("result"); }
        void LeaveBrokenBattle(const std::string& error) override { errors.push_back(error); }

        const std::string where;
        std::vector<std::string> errors;
    };
    ExpectError("broken");
    for (const std::string where : {"begin", "move", "result"}) {
        Prepare(Npc(0, 1) + Npc(1, 2));
        const auto broken = std::make_shared<Broken>(where);
        stage = broken;
        Start();
        Frames(400);
        EXPECT_EQ(broken->errors, std::vector{"broken " + where});
        BattleManager::Release();
    }
}

TEST_F(BattleFlowTest, ABattleCanBeLeftInAnyFrame) {
    Prepare(Npc(0, 1) + Npc(1, 2));
    for (int frames = 0; frames < 90; ++frames) {
        info->BattleResult->IsBattleEnd = false;
        Start();
        Frames(frames);
        BattleManager::Release();
        const std::string before = story;
        Pass(6);
        EXPECT_EQ(story, before);
    }
}
