// Animations of a ship during a close-up: its weapons turn and flash, or its aircraft take off. Nothing is fired.
#pragma once

#include "base/task.h"
#include "battle/rules/ship_view.h"
#include "engine/curve.h"
#include "engine/tween.h"

class AirPlaneInstanceController;
class ShipConfig;

// Animates a ship during a close-up. Starting the animation again ends its previous run.
struct SkillCloseupConfigBase : DataAsset {
    Vector3 TargetLocalPosOffset{-50, 0, 0};  // point at which the weapons aim, relative to the ship
    Vector3 EnemyMirrorAxis{-1, 1, 1};
    std::vector<float> PosScaleByShipSize{1, 1, 1, 1, 1};
    std::vector<AttackWeaponType> WeaponTypes;
    float AnimStartDelay = 0, AnimDuration = 0;
    FIELDS(TargetLocalPosOffset, EnemyMirrorAxis, PosScaleByShipSize, WeaponTypes, AnimStartDelay, AnimDuration)

    void StartCloseupAnim(ShipConfig& ship, bool isPlayerSide, const AttackEffectConfigBase* attackEffectConfig,
                          const std::string& effectPrefabPath, Callback<void()> onFinished);

protected:
    void Init(ShipConfig& ship, bool isPlayerSide, const AttackEffectConfigBase* attackEffectConfig,
              const std::string& effectPrefab);
    virtual void OnInit(Callback<void()> onInitEnd) { onInitEnd(); }
    virtual void OnSkillCloseupAnimStart() {}
    virtual void OnSkillCloseupAnimEnd() {}
    virtual void Dispose();

    SideDirection TargetSide() const { return mIsPlayerSide ? SideDirection::Left : SideDirection::Right; }
    // Pass this to Guard for delayed calls, so that they are dropped when the animation ends.
    Tracked* Play() const { return mPlay.get(); }

    Ref<ShipConfig> mShipConfig;
    const AttackEffectConfigBase* mAttackEffectConfig = nullptr;
    std::string mEffectPrefabPath;
    bool mIsPlayerSide = true;

private:
    Task<> Animate(const Tracked& play, const ShipConfig& ship);
    void End();

    std::unique_ptr<Tracked> mPlay;
    Callback<void()> mOnFinished;
};

struct SkillCloseUpAnimConfig {
    bool ShouldPlayWeaponAnim = false;
    std::string WeaponAnimName;
    float WeaponAnimDelay = 0;
    FIELDS(ShouldPlayWeaponAnim, WeaponAnimName, WeaponAnimDelay)

    static void PlayWeaponAnimation(const ShipConfig& ship, AttackWeaponType weapon, const std::string& animState,
                                    SideDirection targetSide, Callback<void()> onAnimFinished);
};

// --- Turning weapons

struct TurningCloseUpAnimConfig : SkillCloseUpAnimConfig {
    bool ShouldAimTarget = false;  // if false, the weapons neither turn nor flash
    float RotateTime = 1;
    bool ShowMuzzleEffect = true;
    float MuzzleDelayTime = 0.5f;  // seconds between the end of the weapons' rotation and the first muzzle flash
    bool ShootOrderFromFirst = true;
    float ShootOneByOneDelay = 0.2f;
    FIELDS_AND_BASE(SkillCloseUpAnimConfig, ShouldAimTarget, RotateTime, ShowMuzzleEffect, MuzzleDelayTime,
                    ShootOrderFromFirst, ShootOneByOneDelay)
};

struct GunSkillCloseUpAnimConfig : TurningCloseUpAnimConfig {
    bool ShouldRotatePitch = false;
    float Pitch = 0;
    Ease PitchEase = Ease::InQuint;
    FIELDS_AND_BASE(TurningCloseUpAnimConfig, ShouldRotatePitch, Pitch, PitchEase)
};
using MissileSkillCloseUpAnimConfig = GunSkillCloseUpAnimConfig;

struct TorpedoSkillCloseUpAnimConfig : TurningCloseUpAnimConfig {
    TorpedoSkillCloseUpAnimConfig() { ShouldAimTarget = true, ShootOneByOneDelay = 0; }
};

struct TurningSkillCloseupConfig : SkillCloseupConfigBase {
protected:
    void TurnAndFlash(const TurningCloseUpAnimConfig& anim, float pitch, Ease pitchEase);
};

struct GunSkillCloseupConfig : TurningSkillCloseupConfig {
    GunSkillCloseUpAnimConfig GunAnimConfig;
    FIELDS_AND_BASE(SkillCloseupConfigBase, GunAnimConfig)

private:
    void OnSkillCloseupAnimStart() override {
        TurnAndFlash(GunAnimConfig, GunAnimConfig.ShouldRotatePitch ? GunAnimConfig.Pitch : 0, GunAnimConfig.PitchEase);
    }
};

struct MissileSkillCloseupConfig : GunSkillCloseupConfig {};

struct TorpedoSkillCloseupConfig : TurningSkillCloseupConfig {
    TorpedoSkillCloseUpAnimConfig TorpedoAnimConfig;
    FIELDS_AND_BASE(SkillCloseupConfigBase, TorpedoAnimConfig)

private:
    void OnSkillCloseupAnimStart() override { TurnAndFlash(TorpedoAnimConfig, 0, Ease::Linear); }
};

// --- Aircraft

struct AirPlaneSkillCloseUpAnimConfig : SkillCloseUpAnimConfig {
    float PlaneTakeOffDuration = 0, MaxForwardDistance = 5, MaxHeight = 5;
    float PositionOffset = -0.6f;  // distance from one plane on the deck to the next; negative: the next is behind
    float FlyInterval = 0.5f;
    Curve FlyCurve;  // the plane's height along its way, as a share of MaxHeight
    FIELDS_AND_BASE(SkillCloseUpAnimConfig, PlaneTakeOffDuration, MaxForwardDistance, MaxHeight, PositionOffset,
                    FlyInterval, FlyCurve)
};

struct AirPlaneSkillCloseupConfig : SkillCloseupConfigBase {
    AirPlaneSkillCloseUpAnimConfig PlaneAnimConfig;
    FIELDS_AND_BASE(SkillCloseupConfigBase, PlaneAnimConfig)

private:
    struct Airplane {
        Ref<AirPlaneInstanceController> controller;
        Vector3 originalModelScale{1};
    };

    void OnInit(Callback<void()> onInitEnd) override;
    void OnSkillCloseupAnimStart() override;
    void OnSkillCloseupAnimEnd() override;
    AttackWeaponType AirplaneType() const;
    void PutOnDeck(AirPlaneInstanceController& plane, SceneObject* mount);
    void TakeOff(SceneObject& plane, float delay);

    std::vector<Airplane> mAirplaneList;
    int mLauncherCount = 0;
};
