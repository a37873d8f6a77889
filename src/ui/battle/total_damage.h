// The total damage of an action for each side, and ribbons for hits and sunk ships.
#pragma once

#include <map>
#include <memory>

#include "base/tracked.h"

struct DamageInfo;

namespace battle {
class UI_TotalDamage;
class UI_Weapon_Hit_Tips;
}  // namespace battle

class RibbonInfo {
public:
    enum class RibbonType { GunHit = 1, TorpedoHit, AirStrikeHit, Missile, Energy, Destroyed = 10 };
    static constexpr const char* RIBBON_ROOT_PATH = "Assets/InnerResources/Textures/BattleRibbons/";

    // --- Pool of idle records for both sides
    static std::unique_ptr<RibbonInfo> sGetNewInfo(RibbonType type);
    static void sReturnRibbon(std::unique_ptr<RibbonInfo> info);
    static void sDispose();

    void SetRibbonTex(battle::UI_Weapon_Hit_Tips* ribbonUI);
    int Count() const { return mCount; }
    void SetCount(int count);
    void Dispose();

    RibbonType Type = RibbonType::GunHit;
    battle::UI_Weapon_Hit_Tips* RibbonUI = nullptr;

private:
    int mCount = 0;
};

class TotalDamageController {
public:
    TotalDamageController(battle::UI_TotalDamage& totalDamage, bool isPlayerSide);

    void AddDamage(const DamageInfo& damageInfo);  // ignores repairs and damage by buffs
    void Update(float deltaTime);
    void Show();
    void Disappear() { mIsDisapearing = true; }  // hides the counter when the number has stopped increasing
    void Hide();
    void Dispose() { ClearRibbon(); }

private:
    static constexpr float kIncreaseTime = 0.5f, kDisappearTime = 0.5f;

    void StartOver();
    void CalculateIncreasing();
    void AddRibbon(const DamageInfo& damageInfo);
    void CountRibbon(RibbonInfo::RibbonType type);
    void ClearRibbon();

    battle::UI_TotalDamage& mTotalDamageComponent;
    const bool mIsPlayerSide;
    std::map<RibbonInfo::RibbonType, std::unique_ptr<RibbonInfo>> mRibbonDictionary;
    float mCurrentDamageNumber = 0, mTargetDamageNumber = 0, mDamageIncreasePerSec = 0, mCurrentDisappearingTime = 0;
    bool mIsIncreasing = false, mIsDisapearing = false;
};

class UIBattleTotalDamage {
public:
    UIBattleTotalDamage(battle::UI_TotalDamage& playerTotalDamage, battle::UI_TotalDamage& enemyTotalDamage)
        : mPlayerTotalDamage(playerTotalDamage, true), mEnemyTotalDamage(enemyTotalDamage, false) {}

    void AddDamage(bool isPlayerSide, const DamageInfo& damageInfo);  // isPlayerSide: the side that dealt the damage
    void BeginAction() {}                                             // nothing to do: the first hit shows the counter
    void EndAction();
    void Update(float deltaTime);
    void Hide();
    void Dispose();

private:
    TotalDamageController mPlayerTotalDamage, mEnemyTotalDamage;
};
