// An aircraft, which takes off, joins a formation and attacks, or is shot down.
#pragma once

#include "battle/presentation/particle_loops.h"
#include "battle/weapons/shells.h"

class AirPlaneInstanceController : public AntiAirTarget {
public:
    static constexpr float MAX_FLYOUT_TIME = 5;

    Ref<SceneObject> ModelRoot;
    Ref<MeshRenderer> PlaneModel;
    std::vector<Ref<SceneObject>> Trails;
    std::vector<Ref<SceneObject>> BulletSpawnPositions;
    std::string PlaneExplosionEffectPrefabPath, PlaneDroppingEffectPrefabPath;
    FIELDS(ModelRoot, PlaneModel, Trails, BulletSpawnPositions, PlaneExplosionEffectPrefabPath,
           PlaneDroppingEffectPrefabPath)

    // If destroyedRate is 1 or more, the plane is shot down before its attack; otherwise it is the chance of being shot
    // down afterwards. Each callback is called at most once.
    void TakeOff(const Vector3& targetPosition, const AirPlaneMoveConfig& moveConfig, int indexInFormation,
                 float delayedTime, float destroyedRate, Callback<void()> onAttackCallback,
                 Callback<void()> onFlyoutCallback, Callback<void()> onDestroyedCallback);

    void Awake() override;
    void OnEnable() override;
    void Update() override;
    void OnDestroy() override { mDroppingEffect.Dispose(); }

private:
    enum class State { Idle, OnCurve, FlyingOut, Dropping };
    struct Pose {
        Vector3 position, forward;
    };

    void SetPaces(int indexInFormation, float delayedTime);
    void FlyAlongCurve(float seconds);
    void FlyOut(float seconds);
    void StartDropping();
    void Drop(float seconds);
    Vector3 GetPlaneForward() const;
    Vector3 GetPlaneUp(const Vector3& forward) const;
    void AddPreviousPositionAndForward();

    State mState = State::Idle;
    float mStateTime = 0;
    Callback<void()> mOnAttack, mOnFlyout, mOnDestroyed;

    Ref<const AirPlaneMoveConfig> mMoveConfig;
    CatmullRomCurve mCurrentCurve;
    std::vector<Pose> mPrevious;  // the last three poses, oldest first
    float mTotalMoveTime = 0;
    // When the plane joins the formation, dives, attacks and is shot down, as shares of the flight time.
    float mInPositionT = 0, mStartDiveT = 0, mAttackT = 0, mDropT = 0;
    float mTimeScaleBeforeInPosition = 1, mTimeScaleAfterInPosition = 1;
    bool mIsInPosition = false, mDived = false;

    Vector3 mDropStartPos{0}, mDropHorizontalSpeed{0};
    float mDropRotateSpeed = 0;
    ParticleLoopEmitter mDroppingEffect;
    Ref<ParticleEffectsEmitter> mExplosionEmitter;
};
