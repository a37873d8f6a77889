// The stage for summons, fusions and builds: a hall with chests, and the open sea, where a new ship is presented.
#pragma once

#include <map>

#include "base/task.h"
#include "battle/ships/ship_config.h"
#include "engine/scene/mono_singleton.h"

class Animator;
class Camera;
class LobbyShipLoader;
class SceneGameObjectActive;
class ShipItemData;
class VirtualCamera;

enum class GachaSummonAnimType { None, BagIdle, BagBroken, ShipShow };

struct GachaShipConfig {
    ShipSizeTypeEnum SizeTypeEnum = ShipSizeTypeEnum::ShipSizeL;
    float Fov = 0;
    std::string ShipHeadEffectPath;
    FIELDS(SizeTypeEnum, Fov, ShipHeadEffectPath)
};

class GachaSceneManager : public MonoSingleton<GachaSceneManager> {
public:
    static constexpr const char* GachaSceneName = "GachaScene_2";
    using Objects = std::vector<Ref<SceneObject>>;

    Objects GachaBags, GachaOpenBags;        // by bag index
    Objects ShipRarityMaps, FragmentEffect;  // by rarity, from 1
    Objects AnimToggleParts;
    std::vector<GachaShipConfig> ShipConfigs;
    Ref<SceneObject> BagIdle, BagBroken, ShipShow, ShipFusionBg, ShipPoint, AimTarget, FragmentShipRoot, FragmentRoot;
    Ref<Camera> MainCamer;
    Ref<VirtualCamera> ShipVirtualCamera, FragmentVirtualCamera;
    Ref<SceneGameObjectActive> SceneObjectActive;
    Ref<Animator> GachaAnim;  // if null, the lobby's stage presents new ships
    std::vector<Ref<LodController>> SceneShipLods;
    float FogDistanceScale = 1;

    // Durations in seconds.
    float BagBrokenAnimLength = 0, ShipShowAnimLength = 0;
    float PreGachaAnimLength = 5.5f, GotShipAnimLength = 8, AnimExtraDelay = 0.5f;
    float WeaponAnimDelay = 1, WeaponPreAnimDelay = 0.5f;
    float DefaultIntervalTime = 0.6f, InternalTimeAfterSkip = 0.15f, InternalTimeAfterShowUp = 0.5f;
    float LowRarityChangeTime = 0.5f, HighRarityChangeTime = 0.5f, InternalTimeCurShip = 0.5f;

    FIELDS(GachaBags, GachaOpenBags, ShipRarityMaps, FragmentEffect, AnimToggleParts, ShipConfigs, BagIdle, BagBroken,
           ShipShow, ShipFusionBg, ShipPoint, AimTarget, FragmentShipRoot, FragmentRoot, MainCamer, ShipVirtualCamera,
           FragmentVirtualCamera, SceneObjectActive, GachaAnim, SceneShipLods, FogDistanceScale, BagBrokenAnimLength,
           ShipShowAnimLength, PreGachaAnimLength, GotShipAnimLength, AnimExtraDelay, WeaponAnimDelay,
           WeaponPreAnimDelay, DefaultIntervalTime, InternalTimeAfterSkip, InternalTimeAfterShowUp, LowRarityChangeTime,
           HighRarityChangeTime, InternalTimeCurShip)

    // --- The hall
    void ShowBag(int index) const;
    void PlayAnim(GachaSummonAnimType animType, Callback<void()> onCompleted = {});  // never calls back for None
    void SetRootPositionByUI(float x, float y) const;  // moves the bags to this point, in pixels from the top left
    void ToggleGachaBackground(bool bActive) const;
    void ToggleFusionBackground(bool bActive) const;
    void ToggleFogSetting(bool isOn, bool isIndoor) const;

    // --- The show. Without an animator these do nothing and never call back.
    bool UseGachaAnim() const { return GachaAnim; }
    void PlayPreGachaAnim(int shipRarity, Callback<void()> onCompleted);
    Task<> PrepareShip(std::shared_ptr<ShipItemData> ship);  // preloads the ship while the chest opens
    Task<> PlayGotShipAnim(std::shared_ptr<ShipItemData> ship, Callback<void()> onCompleted, bool useLoopAnim = false,
                           bool isClearDict = true, bool extraDelay = false, Callback<void()> onFinishLoaded = {});
    void ResetGachaAnim() const;
    void ToggleOnlyShip(int shipId) const;
    void ClearShips();

    // --- A ship of the lobby's stage. Positions depend on the size of its mesh.
    void PlaceShip(SceneObject& ship) const;
    void FrameShip(const LobbyShipLoader& loader) const;  // positions the ship and its camera
    void SetShipRarity(int rarity) const;
    void SetShipCameraPos(float x, float y, float z) const;
    void SetShipCamera(ShipSizeTypeEnum sizeTypeEnum) const;
    void SpawnShipHeadEffect(ShipSizeTypeEnum sizeTypeEnum, SceneObject* effectPosition) const;
    const GachaShipConfig* GetGachaShipConfig(ShipSizeTypeEnum sizeTypeEnum) const;  // null if there is none

    // --- A hull of fragments
    void SetFragmentActive(bool active) const;
    void PlayFragmentEffect(int rarity) const;  // rarity 0 shows no effect
    void SetFragmentShipCameraPos(float x, float y, float z) const;
    void SetFragmentShipCamera(ShipSizeTypeEnum sizeTypeEnum) const;

    void Start() override;

private:
    struct ShownShip;
    struct Preparation;

    void ReleaseOnDestroy() override;
    void CallAfter(float seconds, Callback<void()> call);
    Task<ShownShip*> LoadShip(std::shared_ptr<ShipItemData> ship);
    void FireSalute(ShownShip& ship);

    std::map<int, std::shared_ptr<ShownShip>> mCurrentLoadedShipDict;  // by ShipCfgId
    std::shared_ptr<Preparation> mPreparing;
};

class GachaSceneLightManager : public MonoSingleton<GachaSceneLightManager> {
public:
    Ref<SceneObject> ReflectionProbe, NormalLight, FragmentLight;
    FIELDS(ReflectionProbe, NormalLight, FragmentLight)

    void SetFragmentLightActive(bool active) const;
};

class GachaScene2LightManager : public MonoSingleton<GachaScene2LightManager> {
public:
    Ref<SceneObject> InDoorLight, OutDoorLight;
    FIELDS(InDoorLight, OutDoorLight)

    void ToggleLight(bool isInDoor) const;
};
