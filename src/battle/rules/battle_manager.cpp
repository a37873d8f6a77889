#include "battle/rules/battle_manager.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "battle/rules/battle_maze_module_manager.h"
#include "battle/rules/battle_state_controller.h"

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
    sInstance->mTimer.ResetEngineTimeScale();
    sInstance->mGamePlayController.SaveBattleConfig();
    sInstance->ReleaseShips();
    delete std::exchange(sInstance, nullptr);
}

void BattleManager::PostInitialize() {
    mEventController.OnShipDeadListener.Append(
        this, [this](ShipObject* ship, ShipObject*) { mInfo->OnShipObjectDead(*ship); });
    mTimer.SetCurrentSpeedUpValueIndex(0);
    mGamePlayController.Init();
    Start();
}

void BattleManager::Start() {
    if (mInfo->ModeType == protocol::BattleModeMaze)
        mMazeModuleManager = std::make_unique<BattleMazeModuleManager>(mInfo->Maze);
    mStateController = std::make_unique<BattleStateController>();
    mStateController->Start();
}

void BattleManager::Update() {
    const auto deltaTime = static_cast<float>(Clock::Instance().frameTime);
    mTimer.Update(deltaTime);
    mStage->Update(deltaTime);
}

void BattleManager::PveBattleLevelReplayStart(std::shared_ptr<BattleInfoBase> info) {
    ReleaseShips();
    mInfo = std::move(info);
    mGamePlayController.PveBattleLevelReplayInitialize();
    mStage->ResetForReplay();
    Start();
}

void BattleManager::OnBattleEnd(bool isPlayerVictory, bool isPlayerSurrendered) {
    mTimer.PauseBattleTimeByCutscene();
    mInfo->OnBattleEnd(isPlayerVictory, mTimer.RealTimeSinceBattleStart(), CurrentTotalTurnCount(), isPlayerSurrendered,
                       mPlayerShipGroup->AliveCount());
    mTimer.ResetEngineTimeScale();
    mEventController.OnBattleEnd();
}

void BattleManager::ResetBattleConfig() {
    if (mGamePlayController.AutoPlayEnabled()) mGamePlayController.ToggleAutoPlay();
    mTimer.ResetSpeedUpValue();
}

// Skills take back what they gave to any ship, so all are disposed before the first ship is freed.
void BattleManager::ReleaseShips() {
    mStateController = nullptr;
    mMazeModuleManager = nullptr;
    for (size_t i = 0; i < mSkills.size(); ++i) mSkills[i]->Dispose();
    for (const auto& group : mGroups) group->Dispose(0);
    mPlayerShipGroup = mCurrentEnemyGroup = nullptr;
    mSkills.clear();
    mBuffs.clear();
    mGroups.clear();
    mNextShipIndex = 0;
    Tasks::Instance().StopAllOfDeadObjects();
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
    if (group) group->Dispose(5);
    group =
        mGroups.emplace_back(std::make_unique<ShipGroup>(isPlayerSide, std::move(ships), std::move(formation))).get();
    return *group;
}

BattleSkillData* BattleManager::Keep(std::unique_ptr<BattleSkillData> skill) {
    return mSkills.emplace_back(std::move(skill)).get();
}

BattleBuff* BattleManager::Keep(std::unique_ptr<BattleBuff> buff) { return mBuffs.emplace_back(std::move(buff)).get(); }
