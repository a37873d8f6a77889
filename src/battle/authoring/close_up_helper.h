// Plays a camera clip without a battle, in a scene with two ships, for the clip's author.
#pragma once

#include "battle/camera/camera_clip.h"
#include "battle/ships/ship_config.h"
#include "framework/assets/asset_load_kit.h"

class CloseUpHelper : public Component {
public:
    bool IsEnemy = false;
    CameraLookAtPointType ShipLookAtPoint = CameraLookAtPointType::ShipCenter;
    Ref<::ShipConfig> ShipConfig, TargetShipConfig;
    Ref<BattleCameraClipController> CameraClipController;
    std::vector<Ref<::ShipConfig>> AdditionalTargets;
    FIELDS(IsEnemy, ShipLookAtPoint, ShipConfig, TargetShipConfig, CameraClipController, AdditionalTargets)

    Task<> RunSkillCloseupAnim();
    Task<> RunCriticalAttackAnim();
    void AddTarget1() const { AddTarget(0); }
    void AddTarget2() const { AddTarget(1); }

    void Start() override;
    void OnDestroy() override { mLoader.Dispose(); }

private:
    bool CanRun(CameraAnimationType kind) const;
    Task<> LoadWeapons();
    void AddTarget(size_t index) const;

    std::vector<Ref<::ShipConfig>> mIsWeaponLoadedList;
    bool mIsInitialized = false, mIsLoadingWeapon = false;
    AssetLoadKit mLoader;
};
