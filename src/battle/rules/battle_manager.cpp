#include "battle/rules/battle_manager.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"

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

// Skills take back what they gave to any ship, so all are disposed before the first ship is freed.
void BattleManager::ReleaseShips() {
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
