// Flight paths of projectiles and timing of attacks: …/AttackEffect/ProjectileFlyConfig/<name>.asset. Skills and their
// components refer to them in the column `projectile_config`. Times are in seconds, speeds in units per second.
#pragma once

#include <string>
#include <vector>

#include "base/names.h"
#include "battle/data/catmull_rom_curve.h"
#include "engine/assets/asset.h"
#include "engine/math.h"

class SceneObject;

enum class EProjectileType { GunBullet, Torpedo, Missile, AirPlane, Laser };

struct ProjectileMoveConfigBase : DataAsset {
    int ShootBulletCount = 0;           // maximum number of bullets per target; 0: no maximum
    float AttackTargetInterval = 0.3f;  // seconds until the next target is attacked
    float AttackInterval = 0.3f;        // seconds after each volley
    float ProjectileSpeed = 30;
    bool GunShootOneByOne = false;
    FIELDS(ShootBulletCount, AttackTargetInterval, AttackInterval, ProjectileSpeed, GunShootOneByOne)

    virtual EProjectileType ProjectileType() const = 0;

    // Returns the time until the projectile hits a moving target. Despite its name, sourceToTargetShipDir points from
    // the target to the shooter.
    virtual float CalculateProjectileMoveTime(const Vector3& sourceToTargetShipDir, const Vector3& shipSpeed) const;
    static float CalculateProjectileMoveDistance(const Vector3& sourceToTargetShipDir, const Vector3& shipSpeed,
                                                 float projectileSpeed);
    float PredictedMoveTime() const { return mPredictedMoveTime; }  // latest result of CalculateProjectileMoveTime

protected:
    mutable float mPredictedMoveTime = 0;
};

struct ParabolaMoveParameter {
    float RandomFlyTime = 0.2f;
    float DragForce = 0.1f;
    float BulletMaxHeightRatio = 0.2f;  // maximum height as a share of the distance
    FIELDS(RandomFlyTime, DragForce, BulletMaxHeightRatio)
};

struct GunBulletMoveConfig : ProjectileMoveConfigBase {
    ::ParabolaMoveParameter ParabolaMoveParameter;
    FIELDS_AND_BASE(ProjectileMoveConfigBase, ParabolaMoveParameter)

    EProjectileType ProjectileType() const override { return EProjectileType::GunBullet; }
};

struct TorpedoMoveConfig : ProjectileMoveConfigBase {
    float BulletShootInterval = 0;  // seconds between torpedoes of one launcher
    float TorpedoDropTime = 0.5f, TorpedoDropHorizontalDistance = 0.3f, TorpedoDiveDistance = 5;
    FIELDS_AND_BASE(ProjectileMoveConfigBase, BulletShootInterval, TorpedoDropTime, TorpedoDropHorizontalDistance,
                    TorpedoDiveDistance)

    EProjectileType ProjectileType() const override { return EProjectileType::Torpedo; }
};

ENUM(EMissileFlyType, StraightForward, Parabola, Homing)

struct StraightForwardMoveParameter {
    float Accelerate = 5, StartSpeed = 40;
    FIELDS(Accelerate, StartSpeed)
};

struct HomingMoveParameter {
    float StartSpeed = 0;
    Vector2 RandomAngle{0, 0};  // minimum and maximum degrees off the launcher's direction
    float ForwardDelayTime = 0.5f, ForwardDelayRandom = 0.2f;  // seconds before the missile turns toward the target
    FIELDS(StartSpeed, RandomAngle, ForwardDelayTime, ForwardDelayRandom)
};

struct MissileMoveConfig : ProjectileMoveConfigBase {
    EMissileFlyType FlyType = EMissileFlyType::StraightForward;
    StraightForwardMoveParameter StraightForwardParameter;
    ::ParabolaMoveParameter ParabolaMoveParameter;
    ::HomingMoveParameter HomingMoveParameter;
    float BulletShootInterval = 0;
    FIELDS_AND_BASE(ProjectileMoveConfigBase, FlyType, StraightForwardParameter, ParabolaMoveParameter,
                    HomingMoveParameter, BulletShootInterval)

    EProjectileType ProjectileType() const override { return EProjectileType::Missile; }
    float CalculateProjectileMoveTime(const Vector3& sourceToTargetShipDir, const Vector3& shipSpeed) const override;
};

struct LaserProjectileConfig : ProjectileMoveConfigBase {
    EProjectileType ProjectileType() const override { return EProjectileType::Laser; }
    float CalculateProjectileMoveTime(const Vector3&, const Vector3&) const override { return 0; }
};

ENUM(AirPlaneAttackType, GoForward, GoForwardAndDown, GoCrossAndDown, NoHostGoForward, NoHostGoForwardAndDown)

struct AirPlaneMoveConfig : ProjectileMoveConfigBase {
    static constexpr float MIN_DISTANCE = 50, FORMATION_START_POS_DIS_RATIO = 0.3f, FLYOUT_DISTANCE = 6;

    float PlaneFlySpeed = 28;
    AirPlaneAttackType PlaneAttackType = AirPlaneAttackType::GoForwardAndDown;
    float FlyHeight = 20, AttackDownHeight = 6, AfterAttackDownHeightOffset = 0, TakeOffDistance = 10;
    // Distance left to the target when the plane attacks (x) and starts to dive (y), as shares of the whole distance.
    Vector2 AttackDownDistanceRangeRatio{0, 0.5f};
    int FormationRowCount = 5;  // number of cells in a row
    Vector2 PlanePadding{3, 3};
    // For each cell, row by row: the number of its plane, from 1; 0 if it is empty.
    std::vector<int> FormationPositions;
    CatmullRomCurveSegment FlyCurveSegmentInfo;
    FIELDS_AND_BASE(ProjectileMoveConfigBase, PlaneFlySpeed, PlaneAttackType, FlyHeight, AttackDownHeight,
                    AfterAttackDownHeightOffset, TakeOffDistance, AttackDownDistanceRangeRatio, FormationRowCount,
                    PlanePadding, FormationPositions, FlyCurveSegmentInfo)

    EProjectileType ProjectileType() const override { return EProjectileType::AirPlane; }
    float CalculateProjectileMoveTime(const Vector3& sourceToTargetShipDir, const Vector3& shipSpeed) const override;

    float AttackDownDistanceRatio() const { return AttackDownDistanceRangeRatio.x; }
    float AttackDistanceRatio() const { return AttackDownDistanceRangeRatio.y; }

    void OnLoaded() override;

    // --- Path of one plane
    static void GetCurveDir(const SceneObject& selfTrans, const Vector3& targetPosition, Vector3& normalizedTargetDir,
                            float& distanceToTarget);
    CatmullRomCurve& GenerateFlyCurveNoAlloc(CatmullRomCurve& curve, const SceneObject& selfTrans,
                                             const Vector3& targetPosition, const Vector3& normalizedTargetDir,
                                             float distanceToTarget, int indexInFormation) const;
    SegmentInfo GetSegmentInfo(float t) const { return FlyCurveSegmentInfo.GetSegmentInfo(t); }

    // --- Shares of the flight; 1 if the curve has no such point
    float GetFormationInPositionT() const { return PointT(3); }
    float GetStartDiveT() const { return PointT(std::ssize(FlyCurveSegmentInfo.ControlPointT) - 4); }
    float GetAttackT() const { return PointT(std::ssize(FlyCurveSegmentInfo.ControlPointT) - 3); }

    // --- The formation; zero if no cell contains the plane
    Vector3 GetPositionByIndex(int index) const;  // the plane's offset from the formation's middle; `index` starts at 0
    Vector2 GetInFormationZoffset(int index) const;
    int GetPlanePosition(int number) const;

private:
    void LayOutCurve(CatmullRomCurve& curve, const Vector3& start, const Vector3& forward, const Vector3& target,
                     const Vector3& direction, float distance, const Vector3& offset) const;
    float PointT(std::ptrdiff_t point) const;
    int CellOf(int number) const;
};

std::string ProjectileConfigPath(const std::string& name);
