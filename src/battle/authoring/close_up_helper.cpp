#include "battle/authoring/close_up_helper.h"

#include "base/gathered.h"
#include "battle/rules/batch.h"
#include "framework/assets/version_update.h"

void CloseUpHelper::Start() {
    try {
        InitializeVersions();
    } catch (const std::exception& error) {
        return LogError("Failed to initialize Runtime with error: {}", error.what());
    }
    mIsInitialized = true;
    if (CameraClipController) CameraClipController->Owner().SetActive(false);
}

bool CloseUpHelper::CanRun(CameraAnimationType kind) const {
    return mIsInitialized && !mIsLoadingWeapon && ShipConfig && CameraClipController &&
           CameraClipController->CamAnimType == kind;
}

Task<> CloseUpHelper::LoadWeapons() {
    mIsLoadingWeapon = true;
    Batch loads;
    for (::ShipConfig* ship : {ShipConfig, TargetShipConfig}) {
        if (!ship || std::ranges::any_of(mIsWeaponLoadedList, [=](const ::ShipConfig* each) { return each == ship; }))
            continue;
        mIsWeaponLoadedList.emplace_back(ship);
        ship->LoadWeaponAndAttachments(mLoader, 0, 1, loads.Join());
    }
    co_await loads.Ended();
    mIsLoadingWeapon = false;
    ShipConfig->ResetGunRotation(0);
}

Task<> CloseUpHelper::RunSkillCloseupAnim() {
    if (!CanRun(CameraAnimationType::SkillCloseup)) co_return;
    co_await LoadWeapons();
    SceneObject* point = ShipConfig->CameraLookAtPointList.GetLookAtTrans(ShipLookAtPoint, true);
    CameraClipController->PlayCameraClipAndSkillCloseupAnim(!IsEnemy, point, point, {}, *ShipConfig, nullptr);
}

Task<> CloseUpHelper::RunCriticalAttackAnim() {
    if (!CanRun(CameraAnimationType::CameraLookAt) || !TargetShipConfig) co_return;
    co_await LoadWeapons();
    SceneObject *attacker = &ShipConfig->Trans(), *attacked = &TargetShipConfig->Trans();
    if (IsEnemy) std::swap(attacker, attacked);
    BattleCameraClipController& clip = *CameraClipController;
    SceneObject* parent = clip.ParentTarget == CameraTargetType::TargetShip ? attacker : attacked;
    if (clip.ParentTarget == CameraTargetType::SkillTargetGroup) parent = nullptr;
    clip.PlayCameraClip(!IsEnemy, parent, attacked, true, {});
    clip.AddTargetToTargetGroup(attacked);
    clip.AddTargetToTargetGroup(attacker);
}

void CloseUpHelper::AddTarget(size_t index) const {
    if (CameraClipController && index < AdditionalTargets.size() && AdditionalTargets[index])
        CameraClipController->AddTargetToTargetGroup(&AdditionalTargets[index]->Trans());
}

GATHERED(TextTypes& types) { types.AddComponent<CloseUpHelper>("CloseUpHelper"); }
