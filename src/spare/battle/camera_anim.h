// Small camera animations for effects and tools: move, look at a target, zoom and shake.
#pragma once

#include "engine/render/camera.h"
#include "engine/rig/clip_cameras.h"
#include "engine/tween.h"

struct CameraAnimSetting : Tracked {
    enum class AnimState { NONE, WAIT_TO_PLAY, FADEIN, IDLE, FADEOUT };

    float Delay = 0, FadeInTime = 0, FadeOutTime = 0;
    FIELDS(Delay, FadeInTime, FadeOutTime)

    AnimState CurState = AnimState::NONE;
    Ref<Tween> CurTweener;
    float OriginalFov = 0;

    bool IsPlaying() const { return CurState != AnimState::NONE; }
    // FadeIn and FadeOut replace the current tween.
    void FadeIn(Tween& tween, Callback<void()> onStart = {});
    void FadeOut(Tween& tween);
    void Kill();
};

struct BattleCameraAnim {
    bool CameraMoveEnabled = false, LookAtAnimEnabled = false, FovAnimEnabled = false, ShakeEnabled = false;
    CameraAnimSetting MoveAnimSetting, LookAtAnimSetting, FovAnimSetting, ShakeAnimSetting;
    Vector3 CameraMoveOffset{0};  // in world space
    float LookAtPercentage = 1;   // fraction of the way from the current aim to the target
    float CameraFovScale = 1;
    Vector3 ShakeStrength{1};
    float ShakeDuration = 0.5f;
    FIELDS(CameraMoveEnabled, LookAtAnimEnabled, FovAnimEnabled, ShakeEnabled, MoveAnimSetting, LookAtAnimSetting,
           FovAnimSetting, ShakeAnimSetting, CameraMoveOffset, LookAtPercentage, CameraFovScale, ShakeStrength,
           ShakeDuration)

    // The camera's final state stays until EndAnim().
    void BeginAnim(SceneObject* trans, Camera* cam, const SceneObject* lookAtTarget);
    void EndAnim(SceneObject* trans, Camera* cam);
    void StopAnim();  // completes all running animations immediately
    bool IsPlaying() const;
};

struct BattleCameraAnimConfig : DataAsset {
    BattleCameraAnim OnBulletCriticalHitAnim, OnTorpedoCriticalHitAnim, OnBomberCriticalHitAnim;
    FIELDS(OnBulletCriticalHitAnim, OnTorpedoCriticalHitAnim, OnBomberCriticalHitAnim)

    bool IsPlaying() const {
        return OnBulletCriticalHitAnim.IsPlaying() || OnTorpedoCriticalHitAnim.IsPlaying() ||
               OnBomberCriticalHitAnim.IsPlaying();
    }
};

struct OrbitMoveConfig {
    Vector3 FollowOffset{0};
    float XAxisOffset = 0;
    FIELDS(FollowOffset, XAxisOffset)
};

// Moves the OrbitCamera of the same object to a random configured position at the start of every circle.
class FilmOrbit : public Component {
public:
    std::vector<OrbitMoveConfig> OrbitMoveConfigList;
    FIELDS(OrbitMoveConfigList)

    void Awake() override { mOrbital = Owner().GetComponent<OrbitCamera>(); }
    void Update() override;

private:
    Ref<OrbitCamera> mOrbital;
};
