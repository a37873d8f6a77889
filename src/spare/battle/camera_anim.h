// Small moves of a camera for effects and tools: aside, towards a target, in with the lens, a shake; and a restless
// orbit.
#pragma once

#include "engine/render/camera.h"
#include "engine/rig/clip_cameras.h"
#include "engine/tween.h"

// One channel of such a move.
struct CameraAnimSetting : Tracked {
    enum class AnimState { NONE, WAIT_TO_PLAY, FADEIN, IDLE, FADEOUT };

    float Delay = 0, FadeInTime = 0, FadeOutTime = 0;
    FIELDS(Delay, FadeInTime, FadeOutTime)

    AnimState CurState = AnimState::NONE;
    Ref<Tween> CurTweener;
    float OriginalFov = 0;

    bool IsPlaying() const { return CurState != AnimState::NONE; }
    // Each takes the place of the tween that runs.
    void FadeIn(Tween& tween, Callback<void()> onStart = {});
    void FadeOut(Tween& tween);
    void Kill();
};

struct BattleCameraAnim {
    bool CameraMoveEnabled = false, LookAtAnimEnabled = false, FovAnimEnabled = false, ShakeEnabled = false;
    CameraAnimSetting MoveAnimSetting, LookAtAnimSetting, FovAnimSetting, ShakeAnimSetting;
    Vector3 CameraMoveOffset{0};  // in the world
    float LookAtPercentage = 1;   // of the way from where it looks now to the target
    float CameraFovScale = 1;
    Vector3 ShakeStrength{1};
    float ShakeDuration = 0.5f;
    FIELDS(CameraMoveEnabled, LookAtAnimEnabled, FovAnimEnabled, ShakeEnabled, MoveAnimSetting, LookAtAnimSetting,
           FovAnimSetting, ShakeAnimSetting, CameraMoveOffset, LookAtPercentage, CameraFovScale, ShakeStrength,
           ShakeDuration)

    // A channel that lacks its object is passed over. It holds its end until EndAnim.
    void BeginAnim(SceneObject* trans, Camera* cam, const SceneObject* lookAtTarget);
    void EndAnim(SceneObject* trans, Camera* cam);
    void StopAnim();  // all that runs is at its end at once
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

// Beside an OrbitCamera: whenever that has come round to the start of its circle, it jumps to one of these places.
class FilmOrbit : public Component {
public:
    std::vector<OrbitMoveConfig> OrbitMoveConfigList;
    FIELDS(OrbitMoveConfigList)

    void Awake() override { mOrbital = Owner().GetComponent<OrbitCamera>(); }
    void Update() override;

private:
    Ref<OrbitCamera> mOrbital;
};
