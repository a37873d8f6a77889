/*
 * Owns the one running battle and passes calls on to its stage, timer, level, state controller and
 * two sides. Initialize creates the instance, PostInitialize sets up its parts and starts it,
 * Update then drives it frame by frame, and Release tears it down. A PvE level must be initialized
 * before the enemy ships of its waves, which are read from the level controller. Each side is a
 * plain pointer into mGroups, and skills and buffs are kept in similar lists, so these pointers
 * remain valid until ReleaseShips runs for a replay or the final release.
 */
#include "battle/rules/battle_manager.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "battle/rules/battle_maze_module_manager.h"
#include "battle/rules/battle_recorder.h"
#include "battle/rules/battle_state_controller.h"

// mStage is not null even without a given stage, because a plain BattleStage then takes its place.
BattleManager::BattleManager(std::shared_ptr<BattleInfoBase> info, std::shared_ptr<BattleStage> stage)
    : mInfo(std::move(info)), mStage(stage ? std::move(stage) : std::make_shared<BattleStage>()) {}

BattleManager::~BattleManager() = default;

BattleManager& BattleManager::Initialize(std::shared_ptr<BattleInfoBase> info, std::shared_ptr<BattleStage> stage) {
    if (sInstance) {
        LogError("BattleManager not released!!!");
        Release();
    }
    sInstance = new BattleManager(std::move(info), std::move(stage));
    return *sInstance;
}

void BattleManager::Release() {
    if (!sInstance) return;
    sInstance->mTimer.Dispose();
    sInstance->mGamePlayController.Dispose();
    sInstance->ReleaseShips();
    sInstance->mStage->Dispose();
    delete std::exchange(sInstance, nullptr);
}

void BattleManager::PostInitialize() {
    // Added here and not in Start, which runs again on each replay and would then report every
    // death more than once. The callback reads mInfo when a ship dies, so after a replay the new
    // attempt's data gets the report.
    mEventController.OnShipDeadListener.Append(
        this, [this](ShipObject* ship, ShipObject*) { mInfo->OnShipObjectDead(*ship); });
    mTimer.Init();
    mStage->Init();
    mGamePlayController.Init();
    Start();
}

void BattleManager::Start() {
    if (mInfo->ModeType == protocol::BattleModeMaze)
        mMazeModuleManager = std::make_unique<BattleMazeModuleManager>(mInfo->Maze);
    // Stored before its Start runs, so that code called from there already finds it through
    // StateController.
    mStateController = std::make_unique<BattleStateController>();
    mStateController->Start();
}

void BattleManager::Update() {
    const auto deltaTime = static_cast<float>(Clock::Instance().frameTime);
    if (mStateController) mStateController->Update(deltaTime);
    mTimer.Update(deltaTime);
    if (mLevelController) mLevelController->RoundController().Update();
    // Limit hit points only once per frame: while a buff is being replaced, their maximum is too low for a moment.
    for (const ShipGroup* group : {mPlayerShipGroup, mCurrentEnemyGroup})
        if (group) std::ranges::for_each(group->ShipObjectsOnBattleField(), &ShipObject::KeepHpWithinMaximum);
    mStage->Update(deltaTime);
}

// Keeps the level controller and the listeners, while ReleaseShips frees the ships and Start makes
// a new state controller.
void BattleManager::PveBattleLevelReplayStart(std::shared_ptr<BattleInfoBase> info) {
    ReleaseShips();
    // Frees the previous battle's data only at the end, because this function still uses its level.
    const auto lastInfo = std::exchange(mInfo, std::move(info));
    mGamePlayController.PveBattleLevelReplayInitialize();
    if (mLevelController) mLevelController->RoundController().PveBattleLevelReplayInitialize();
    mStage->ResetForReplay();
    mWeatherController.ResetOnReplay();
    Start();
}

// Unlike a replay, this keeps the ships, the skills and the state controller. It needs an
// initialized level and a started battle, as neither pointer is checked.
void BattleManager::PveReviveAndContinue() {
    mGamePlayController.ReviveAndContinueInitialize();
    mLevelController->RoundController().PveReviveAndContinueInitialize();
    mStateController->PveReviveAndContinue();
    mEventController.OnPveReviveAndContinue();
}

void BattleManager::OnBattleStart() {
    mTimer.OnBattleStart();
    mEventController.OnBattleStart();
}

void BattleManager::OnBattleEnd(bool isPlayerVictory, bool isPlayerSurrendered, bool isTimeout) {
    mTimer.PauseBattleTimeByCutscene();
    // Needs the player's group. mInfo gets the result before the listeners run, since a listener
    // that starts a replay exchanges mInfo.
    mInfo->OnBattleEnd(isPlayerVictory, mTimer.RealTimeSinceBattleStart(), CurrentTotalTurnCount(), isPlayerSurrendered,
                       mPlayerShipGroup->AliveCount());
    mTimer.ResetEngineTimeScale();  // must come before OnBattleEnd, whose listeners may restart the battle
    mEventController.OnBattleEnd();
    BattleRecorder::BattleEnd(isPlayerVictory, isPlayerSurrendered, isTimeout);
}

void BattleManager::ResetBattleConfig() {
    // ToggleAutoPlay flips the setting, so calling it without the check could turn auto-play on.
    if (mGamePlayController.AutoPlayEnabled()) mGamePlayController.ToggleAutoPlay();
    mTimer.ResetSpeedUpValue();
}

// Disposing a skill reverts its effects on any ship, so dispose all skills before freeing the first ship.
void BattleManager::ReleaseShips() {
    mStateController = nullptr;
    // Holds plain skill pointers, so it goes before the skills.
    mMazeModuleManager = nullptr;
    // The index loop stays valid if a Dispose call adds a skill through Keep, which could
    // invalidate iterators.
    for (size_t i = 0; i < mSkills.size(); ++i) mSkills[i]->Dispose();
    for (const auto& group : mGroups) group->Dispose(0);
    mPlayerShipGroup = mCurrentEnemyGroup = nullptr;
    mSkills.clear();
    mBuffs.clear();
    mGroups.clear();
    mNextShipIndex = 0;
    Tasks::Instance().StopAllOfDeadObjects();
}

// --- The level

template <class Controller>
void BattleManager::InitializePveLevel(PveBattleLevelRaw& levelData) {
    // A replay finds the controller already there and only reloads it, so the template argument
    // matters just for the first level. mLevelController owns the object, and mPveLevelController
    // is a typed view of it.
    if (!mPveLevelController) {
        auto controller = std::make_unique<Controller>();
        mPveLevelController = controller.get();
        mLevelController = std::move(controller);
    }
    mPveLevelController->InitLevelData(levelData);
}

void BattleManager::InitializePveBattleLevel(PveBattleLevelRaw& levelData) {
    // Waves given with the level take precedence over the enemy table, outside the tutorial too.
    if (mInfo->IsTutorialMode() || !levelData.given_rounds.empty())
        InitializePveLevel<PveTutorialBattleLevelController>(levelData);
    else InitializePveLevel<PveBattleLevelController>(levelData);
}

void BattleManager::InitializeFleetBossLevel(FleetBossBattleLevelRaw& levelData) {
    InitializePveLevel<FleetBossBattleLevelController>(levelData);
}

void BattleManager::InitializePvpLevel(PvpRaidBattleLevelRaw& raidData) {
    // mPveLevelController stays null here, which is how CurrentRoundInfo recognizes a battle
    // without waves.
    if (!mLevelController) mLevelController = std::make_unique<BattleLevelController>();
    mLevelController->InitRaidLevelData(raidData);
}

void BattleManager::InitializeFleetSiegeLevel(FleetSiegeBattleLevelRaw& levelData) {
    if (!mLevelController) mLevelController = std::make_unique<BattleLevelController>();
    mLevelController->InitRaidLevelData(levelData);
}

const PveSingleRoundInfo* BattleManager::CurrentRoundInfo() const {
    return mPveLevelController ? mPveLevelController->GetRoundInfo(CurrentRoundIndex()) : nullptr;
}

std::string BattleManager::AnnounceEnemies() {
    std::string cutScene, music;
    if (const PveSingleRoundInfo* round = CurrentRoundInfo()) round->TryGetNpcCutSceneAndSpecialBgm(cutScene, music);
    if (!music.empty()) mStage->PlaySpecialBattleBgm(music);
    return cutScene;
}

// --- The two sides

void BattleManager::InitializePlayerShipGroup(const ShipItems& ships, std::string formation) {
    SetShipGroup(true, ShipGroup::MakeShipData(ships, true, -1), std::move(formation));
}

void BattleManager::InitializeTutorialPlayerShipGroup(const ShipItems& ships, std::string formation) {
    SetShipGroup(true, ShipGroup::MakeShipData(ships, false, -1), std::move(formation));
}

void BattleManager::InitPveEnemyShipGroup(int roundIndex) {
    const PveSingleRoundInfo* round = mPveLevelController->GetRoundInfo(roundIndex);
    // A round without an entry gives an enemy side with no ships.
    SetShipGroup(false, round ? round->GetNpcShipDataList() : FleetData(), round ? round->FormationPrefabName : "");
}

void BattleManager::InitPvpEnemyShipGroup(const OpponentTeam& opponent, std::string formation) {
    SetShipGroup(false, ShipGroup::MakeShipData(opponent.ships, opponent.isOfPlayer, opponent.cupNum),
                 std::move(formation));
}

void BattleManager::InitFleetSiegeEnemyShipGroup(const OpponentTeam& opponent, std::string formation) {
    SetShipGroup(false, ShipGroup::MakeShipData(opponent.ships, opponent.isOfPlayer, -1), std::move(formation));
}

void BattleManager::InitMazeEnemyShipGroup(const OpponentTeam& cell, std::string formation) {
    SetShipGroup(false, ShipGroup::MakeShipData(cell.ships, false, -1), std::move(formation));
}

ShipGroup* BattleManager::GetSelfShipGroup(const ShipObject& ship) const {
    return ship.IsPlayerSide() ? mPlayerShipGroup : mCurrentEnemyGroup;
}

ShipGroup* BattleManager::GetRivalShipGroup(const ShipObject& ship) const {
    return ship.IsPlayerSide() ? mCurrentEnemyGroup : mPlayerShipGroup;
}

bool BattleManager::IsSameGroup(const ShipObject& ship1, const ShipObject& ship2) {
    return ship1.IsPlayerSide() == ship2.IsPlayerSide();
}

ShipGroup& BattleManager::SetShipGroup(bool isPlayerSide, FleetData ships, std::string formation) {
    ShipGroup*& group = isPlayerSide ? mPlayerShipGroup : mCurrentEnemyGroup;
    // The replaced group is disposed but stays in mGroups, so pointers to it remain valid until
    // ReleaseShips. As `group` is a reference to the member, assigning it below switches the side
    // to the new ships.
    if (group) group->Dispose(5);
    group =
        mGroups.emplace_back(std::make_unique<ShipGroup>(isPlayerSide, std::move(ships), std::move(formation))).get();
    return *group;
}

BattleSkillData* BattleManager::Keep(std::unique_ptr<BattleSkillData> skill) {
    // Growing the vector moves the unique_ptr and not the skill, so pointers returned earlier stay
    // valid.
    return mSkills.emplace_back(std::move(skill)).get();
}

BattleBuff* BattleManager::Keep(std::unique_ptr<BattleBuff> buff) { return mBuffs.emplace_back(std::move(buff)).get(); }
