#include "battle/rules/battle_state_controller.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "battle/records/battle_statistics.h"
#include "battle/rules/battle_maze_module_manager.h"

using Moment = BattleOperaActionTriggerType;

namespace {

ShipGroup& MakeEnemyGroup() {
    const BattleInfoBase& info = Battle().Info();
    const PveSingleRoundInfo* round = Battle().LevelController().GetRoundInfo(Battle().CurrentRoundIndex());
    const auto* pvp = dynamic_cast<const PvpBattleLevelRaw*>(info.Level.get());
    FleetData ships;
    if (info.Opponent)
        ships = ShipGroup::MakeShipData(info.Opponent->ships, info.Opponent->isOfPlayer, info.Opponent->cupNum);
    else if (round) ships = round->GetNpcShipDataList();
    return Battle().SetShipGroup(false, std::move(ships),
                                 pvp     ? pvp->enemy_formation
                                 : round ? round->FormationPrefabName
                                         : "");
}

void RecoverHp() {
    for (ShipObject* ship : CopyOf(Battle().PlayerShipGroup()->ShipObjectsOnBattleField())) {
        if (!ship->IsAlive()) continue;
        DamageInfo heal{.DamageType = DamageType::DtHeal, .Target = ship, .IsHit = true, .IsHeal = true};
        heal.SetDamage(SystemConfig::RecoverPercentageOnBattleRoundEnd * ship->GetRealMaxHp(), false);
        ship->TakeHealOrDamage(heal, nullptr);
        Hub().OnShipHpChanged(nullptr, heal, false);
    }
}

}  // namespace

void BattleStateController::PlayOpera(Moment trigger, Callback<void()> done) {
    if (Stage().HasOperaAction(trigger)) Stage().ExecuteOperaAction(trigger, std::move(done));
    else done();
}

Task<> BattleStateController::Start() {
    mState = BattleStateEnum::BattlePrepare;
    if (!Battle().Info().Level || Battle().Info().ModeType == protocol::BattleModeNone) co_return;
    const Task<> begin = BattleBegin();
    // TODO(TaskEventListener): OnBattleStart().
    co_await begin;
    co_await BattleEntry();
    for (;;) {
        co_await RoundBegin();
        co_await RoundFirstAttack();
        const RoundEndReason reason = co_await RoundTurnBattle();
        co_await RoundEnd();
        if (reason != RoundEndReason::AllEnemyShipsDead || Battle().LevelController().IsLastRound()) {
            BattleEnd(reason);
            co_return;
        }
        RecoverHp();
        co_await RoundMoveToNext();
    }
}

Task<> BattleStateController::BattleBegin() {
    mState = BattleStateEnum::BattleBegin;
    const BattleInfoBase& info = Battle().Info();
    const BattleLevelRaw& level = *info.Level;
    const auto* boss = dynamic_cast<const FleetBossBattleLevelRaw*>(&level);
    Battle().LevelController().InitLevelData(*info.Level);
    Batch scene;
    Stage().LoadLevel(level, scene.Join());
    if (boss) Hub().OnFleetBossTotalDamageChanged(0);
    Hub().OnBattleBegin();
    co_await scene.Ended();
    Battle().WeatherController().SetCurrentDayTimeType(level.day_time);
    Battle().WeatherController().LoadDefaultWeather(level.weather);

    ShipGroup& players = Battle().SetShipGroup(
        true, ShipGroup::MakeShipData(info.PlayerShips, !info.IsTutorialMode(), -1), level.battle_formation);
    ShipGroup& enemies = MakeEnemyGroup();
    const Task<> playersLoaded = players.LoadForInit(), enemiesLoaded = enemies.LoadForInit();
    if (info.IsTutorialMode()) Battle().ResetBattleConfig();
    co_await playersLoaded;
    co_await enemiesLoaded;
    if (boss) enemies.InitFleetBossHp(static_cast<float>(boss->BossBeginHp), static_cast<float>(boss->BossTotalHp));
    players.TryDisableSkill();
    enemies.TryDisableSkill();
    players.SetUpAuraAttribute(enemies);
    enemies.SetUpAuraAttribute(players);

    co_await WaitFor([](auto done) { Stage().CoverScreen(done); });
    if (info.IsPveMode() && !boss) co_await Opera(Moment::BeforeShipAppear);
}

Task<> BattleStateController::BattleEntry() {
    mState = BattleStateEnum::BattleEntry;
    Hub().OnEntryCutsceneStart();
    Hub().OnRoundIndexChanged();
    for (ShipGroup* group : {Battle().PlayerShipGroup(), Battle().CurrentEnemyGroup()})
        group->SetCurrentSpeedType(ShipMovingSpeedType::NormalMoveForward);
    co_await WaitFor([](auto done) { Stage().PlayEntry(done); });
    Hub().OnEntryCutsceneEnd();
    Hub().OnBattleRoundInit();
    if (!Battle().Info().IsPveMode()) co_await WaitFor([](auto done) { Stage().PlayEntryCameraMove(done); });
    Battle().Timer().OnBattleStart();
    Hub().OnBattleStart();
    Stage().BeginBattle();
}

Task<> BattleStateController::RoundBegin() {
    mState = BattleStateEnum::RoundBegin;
    Hub().OnBattleRoundBegin();
    Batch opera;
    PlayOpera(Moment::RoundBegin, opera.Join());
    co_await Seconds(1.5f);
    co_await opera.Ended();
    Stage().SetAcceptUserControlCamera(true);
}

Task<> BattleStateController::RoundFirstAttack() {
    mState = BattleStateEnum::RoundFirstAttack;
    if (auto* modules = Battle().MazeModuleManager())
        co_await modules->TriggerModules(Timing::PassiveTriggerOnRoundBegin);
    Ships ships =
        Where(GamePlay().AllShipsOnBattleField(), [](auto* ship) { return ship->SkillManager().CanFirstAttack(); });
    std::ranges::stable_sort(ships, std::greater(), [](auto* ship) { return ship->GetShipAttribute(Attr::SPEED); });
    for (ShipObject* ship : ships) {
        Batch passives;
        ship->Trigger(Timing::PassiveTriggerOnRoundBegin, {}, &passives);
        co_await passives.Ended();
    }
    co_await NextFrame();
}

Task<> BattleStateController::RoundEnd() {
    mState = BattleStateEnum::RoundEnd;
    Stage().SetAcceptUserControlCamera(false);
    Hub().OnBattleRoundEnd();
    if (const auto& statistics = Battle().Info().Statistics) statistics->CollectShipStatisticsForThisRound();
    Battle().Timer().PauseBattleTimeByCutscene();
    co_await Opera(Moment::RoundEnd);
}

Task<> BattleStateController::RoundMoveToNext() {
    mState = BattleStateEnum::RoundMoveToNext;
    ShipGroup& players = *Battle().PlayerShipGroup();
    Battle().LevelController().StartNextRound();
    Stage().BeginWaveMove();
    players.SetCurrentSpeedType(ShipMovingSpeedType::SpeedingUp);
    Hub().OnRoundIndexChanged();
    Batch move;
    Clock::Instance().game.After(2, move.Join());

    co_await Seconds(0.5f);
    co_await WaitFor([](auto done) { Stage().CoverScreen(done); });
    ShipGroup& enemies = MakeEnemyGroup();
    co_await enemies.LoadForInit();
    enemies.TryDisableSkill();
    enemies.SetUpAuraAttribute(players);
    enemies.SetCurrentSpeedType(ShipMovingSpeedType::NormalMoveForward);
    Stage().PlaceNextWave();
    co_await move.Ended();

    const float addTime = co_await WaitFor<float>([](auto done) {
        Stage().ShowNextWave(done);
        PlayOpera(Moment::BeforeRoundBegin);
    });
    Stage().CatchUp(addTime);
    Hub().OnBattleRoundInit();
    co_await Seconds(addTime + 2);
    players.SetCurrentSpeedType(ShipMovingSpeedType::NormalMoveForward);
    Stage().BeginBattle();
    Battle().Timer().ResumeBattleTimeByCutscene();
}

Task<> BattleStateController::BattleEnd(RoundEndReason reason) {
    Hub().OnBattleWillEnd();
    mState = BattleStateEnum::BattleEnd;
    if (Battle().IsWaitingLogout()) co_return Stage().ExitBattleAndLogOut();

    const BattleInfoBase& info = Battle().Info();
    const bool isTutorial = info.IsTutorialMode();
    const bool mustBeWon = Stage().IsInTutorial() && info.IsPveMode() && !isTutorial &&
                           info.ModeType != protocol::BattleModeMaze && info.ModeType != protocol::BattleModeFleetBoss;
    const bool isWon = mustBeWon || reason == RoundEndReason::AllEnemyShipsDead;
    co_await Seconds(isWon ? 3 : 0.5f);
    if (!isTutorial) co_await Opera(isWon ? Moment::BeforeBattleVictory : Moment::BeforeBattleLost);

    const Ref<BattleStateController> self = this;  // who hears of the end may leave or replay at once
    Battle().OnBattleEnd(isWon, !isWon && reason == RoundEndReason::PlayerSurrendered);
    if (self && !isTutorial)
        Stage().ShowBattleEndCamera(isWon ? *Battle().PlayerShipGroup() : *Battle().CurrentEnemyGroup());
    // TODO(TutorialManager): the tutorial's battle ends with TryFinishTutorialCurrentStep(TutorialNewPlayerBattle).
}
