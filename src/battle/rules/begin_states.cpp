// The states before the first wave, which load the level and the fleets.
#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "battle/rules/battle_recorder.h"
#include "battle/rules/battle_state_controller.h"
#include "framework/assets/asset_paths.h"
#include "services/tasks/client_tasks.h"

namespace {

// The begin states share one level pointer and cast it to the type their mode works with. The cast
// gives null if the level has another type, and Need receives that null.
template <class Level>
Level& LevelAs() {
    return Need(dynamic_cast<Level*>(Battle().Info().Level.get()), "level of the battle's mode");
}

// Chooses the begin state by mode. The first matching test wins, so a mode that also counts as PvE
// has to be tested before IsPveMode. If no test matches, no state change is requested here.
class BattlePrepare : public BattleStateBase {
    void OnEnter() override {
        using enum BattleStateEnum;
        const BattleInfoBase& info = Battle().Info();
        if (info.ModeType == protocol::BattleModeFleetBoss) ChangeToOtherState(FleetBossBattleBegin);
        else if (info.IsTutorialMode()) ChangeToOtherState(TutorialBattleBegin);
        else if (info.IsPveMode()) ChangeToOtherState(PveBattleLevelBattleBegin);
        else if (info.ModeType == protocol::BattleModePvpRaid) ChangeToOtherState(PvpRaidBattleBegin);
        else if (info.ModeType == protocol::BattleModeFleetBattle) ChangeToOtherState(FleetSiegeBattleBegin);
        ClientTasks::Instance().TaskEventListener().OnBattleStart();
    }
};

// --- Loading

class BattleBeginBase : public BattleStateBase {
protected:
    virtual void InitializeLevel() = 0;
    virtual void InitializeShipGroups() = 0;
    virtual Task<> LoadConfigs() { co_return; }
    virtual std::string BattleName() const = 0;
    virtual void OnEnemyShipsLoaded() {}
    virtual Task<> OnScreenCovered() { co_return Stage().UnloadLoadingTips(); }
    virtual void ChangeToNextState() { ChangeToOtherState(BattleStateEnum::PveBattleLevelBattleEntry); }

    // OnBattleBegin is sent without waiting for the load, so its listeners can't rely on loaded
    // ships.
    void OnEnter() override {
        EndBattleOnError(LoadLevelAndShips());
        Hub().OnBattleBegin();
    }

private:
    // The common path of the begin states: level, scene, ship groups, ships and configs, then the
    // covered screen and the entry state. The subclasses fill in the steps through the virtual
    // methods.
    Task<> LoadLevelAndShips() {
        InitializeLevel();
        co_await Battle().LevelController().LoadLevelScene();

        InitializeShipGroups();
        // The groups are fetched after InitializeShipGroups because that call sets them up.
        ShipGroup &players = *Battle().PlayerShipGroup(), &enemies = *Battle().CurrentEnemyGroup();
        // The loads are kept as tasks and awaited further down, so the recorder is started before
        // the first of these waits.
        const Task<> playersLoaded = LoadHidden(players), enemiesLoaded = LoadHidden(enemies);
        const Task<> levelLoaded = LoadConfigsAndCamera();
        BattleRecorder::BattleStart(BattleName(), !Battle().Info().IsPveMode());
        co_await playersLoaded;
        co_await enemiesLoaded;
        // Both fleets have to be loaded by now, because the aura setup of one side takes the other
        // side as its argument.
        players.TryDisableSkill();
        enemies.TryDisableSkill();
        players.SetUpAuraAttribute(enemies);
        enemies.SetUpAuraAttribute(players);
        co_await levelLoaded;

        // The cover stays up across the state change. The entry state places the fleets behind it
        // and then uncovers the screen or plays the enemies' appearance.
        co_await WaitFor([](auto done) { Stage().CoverScreen(done); });
        co_await OnScreenCovered();
        ChangeToNextState();
    }

    // Loads a fleet and leaves it invisible until PlayEntry shows it. The hook for enemy ships
    // runs after loading, so it can work on the finished ships.
    Task<> LoadHidden(ShipGroup& group) {
        co_await group.LoadForInit();
        if (!group.IsPlayerSide()) OnEnemyShipsLoaded();
        group.SetIsVisible(false);
    }

    // The camera is set up after the configs, so a subclass that loads configs has them in place
    // by then.
    Task<> LoadConfigsAndCamera() {
        co_await LoadConfigs();
        Stage().InitBattleCamera();
    }
};

class PveLevelBattleBegin : public BattleBeginBase {
    void InitializeLevel() override { Battle().InitializePveBattleLevel(LevelAs<PveBattleLevelRaw>()); }

    void InitializeShipGroups() override {
        const BattleInfoBase& info = Battle().Info();
        Battle().InitializePlayerShipGroup(info.PlayerShips, info.Level->battle_formation);
        // A maze takes its enemies from the opponent's record and places them in the formation of
        // round 1. The other PvE modes take them from the level by the current round index.
        if (info.ModeType != protocol::BattleModeMaze)
            return Battle().InitPveEnemyShipGroup(Battle().CurrentRoundIndex());
        Battle().InitMazeEnemyShipGroup(info.Opponent.value(), Battle().PveLevel()->FormationOfRound(1));
    }

    Task<> LoadConfigs() override {
        const auto& level = LevelAs<PveBattleLevelRaw>();
        // Both configs are optional. The batch collects the loads that are started, and the method
        // waits for their end, so the battle doesn't go on with a half-loaded tutorial or
        // dialogue.
        Batch loads;
        if (const std::string path = Stage().RunningTutorialConfigPath(); !path.empty())
            Stage().InitializeTutorialConfig(path, loads.Join());
        // The dialogue is loaded for a campaign level that has no star yet, so a level already won
        // with a star is played without it.
        if (!level.battle_dialog.empty() && Stage().IsCampaignLevelWithoutStar(level.id))
            Stage().InitializeBattleOperaConfig(
                GlobalDefine::BATTLE_DIALOG_CONFIG_ROOT_PATH + level.battle_dialog + ".asset", loads.Join());
        co_await loads.Ended();
    }

    std::string BattleName() const override { return LevelAs<PveBattleLevelRaw>().name; }

    Task<> OnScreenCovered() override {
        Stage().UnloadLoadingTips();
        // The fleets are still hidden here, so this scene plays before a ship is seen.
        co_await Opera(Moment::BeforeShipAppear);
    }
};

class TutorialBattleBegin : public BattleBeginBase {
    void InitializeLevel() override { Battle().InitializePveBattleLevel(LevelAs<PveBattleLevelRaw>()); }

    void InitializeShipGroups() override {
        const BattleInfoBase& info = Battle().Info();
        Battle().InitializeTutorialPlayerShipGroup(info.PlayerShips, info.Level->battle_formation);
        Battle().InitPveEnemyShipGroup(Battle().CurrentRoundIndex());
    }

    Task<> LoadConfigs() override {
        co_await WaitFor(
            [](auto done) { Stage().InitializeTutorialConfig(GlobalDefine::BATTLE_TUTORIAL_CONFIG, done); });
        // The reset has to follow the wait above, because the tutorial config is loaded only then.
        Battle().ResetBattleConfig();
    }

    std::string BattleName() const override { return "Tutorial_A"; }

    Task<> OnScreenCovered() override {
        Stage().HideLoadingWindowForTutorial();
        co_await Opera(Moment::BeforeShipAppear);
    }
};

class FleetBossBattleBegin : public BattleBeginBase {
    void InitializeLevel() override {
        Battle().InitializeFleetBossLevel(LevelAs<FleetBossBattleLevelRaw>());
        // Sets the damage display of the listeners to zero before the first hit.
        Hub().OnFleetBossTotalDamageChanged(0);
    }

    void InitializeShipGroups() override {
        const BattleInfoBase& info = Battle().Info();
        Battle().InitializePlayerShipGroup(info.PlayerShips, info.Level->battle_formation);
        Battle().InitPveEnemyShipGroup(Battle().CurrentRoundIndex());
    }

    // The same level is cast to FleetBossBattleLevelRaw elsewhere in this class, so its type has
    // to be both. A level with id 12 gives the name "FleetBoss-12".
    std::string BattleName() const override { return fmt::format("FleetBoss-{}", LevelAs<PveBattleLevelRaw>().id); }

    // Runs from LoadHidden once the enemy ships exist, and gives the group the boss's hit points
    // from the level: those it begins with and its total.
    void OnEnemyShipsLoaded() override {
        const auto& level = LevelAs<FleetBossBattleLevelRaw>();
        Battle().CurrentEnemyGroup()->InitFleetBossHp(static_cast<float>(level.BossBeginHp),
                                                      static_cast<float>(level.BossTotalHp));
    }
};

class PvpRaidBattleBegin : public BattleBeginBase {
    void InitializeLevel() override { Battle().InitializePvpLevel(LevelAs<PvpRaidBattleLevelRaw>()); }

    void InitializeShipGroups() override {
        const BattleInfoBase& info = Battle().Info();
        Battle().InitializePlayerShipGroup(info.PlayerShips, info.Level->battle_formation);
        // The formation is read through PvpBattleLevelRaw, which the raid level and the siege
        // level both have to be convertible to.
        Battle().InitPvpEnemyShipGroup(info.Opponent.value(), LevelAs<PvpBattleLevelRaw>().enemy_formation);
    }

    std::string BattleName() const override { return Battle().Info().Opponent->name; }
    void ChangeToNextState() override { ChangeToOtherState(BattleStateEnum::PvpRaidBattleEntry); }
};

class FleetSiegeBattleBegin : public BattleBeginBase {
    void InitializeLevel() override { Battle().InitializeFleetSiegeLevel(LevelAs<FleetSiegeBattleLevelRaw>()); }

    void InitializeShipGroups() override {
        const BattleInfoBase& info = Battle().Info();
        Battle().InitializePlayerShipGroup(info.PlayerShips, info.Level->battle_formation);
        Battle().InitFleetSiegeEnemyShipGroup(info.Opponent.value(), LevelAs<PvpBattleLevelRaw>().enemy_formation);
    }

    std::string BattleName() const override { return Battle().Info().Opponent->name; }
    void ChangeToNextState() override { ChangeToOtherState(BattleStateEnum::FleetSiegeBattleEntry); }
};

// --- Sailing in

class BattleEntryBase : public BattleStateBase {
protected:
    virtual bool StartsFurtherBack() const { return false; }  // whether the camera starts behind its usual position
    // Runs when the fleets are visible and the enemies have been announced, but before
    // BeginBattle. The state waits for it, so a subclass can add a last camera move here.
    virtual Task<> OnEntryFinished() = 0;

private:
    void OnEnter() override { EndBattleOnError(PlayEntry()); }

    // The time is counted even while the fleets stand still, and MoveFleets gets the total rather
    // than the step. A fleet position therefore depends on the time since PlayEntry reset it.
    void OnUpdate(float deltaTime) override {
        mPassTime += deltaTime;
        if (Rounds().IsMovingForward) Stage().MoveFleets(mPassTime);
    }

    Task<> PlayEntry() {
        Hub().OnEntryCutsceneStart();
        Hub().OnRoundIndexChanged();
        Rounds().BeginEntry();
        Stage().PlaceFleetsForEntry(StartsFurtherBack());
        Rounds().SetSpeedOfFleets();
        // Reset after the fleets are placed, so that their movement starts from the placed
        // positions.
        mPassTime = 0;
        co_await WaitFor([](auto done) { Stage().PlayEntryTimeline(done); });
        // The ships hidden during loading appear here, after the timeline has ended.
        Battle().PlayerShipGroup()->SetIsVisible(true);
        Battle().CurrentEnemyGroup()->SetIsVisible(true);
        Rounds().SetSpeedOfFleets();

        // An empty name means that there is no cut-scene for these enemies. The screen then has to
        // be uncovered here; otherwise the appearance is played and waited for.
        const std::string cutScene = Battle().AnnounceEnemies();
        if (cutScene.empty()) Stage().UncoverScreen();
        else co_await WaitFor([&](auto done) { Stage().PlayEnemyAppearance(cutScene, done); });
        Hub().OnEntryCutsceneEnd();
        Hub().OnBattleRoundInit();
        Stage().EndEntry();

        co_await OnEntryFinished();
        // Passes on the seconds sailed so far. The move between waves passes 0 instead.
        Rounds().BeginBattle(mPassTime);
        ChangeToOtherState(BattleStateEnum::RoundBegin);
    }

    float mPassTime = 0;
};

class PveLevelBattleEntry : public BattleEntryBase {
    Task<> OnEntryFinished() override { co_return Battle().OnPveBattleLevelStart(); }
};

class FleetSiegeBattleEntry : public BattleEntryBase {
    // The camera move has to end before the PvP battle is started.
    Task<> OnEntryFinished() override {
        co_await WaitFor([](auto done) { Stage().PlayEntryCameraMove(done); });
        Battle().OnPvpBattleStart();
    }
};

class PvpRaidBattleEntry : public FleetSiegeBattleEntry {
    bool StartsFurtherBack() const override { return true; }
};

}  // namespace

// Fleet boss and tutorial battles have no entry state of their own: they keep the default of
// ChangeToNextState and sail in with PveLevelBattleEntry.
void BattleStateController::BuildBeginStates() {
    using Id = BattleStateEnum;
    SetBuildState<BattlePrepare>(Id::BattlePrepare);
    SetBuildState<FleetBossBattleBegin>(Id::FleetBossBattleBegin);
    SetBuildState<PveLevelBattleBegin>(Id::PveBattleLevelBattleBegin);
    SetBuildState<PveLevelBattleEntry>(Id::PveBattleLevelBattleEntry);
    SetBuildState<PvpRaidBattleBegin>(Id::PvpRaidBattleBegin);
    SetBuildState<PvpRaidBattleEntry>(Id::PvpRaidBattleEntry);
    SetBuildState<FleetSiegeBattleBegin>(Id::FleetSiegeBattleBegin);
    SetBuildState<FleetSiegeBattleEntry>(Id::FleetSiegeBattleEntry);
    // The tutorial state is registered under the same condition by which BattlePrepare selects it.
    if (Battle().Info().IsTutorialMode()) SetBuildState<TutorialBattleBegin>(Id::TutorialBattleBegin);
}
