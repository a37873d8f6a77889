// The states of a wave before and after its turns, and the move to the next wave.
#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "battle/records/battle_statistics.h"
#include "battle/rules/battle_maze_module_manager.h"
#include "battle/rules/battle_recorder.h"
#include "battle/rules/battle_state_controller.h"

namespace {

class RoundBegin : public BattleStateBase {
    static constexpr float DELAY_TIME = 1.5f;

    // Waits for both the scene and the delay, so the longer one counts: a scene of 4 seconds
    // delays the turns by 4 seconds, and without a scene it is 1.5.
    void OnEnter() override {
        Hub().OnBattleRoundBegin();
        Batch waits;
        PlayOpera(Moment::RoundBegin, waits.Join());
        Clock::Instance().game.After(DELAY_TIME, waits.Join());
        waits.Then(Guard(this, &RoundBegin::RoundBeginComplete));
    }

    void RoundBeginComplete() {
        BattleRecorder::RoundBegin();
        // Gives back the camera control that RoundEnd takes away.
        Stage().SetAcceptUserControlCamera(true);
        ChangeToOtherState(BattleStateEnum::RoundFirstAttack);
    }
};

class RoundFirstAttack : public BattleStateBase {
    void OnEnter() override { EndBattleOnError(Play()); }

    // Maze modules act before the ships' first attacks, and the turns start one frame after both
    // have finished.
    Task<> Play() {
        co_await TriggerMazeModules();
        co_await TryBeginFirstAttack();
        co_await NextFrame();
        ChangeToOtherState(BattleStateEnum::RoundTurnBattle);
    }

    Task<> TriggerMazeModules() {
        // A battle without maze modules has no manager, and the step is skipped.
        if (auto* modules = Battle().MazeModuleManager())
            co_await modules->TriggerModules(Timing::PassiveTriggerOnRoundBegin);
    }

    Task<> TryBeginFirstAttack() {
        Ships ships =
            Where(GamePlay().AllShipsOnBattleField(), [](auto* ship) { return ship->SkillManager().CanFirstAttack(); });
        // The fastest ship comes first, and equal speeds keep their order on the field. Speeds of
        // 90, 120 and 90 give the second ship, then the first, then the third.
        std::ranges::stable_sort(ships, std::greater(), [](auto* ship) { return ship->GetShipAttribute(Attr::SPEED); });
        for (ShipObject* ship : ships) {
            // A batch per ship makes the next ship wait until the passives of this one have ended.
            Batch passives;
            ship->Trigger(Timing::PassiveTriggerOnRoundBegin, {}, &passives);
            co_await passives.Ended();
        }
    }
};

class RoundEnd : public BattleStateBase {
public:
    RoundEnd() {
        SetEvent<BattleRoundEndEvent>(
            EnumName(BattleStateEvent::ON_ROUND_END),
            Guard(this, [this](const BattleRoundEndEvent& why) { EndBattleOnError(OnRoundEnd(why)); }));
    }

private:
    // The real-time clock is stopped here and stays stopped through the move to the next wave.
    // RoundMoveToNext or PveReviveAndContinueState has to resume it, or the time limit would no
    // longer run down.
    void OnEnter() override {
        Stage().SetAcceptUserControlCamera(false);
        Hub().OnBattleRoundEnd();
        if (const auto& statistics = Battle().Info().Statistics) statistics->CollectShipStatisticsForThisRound();
        Battle().Timer().PauseBattleTimeByCutscene();
    }

    Task<> OnRoundEnd(BattleRoundEndEvent why) {
        co_await Opera(Moment::RoundEnd);
        // A loss ends the battle in whichever wave it happens, a win only in the last one.
        // Otherwise the players' ships are healed before the next wave.
        if (why.IsLost() || Rounds().IsLastRound()) co_return ToBattleEnd(why);
        RecoverHp();
        ChangeToOtherState(BattleStateEnum::RoundMoveToNext);
    }

    void ToBattleEnd(const BattleRoundEndEvent& why) {
        Hub().OnBattleWillEnd();
        // The state has to change before the event is sent, because the handler for ON_BATTLE_END
        // belongs to the end state.
        ChangeToOtherState(EndStateOfMode());
        Battle().StateController()->TriggerEvent(BattleStateEvent::ON_BATTLE_END, why);
    }

    // Modes not listed here end like a normal PvE level.
    static BattleStateEnum EndStateOfMode() {
        switch (Battle().Info().ModeType) {
            case protocol::BattleModeMaze: return BattleStateEnum::MazeEventBattleEnd;
            case protocol::BattleModeFleetBoss: return BattleStateEnum::FleetBossBattleEnd;
            case protocol::BattleModeTutorial: return BattleStateEnum::TutorialBattleEnd;
            case protocol::BattleModeFleetBattle: return BattleStateEnum::FleetSiegeBattleEnd;
            case protocol::BattleModePvpRaid: return BattleStateEnum::PvpRaidBattleEnd;
            default: return BattleStateEnum::PveLevelBattleEnd;
        }
    }

    // Heals the surviving ships between waves. Dead ships are skipped, so this doesn't bring them
    // back.
    static void RecoverHp() {
        for (ShipObject* ship : CopyOf(Battle().PlayerShipGroup()->ShipObjectsOnBattleField())) {
            if (!ship->IsAlive()) continue;
            DamageInfo heal{.DamageType = DamageType::DtHeal, .Target = ship, .IsHit = true, .IsHeal = true};
            // The setting is used as a plain factor: 0.1 with 5000 maximum hit points heals 500.
            // As the heal isn't a direct attack, SetDamage leaves DirectDamage at 0.
            heal.SetDamage(SystemConfig::RecoverPercentageOnBattleRoundEnd * ship->GetRealMaxHp());
            ship->TakeHealOrDamage(heal, nullptr);
            Hub().OnShipHpChanged(nullptr, heal, false);
        }
    }
};

class RoundMoveToNext : public BattleStateBase {
    static constexpr float kMoveTime = 2, kTimeAfterCutScene = 0.4f;

    void OnEnter() override { EndBattleOnError(Move()); }

    // Measures by TimeSinceBattleStart because the real-time clock is stopped during the move.
    void OnUpdate(float) override {
        Stage().MoveBetweenWaves(Battle().Timer().TimeSinceBattleStart() - mBeginMoveTime);
    }

    Task<> Move() {
        // Set before the first wait, because OnUpdate subtracts it to get the time since the move
        // began.
        mBeginMoveTime = Battle().Timer().TimeSinceBattleStart();
        ShipGroup& players = *Battle().PlayerShipGroup();
        // The next round has to start first, so that the round index read below belongs to the new
        // wave.
        Rounds().StartNextRound();
        Stage().BeginWaveMove();
        players.SetCurrentSpeedType(ShipMovingSpeedType::SpeedingUp);
        Hub().OnRoundIndexChanged();
        Stage().LoadCurrentAttackCameraClipList();
        Batch move;
        // The two seconds run alongside the covering and loading below. If those take 1.5 seconds,
        // half a second is left to wait at the end; if they take longer, nothing is added.
        Clock::Instance().game.After(kMoveTime, move.Join());

        co_await Seconds(0.5f);
        // The battle is covered before the enemy group is replaced, so the player doesn't see the
        // change.
        co_await WaitFor([](auto done) { Stage().CoverBattle(done); });
        Battle().InitPveEnemyShipGroup(Battle().CurrentRoundIndex());
        // Fetched after the new group has been set up, since an earlier reference would mean the
        // beaten wave.
        ShipGroup& enemies = *Battle().CurrentEnemyGroup();
        co_await enemies.LoadForInit();
        enemies.TryDisableSkill();
        enemies.SetUpAuraAttribute(players);
        enemies.SetCurrentSpeedType(ShipMovingSpeedType::NormalMoveForward);
        Stage().PlaceNextWave();
        co_await move.Ended();
        OnMoveFinished();
    }

    // The cut-scene, if there is one, delays the catch-up by its own length and a further 0.4
    // seconds. The scene before the round is started without waiting for it.
    void OnMoveFinished() {
        const std::string cutScene = Battle().AnnounceEnemies();
        if (cutScene.empty()) PlayerCatchUp(0);
        else Stage().PlayEnemyCutScene(cutScene, Guard(this, [this] { PlayerCatchUp(kTimeAfterCutScene); }));
        PlayOpera(Moment::BeforeRoundBegin);
    }

    void PlayerCatchUp(float addTime) {
        BattleLevelRaw& level = *Battle().Info().Level;
        // The scene changes only for the last wave of a boss level that names a scene for it.
        // Otherwise the current scene stays and the catch-up starts at once.
        if (!Rounds().IsLastRound() || !Rounds().IsBossLevel || level.round3_battle_scene.empty()) {
            EndBattleOnError(OnAsyncSceneLoaded(addTime));
            return;
        }
        Rounds().IsMovingForward = Stage().IsLastRoundMove();
        // This overwrites the level's own field, so later readers of battle_scene get the boss
        // scene.
        level.battle_scene = level.round3_battle_scene;
        Stage().ChangeToBossScene(level.battle_scene,
                                  Guard(this, [this, addTime] { EndBattleOnError(OnAsyncSceneLoaded(addTime)); }));
    }

    Task<> OnAsyncSceneLoaded(float addTime) {
        Stage().CatchUp();
        Hub().OnBattleRoundInit();
        // The screen is uncovered half a second before the wave begins: at 1.5 of 2 seconds
        // without a cut-scene, at 1.9 of 2.4 after one.
        Clock::Instance().game.After(addTime + 1.5f, Guard(this, [] { Stage().UncoverScreen(); }));
        co_await Seconds(addTime + kMoveTime);
        Battle().PlayerShipGroup()->SetCurrentSpeedType(ShipMovingSpeedType::NormalMoveForward);
        Stage().EndEntry();
        Rounds().BeginBattle(0);
        // Ends the hold that RoundEnd placed on the real-time clock.
        Battle().Timer().ResumeBattleTimeByCutscene();
        ChangeToOtherState(BattleStateEnum::RoundBegin);
    }

    float mBeginMoveTime = 0;
};

// Restarts the lost wave; its enemies keep their damage.
class PveReviveAndContinueState : public BattleStateBase {
    void OnEnter() override {
        // The clock has been stopped since the lost wave's RoundEnd, and this path skips
        // RoundMoveToNext, which would otherwise resume it.
        Battle().Timer().ResumeBattleTimeByCutscene();
        ChangeToOtherState(BattleStateEnum::RoundBegin);
    }
};

}  // namespace

void BattleStateController::BuildRoundStates() {
    using Id = BattleStateEnum;
    SetBuildState<RoundBegin>(Id::RoundBegin);
    SetBuildState<RoundFirstAttack>(Id::RoundFirstAttack);
    SetBuildState<RoundEnd>(Id::RoundEnd);
    SetBuildState<RoundMoveToNext>(Id::RoundMoveToNext);
    SetBuildState<PveReviveAndContinueState>(Id::PveReviveAndContinue);
    // The tutorial has its own id for the move but uses the same class.
    if (Battle().Info().IsTutorialMode()) SetBuildState<RoundMoveToNext>(Id::TutorialRoundMoveToNext);
}
