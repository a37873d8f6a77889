/*
 * Switches the prepared objects, cameras, lights and fog of the summon stage. Most methods only
 * show one object of a list or start an animation, and completion is reported by timers with
 * configured lengths, not by the animations themselves. Ship framing combines a camera position
 * derived from the mesh size with a field of view looked up by size type. Fog lives in global
 * render settings, so it is switched off again when the stage resets or is destroyed.
 */
#include "scenes/gacha/gacha_scene_manager.h"

#include <algorithm>

#include "base/gathered.h"
#include "battle/weapons/pooled_effects.h"
#include "engine/motion/animator.h"
#include "engine/motion/object_tweens.h"
#include "engine/render/camera.h"
#include "engine/render/render_settings.h"
#include "engine/rig/virtual_camera.h"
#include "engine/scene/object_tools.h"
#include "engine/scene/prefab.h"
#include "engine/screen.h"
#include "framework/assets/asset_paths.h"
#include "framework/scene/scene_game_object_active.h"
#include "scenes/ships/lobby_ship_loader.h"

namespace {

constexpr float kFragmentCameraSeconds = 0.5f;

// An index outside the list hides every object, which callers use to show nothing: rarity 0
// becomes index -1.
void ShowOnly(const GachaSceneManager::Objects& objects, int index) {
    for (int i = 0; i < std::ssize(objects); ++i) SetShown(objects[i], i == index);
}

// Scales the camera's offset with the ship, so that large and small hulls are framed alike. A mesh
// of 10 x 8 x 40 gives (-5, 2, 14).
Vector3 CameraPlaceFor(float x, float y, float z) { return {-0.5f * x, 0.25f * y, 0.35f * z}; }

}  // namespace

void GachaSceneManager::Start() {
    PlayAnim(GachaSummonAnimType::BagIdle);
    PlayFragmentEffect(0);
    for (LodController* lod : SceneShipLods)
        if (lod) lod->FixedLodIndex = 0;
    // Wait until the additive scene with the lights is loaded, because it changes the fog.
    DelayedCall(0.5f, Guard(this, [this] { ToggleFogSetting(false, true); })).SetRealTime();
}

// The render settings are shared with other scenes, so fog left on by a ship's presentation would
// otherwise outlast this one.
void GachaSceneManager::ReleaseOnDestroy() {
    ClearShips();
    ToggleFogSetting(false, true);
}

// The guard ties the call to this manager. Unlike the delay in Start, this one isn't set to real
// time.
void GachaSceneManager::CallAfter(float seconds, Callback<void()> call) {
    DelayedCall(seconds, Guard(this, [call] { call(); }));
}

// --- The hall

void GachaSceneManager::ShowBag(int index) const {
    ShowOnly(GachaBags, index);
    ShowOnly(GachaOpenBags, index);
}

void GachaSceneManager::PlayAnim(GachaSummonAnimType animType, Callback<void()> onCompleted) {
    using Type = GachaSummonAnimType;
    // Without the idle bag there is nothing to switch or wait for, so the callback runs at once
    // and the caller's sequence goes on.
    if (!BagIdle) return onCompleted();
    SetShown(BagIdle, animType == Type::BagIdle);
    SetShown(BagBroken, animType == Type::BagBroken);
    SetShown(ShipShow, animType == Type::ShipShow);
    if (animType == Type::BagIdle) onCompleted();
    // The length must match the effect on the object, because nothing here asks whether it has
    // finished.
    if (animType == Type::BagBroken) CallAfter(BagBrokenAnimLength, onCompleted);
    if (animType == Type::ShipShow) CallAfter(ShipShowAnimLength, onCompleted);
}

void GachaSceneManager::SetRootPositionByUI(float x, float y) const {
    if (!MainCamer) return;
    // The distance from the camera to the plane z = 0, for a camera that looks along +z: at z =
    // -10 the depth is 10. The bags get the x found at this depth and keep their own y and z.
    const float depth = -MainCamer->Owner().Position().z;
    const float worldX = MainCamer->ScreenToWorld({x, static_cast<float>(Screen::Instance().height) - y, depth}).x;
    for (const Objects* bags : {&GachaBags, &GachaOpenBags})
        for (SceneObject* bag : *bags)
            if (bag) bag->SetPosition({worldX, bag->Position().y, bag->Position().z});
}

void GachaSceneManager::ToggleGachaBackground(bool bActive) const {
    for (SceneObject* part : AnimToggleParts) SetShown(part, bActive);
}

void GachaSceneManager::ToggleFusionBackground(bool bActive) const { SetShown(ShipFusionBg, bActive); }

void GachaSceneManager::ToggleFogSetting(bool isOn, bool isIndoor) const {
    RenderSettings& look = RenderSettings::Instance();
    look.fog = isOn;
    look.fogMode = FogMode::Linear;
    look.fogColor = isIndoor ? Color{0.071f, 0.2f, 0.22f, 1} : Color{0.651f, 0.761f, 0.855f, 1};
    // The scale stretches both distances: outdoors, a scale of 2 gives fog from 16 to 60. Colour
    // and distances are written even when the fog is switched off.
    look.fogStart = (isIndoor ? 10 : 8) * FogDistanceScale;
    look.fogEnd = (isIndoor ? 50 : 30) * FogDistanceScale;
}

// --- The show

void GachaSceneManager::PlayPreGachaAnim(int shipRarity, Callback<void()> onCompleted) {
    if (!GachaAnim) return;
    // The rarity is part of the trigger's name, so the animator needs one for each rarity passed
    // in, such as PlayRarity3.
    GachaAnim->SetTrigger(fmt::format("PlayRarity{}", shipRarity));
    CallAfter(PreGachaAnimLength, std::move(onCompleted));
}

void GachaSceneManager::ResetGachaAnim() const {
    if (!GachaAnim) return;
    GachaAnim->SetTrigger("Reset");
    // Restores the indoor light and clears the fog, both of which PlayGotShipAnim changes for the
    // open sea. Loaded ships stay until ClearShips.
    if (const auto* lights = GachaScene2LightManager::Instance()) lights->ToggleLight(true);
    ToggleFogSetting(false, true);
}

// --- A ship of the lobby's stage

void GachaSceneManager::PlaceShip(SceneObject& ship) const {
    SetParentAndResetTrans(ship, ShipPoint);
    // The ship takes the layer of its anchor, children included. LoadShip may replace this layer
    // afterwards, so it calls PlaceShip first.
    SetLayerRecursively(ship, ShipPoint->layer);
}

void GachaSceneManager::FrameShip(const LobbyShipLoader& loader) const {
    const ShipConfig* model = loader.ShipConfig();
    if (!model) return;
    PlaceShip(*loader.ShipGo());
    SetShipCameraPos(model->ShipMeshSize.x, model->ShipMeshSize.y, model->ShipMeshSize.z);
    SetShipCamera(model->ShipSizeType);
}

void GachaSceneManager::SetShipRarity(int rarity) const { ShowOnly(ShipRarityMaps, rarity - 1); }

void GachaSceneManager::SetShipCameraPos(float x, float y, float z) const {
    ShipVirtualCamera->Owner().SetPosition(CameraPlaceFor(x, y, z));
}

void GachaSceneManager::SetShipCamera(ShipSizeTypeEnum sizeTypeEnum) const {
    if (const GachaShipConfig* config = GetGachaShipConfig(sizeTypeEnum)) ShipVirtualCamera->fieldOfView = config->Fov;
}

void GachaSceneManager::SpawnShipHeadEffect(ShipSizeTypeEnum sizeTypeEnum, SceneObject* effectPosition) const {
    const GachaShipConfig* config = GetGachaShipConfig(sizeTypeEnum);
    if (!config || !GamePoolManager::PortPool()) return;
    // The effect arrives later and may be null. Its callback captures nothing, so it needs no
    // guard; it resets the transform to put the effect exactly on its parent.
    GamePoolManager::PortPool()->SpawnAsync(GetPathWithoutExt(config->ShipHeadEffectPath), effectPosition,
                                            SpawnPoolType::Default, Unguarded([](SceneObject* effect) {
                                                if (effect) ResetTrans(*effect);
                                            }));
}

// The result points into ShipConfigs, so it is valid only until that list changes. If a size type
// occurs twice, the first entry wins.
const GachaShipConfig* GachaSceneManager::GetGachaShipConfig(ShipSizeTypeEnum sizeTypeEnum) const {
    const auto found = std::ranges::find(ShipConfigs, sizeTypeEnum, &GachaShipConfig::SizeTypeEnum);
    return found == ShipConfigs.end() ? nullptr : &*found;
}

// --- A hull of fragments

void GachaSceneManager::SetFragmentActive(bool active) const {
    SetShown(FragmentRoot, active);
    if (const auto* lights = GachaSceneLightManager::Instance()) lights->SetFragmentLightActive(active);
}

void GachaSceneManager::PlayFragmentEffect(int rarity) const { ShowOnly(FragmentEffect, rarity - 1); }

void GachaSceneManager::SetFragmentShipCameraPos(float x, float y, float z) const {
    SceneObject& camera = FragmentVirtualCamera->Owner();
    // Stops an earlier move, so that two tweens don't pull at the camera. This also stops the
    // field of view tween, which has the same target, so call this method before
    // SetFragmentShipCamera, not after it.
    Tweens::Instance().KillAllOf(&camera);
    TweenLocalPosition(camera, CameraPlaceFor(x, y, z), kFragmentCameraSeconds);
}

void GachaSceneManager::SetFragmentShipCamera(ShipSizeTypeEnum sizeTypeEnum) const {
    const GachaShipConfig* config = GetGachaShipConfig(sizeTypeEnum);
    if (!config) return;
    VirtualCamera* const camera = FragmentVirtualCamera;
    TweenValue(camera->fieldOfView, config->Fov, kFragmentCameraSeconds,
               Guard(camera, [camera](float now) { camera->fieldOfView = now; }))
        .SetTarget(&camera->Owner());
}

// --- Lights

void GachaSceneLightManager::SetFragmentLightActive(bool active) const {
    // The normal light and the reflection probe go together; the fragment light replaces both.
    SetShown(ReflectionProbe, !active);
    SetShown(NormalLight, !active);
    SetShown(FragmentLight, active);
}

void GachaScene2LightManager::ToggleLight(bool isInDoor) const {
    SetShown(InDoorLight, isInDoor);
    SetShown(OutDoorLight, !isInDoor);
}

GATHERED(TextTypes& types) {
    types.AddComponent<GachaSceneManager>("GachaSceneManager");
    types.AddComponent<GachaSceneLightManager>("GachaSceneLightManager");
    types.AddComponent<GachaScene2LightManager>("GachaScene2LightManager");
}
