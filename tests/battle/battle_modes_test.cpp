#include "battle/battle_flow_test.h"

namespace {

using OperaMoment = BattleOperaActionTriggerType;

// Records the calls from the rules.
struct NotingStage : BattleStage {
    BattleOperaActionConfig* FindBattleOperaActionConfig(OperaMoment moment) override {
        action.TriggerTiming = moment;
        return std::ranges::count(moments, moment) ? &action : nullptr;
    }
    void ExecuteOperaAction(BattleOperaActionConfig& step, Done done) override {
        Note(EnumName(step.TriggerTiming));
        if (holdsOpera) endOpera = done;
        else done();
    }
    void InitializeTutorialConfig(const std::string&, Done done) override { isGuided = true, done(); }
    void InitializeBattleOperaConfig(const std::string& path, Done done) override { operaPath = path, done(); }
    std::string RunningTutorialConfigPath() const override { return guidePath; }
    bool IsCampaignLevelWithoutStar(int) const override { return isWithoutStar; }
    bool IsInTutorial() const override { return isGuided; }

    bool IsLastRoundMove() const override { return false; }
    void PlaySpecialBattleBgm(const std::string& name) override { Note(name); }
    void PlayEnemyAppearance(const std::string& name, Done done) override { Note("appear:" + name), done(); }
    void PlayEnemyCutScene(const std::string& name, Done done) override { Note("cut:" + name), done(); }
    void ChangeToBossScene(const std::string& scene, Done done) override { Note("scene:" + scene), done(); }
    void ShowBattleEndCamera(const ShipGroup& winner) override { camera = winner.IsPlayerSide() ? "own" : "foe"; }
    void ShowBattleEndPvpCamera(const ShipGroup&) override { camera = "raid"; }

    void Note(const std::string& what) { notes += what + " "; }

    std::vector<OperaMoment> moments;
    BattleOperaActionConfig action;
    bool holdsOpera = false, isGuided = false, isWithoutStar = false;
    Done endOpera;
    std::string guidePath, operaPath, notes, camera;
};

}  // namespace

class BattleModesTest : public BattleFlowTest {
protected:
    // Each wave is one ship with these hit points.
    void PrepareMode(int mode, int waves = 1, int hp = 250) {
        std::string rows;
        for (int wave = 1; wave <= waves; ++wave) rows += Npc(wave, wave, fmt::format("npc_fixed_hp={}", hp).c_str());
        Prepare(rows);
        stage = noting = std::make_shared<NotingStage>();
        story.clear();
        info->ModeType = protocol::BattleModeType(mode);
        info->Opponent = {{Ship(2)}};
        if (mode == protocol::BattleModePvpRaid) info->Level = std::make_shared<PvpRaidBattleLevelRaw>();
        if (mode == protocol::BattleModeFleetBattle) info->Level = std::make_shared<FleetSiegeBattleLevelRaw>();
        if (mode == protocol::BattleModeMaze) Level().load_battle_npc = false;
        if (mode == protocol::BattleModeTutorial)
            for (int wave = 1; wave <= waves; ++wave)
                Level().given_rounds.push_back({"", {battle_npc_raw::GetData(wave)}});
        if (mode != protocol::BattleModeFleetBoss) return;
        const auto level = std::make_shared<FleetBossBattleLevelRaw>();
        level->BossNpc = battle_npc_raw::GetData(1);
        level->BossBeginHp = hp;
        level->BossTotalHp = 5000;
        level->battle_turn_limit = 1;  // the boss never sinks
        info->Level = level;
    }

    // Turns on auto-play after loading, because the tutorial turns it off during that.
    void StartByItself() {
        Start(false);
        Hub().OnBattleStartListener.Append(this, [] { GamePlay().ToggleAutoPlay(); });
    }

    PveBattleLevelRaw& Level() const { return static_cast<PveBattleLevelRaw&>(*info->Level); }
    static BattleStateEnum Now() { return Battle().StateController()->CurrentStateType(); }

    std::shared_ptr<NotingStage> noting;
};

TEST_F(BattleModesTest, EachBattleModePassesThroughItsStates) {
    using enum BattleStateEnum;
    const struct {
        int mode;
        BattleStateEnum begin, entry, end;
        const char* camera;
    } cases[] = {
        {protocol::BattleModePvpRaid, PvpRaidBattleBegin, PvpRaidBattleEntry, PvpRaidBattleEnd, "raid"},
        {protocol::BattleModeFleetBoss, FleetBossBattleBegin, PveBattleLevelBattleEntry, FleetBossBattleEnd, "foe"},
        {protocol::BattleModeTutorial, TutorialBattleBegin, PveBattleLevelBattleEntry, TutorialBattleEnd, ""},
        {protocol::BattleModeMaze, PveBattleLevelBattleBegin, PveBattleLevelBattleEntry, MazeEventBattleEnd, "own"},
        {protocol::BattleModeCampaign, PveBattleLevelBattleBegin, PveBattleLevelBattleEntry, PveLevelBattleEnd, "own"},
        {protocol::BattleModeFleetBattle, FleetSiegeBattleBegin, FleetSiegeBattleEntry, FleetSiegeBattleEnd, "own"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.mode);
        PrepareMode(c.mode);
        StartByItself();
        std::vector<BattleStateEnum> states{Now()};
        for (int frame = 0; frame < 200; ++frame) {
            Frames(1);
            if (Now() != states.back()) states.push_back(Now());
        }
        EXPECT_EQ(states, (std::vector{c.begin, c.entry, RoundBegin, RoundFirstAttack, RoundTurnBattle, c.end}));
        EXPECT_EQ(info->BattleResult->IsPlayerVictory, c.mode != protocol::BattleModeFleetBoss);
        EXPECT_EQ(FoeHp(), std::vector<float>{0});
        EXPECT_EQ(noting->camera, c.camera);
    }

    PrepareMode(11);
    Start();
    Frames(50);
    EXPECT_EQ(Now(), BattlePrepare);
}

TEST_F(BattleModesTest, AFleetBossStartsWithItsRemainingHitPoints) {
    PrepareMode(protocol::BattleModeFleetBoss, 1, 4000);
    info->Level->battle_turn_limit = 3;
    Start();
    std::vector<float> totals;
    Hub().OnFleetBossTotalDamageChangedListener.Append(this, [&](float total) { totals.push_back(total); });
    EXPECT_FALSE(Finish().IsPlayerVictory);
    EXPECT_EQ(story, "foe1 foe1 own0 ");
    EXPECT_EQ(totals, (std::vector<float>{250, 500}));
    EXPECT_EQ(Foe(0).GetCurrentHp(), 3500);
    EXPECT_EQ(Foe(0).GetRealMaxHp(), 5000);
    EXPECT_TRUE(Battle().PveLevel()->IsBossRound(1));
    EXPECT_EQ(noting->camera, "foe");
}

TEST_F(BattleModesTest, OperaTriggersComeInOrder) {
    using enum BattleOperaActionTriggerType;
    const std::pair<int, std::string> cases[] = {
        {protocol::BattleModeCampaign,
         "BeforeShipAppear RoundBegin TurnBegin BeforePlayerAction RoundEnd BeforeRoundBegin "
         "RoundBegin TurnBegin BeforePlayerAction RoundEnd BeforeBattleVictory "},
        {protocol::BattleModeTutorial,
         "BeforeShipAppear RoundBegin TurnBegin BeforePlayerAction TurnEnd RoundEnd BeforeRoundBegin "
         "RoundBegin TurnBegin BeforePlayerAction TurnEnd RoundEnd "},
        {protocol::BattleModeFleetBoss, "RoundBegin TurnBegin BeforePlayerAction RoundEnd BeforeBattleLost "},
    };
    for (const auto& [mode, expected] : cases) {
        PrepareMode(mode, 2);
        noting->moments = {TurnBegin,        TurnEnd,    RoundEnd,         BeforePlayerAction, BeforeEnemyAction,
                           BeforeShipAppear, RoundBegin, BeforeRoundBegin, BeforeBattleLost,   BeforeBattleVictory};
        StartByItself();
        Finish();
        EXPECT_EQ(noting->notes, expected);
    }
}

TEST_F(BattleModesTest, TheBattleWaitsForADialog) {
    using enum BattleOperaActionTriggerType;
    for (const auto moment :
         {BeforeShipAppear, RoundBegin, TurnBegin, BeforePlayerAction, RoundEnd, BeforeBattleVictory}) {
        SCOPED_TRACE(EnumName(moment));
        PrepareMode(protocol::BattleModeCampaign);
        noting->moments = {moment};
        noting->holdsOpera = true;
        Start();
        Frames(200);
        EXPECT_FALSE(info->BattleResult->IsBattleEnd);
        noting->endOpera();
        EXPECT_TRUE(Finish().IsPlayerVictory);
    }
}

TEST_F(BattleModesTest, ALevelsDialogIsOnlyPlayedBeforeItsFirstStar) {
    for (const bool isWithoutStar : {true, false}) {
        PrepareMode(protocol::BattleModeCampaign);
        Level().battle_dialog = "Strait";
        noting->isWithoutStar = isWithoutStar;
        Start();
        Finish();
        EXPECT_EQ(noting->operaPath.ends_with("/BattleDialogConfig/Strait.asset"), isWithoutStar);
    }
}

TEST_F(BattleModesTest, AGuidedChoiceIsMadeByHandAndAGuidedBattleIsAlwaysWon) {
    PrepareMode(protocol::BattleModeCampaign);
    noting->guidePath = "Guide.asset";
    noting->moments = {OperaMoment::PlayerSelectSkillAndTarget};
    Start();
    Battle().Timer().ToggleSpeedUp();
    Frames(100);
    EXPECT_EQ(story, "");
    EXPECT_EQ(Clock::Instance().timeScale, 1.5f);

    GamePlay().PlayerSurrender();
    EXPECT_TRUE(Finish().IsPlayerVictory);
    EXPECT_FALSE(info->BattleResult->IsPlayerSurrendered);
}

TEST_F(BattleModesTest, TheTutorialHasNoTurnLimitAndIsOnlyLeftAtAChoice) {
    PrepareMode(protocol::BattleModeTutorial, 1, 5000);
    info->Level->battle_turn_limit = 1;
    StartByItself();
    Hub().OnCurrentShipActionFinishedListener.Append(this, [] {
        if (Battle().CurrentTotalTurnCount() == 2) GamePlay().PlayerSurrender();
    });
    EXPECT_TRUE(Finish().IsPlayerSurrendered);
    EXPECT_EQ(info->BattleResult->BattleTurnCount, 3);
    EXPECT_EQ(story, "foe0 foe0 ");  // slot 0, because the tutorial uses list order
}

TEST_F(BattleModesTest, CooldownsDoNotFallIfTheEnemySankBeforeTheChoice) {
    PrepareMode(protocol::BattleModeCampaign, 1, 5000);
    Start();
    Hub().OnBattleTurnBeginListener.Append(this, [this] {
        if (Battle().CurrentTotalTurnCount() != 2) return;
        SkillOf(Own(0), 3).ChangeCd(2);
        Foe(0).InstantKill();
    });
    EXPECT_TRUE(Finish().IsPlayerVictory);
    EXPECT_EQ(SkillOf(Own(0), 3).CurrentCD, 2);
}

TEST_F(BattleModesTest, WavesBringTheirMusicAndCutScenesAndTheBossItsScene) {
    Prepare(Npc(0, 1, "cutscene=First") + Npc(1, 1, "cutscene=Second") + Npc(2, 2) +
            Npc(3, 3, "cutscene=Boss special_bgm=drums"));
    stage = noting = std::make_shared<NotingStage>();
    info->PlayerShips.push_back(Ship(1));
    info->Level->is_boss_level = true;
    info->Level->round3_battle_scene = "lair";
    Start();
    std::vector<bool> moves;
    Hub().OnBattleRoundBeginListener.Append(this, [&] { moves.push_back(Rounds().IsMovingForward); });
    Finish();
    EXPECT_EQ(noting->notes, "appear:Second drums cut:Boss scene:lair ");
    EXPECT_EQ(moves, (std::vector{true, true, false}));
    EXPECT_EQ(Level().total_enemy_count, 4);
}

TEST_F(BattleModesTest, ARevivedFleetGoesOnAgainstWhatIsLeft) {
    PrepareMode(protocol::BattleModeCampaign, 1, 2500);
    Start();
    EXPECT_FALSE(Finish().IsPlayerVictory);
    EXPECT_EQ(Foe(0).GetCurrentHp(), 500);

    Own(0).ShipRevive(1000, 0);
    info->BattleResult->IsBattleEnd = false;
    Battle().PveReviveAndContinue();
    EXPECT_EQ(Clock::Instance().timeScale, 1.5f);
    EXPECT_TRUE(Finish().IsPlayerVictory);
}

TEST_F(BattleModesTest, AReplayCanStartAsSoonAsTheBattleEnds) {
    PrepareMode(protocol::BattleModeCampaign, 2);
    Start();
    int ends = 0;
    Hub().OnBattleEndListener.Append(this, [&] {
        if (++ends > 1) return;
        const auto next = std::make_shared<BattleInfoBase>();
        next->Level = std::make_shared<PveBattleLevelRaw>(Level());
        next->PlayerShips = info->PlayerShips;
        Battle().PveBattleLevelReplayStart(info = next);
    });
    EXPECT_EQ(Finish().BattleTurnCount, 2);
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(story, "foe1 own0+ foe2 foe1 own0+ foe2 ");
}

TEST_F(BattleModesTest, MazeModulesFireOneAfterAnotherBeforeTheFirstTurn) {
    Prepare(
        "skill_info id=10 type=1 passive_trigger_time=18 skill_target=3 skill_components=1\n"
        "skill_info id=11 type=1 passive_trigger_time=18 skill_target=6 skill_components=1\n"
        "skill_info id=12 type=1 passive_trigger_time=27 skill_target=3 skill_components=1\n"
        "maze_module_info id=1 trigger_by_self=1 skill_bonus=10;0;12\n"
        "maze_module_info id=2 trigger_by_self=1 skill_bonus=11");
    info->ModeType = protocol::BattleModeMaze;
    Level().load_battle_npc = false;
    info->Opponent = {{Ship(2), Ship(2)}};
    info->Maze.modules = {{1}, {2}};
    Start(false);
    Frames(100);
    EXPECT_EQ(story, "foe0 foe1 own0 ");
    EXPECT_EQ(FoeHp(), (std::vector<float>{250, 250}));
}
