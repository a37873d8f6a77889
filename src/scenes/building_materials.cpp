/*
 * Changes the look of a building while it is in a state such as pressed. The collector passes each
 * state change to its groups, and a group's controller for that state swaps the renderers'
 * material and fades its colour. The collector also keeps the active states in order, the latest
 * last, so that removing one can bring back the one before.
 */
#include "scenes/building_materials.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"
#include "engine/tween.h"

void BuildingMaterialController::Init(BuildingMaterialState state, BuildingMaterialConfig& config) {
    mState = state;
    // Only the address is kept, so the config must stay in place as long as the controller is
    // used.
    mConfig = &config;
}

// --- Pressed

void BuildingPressedMaterialController::Init(BuildingMaterialState state, BuildingMaterialConfig& config) {
    BuildingMaterialController::Init(state, config);
    // A copy of its own lets the colour change without affecting other users of the base material.
    // Without a base material the controller does nothing.
    if (config.BaseMaterial) mReplacedMaterial = std::make_shared<Material>(*config.BaseMaterial);
}

void BuildingPressedMaterialController::AddState() {
    if (!mReplacedMaterial) return;
    mReplacedMaterial->Set("_BaseColor", Color());
    TweenColor(mPressedColor);
    Wear(mReplacedMaterial);
}

void BuildingPressedMaterialController::RemoveState() {
    // The base material returns only when the fade has ended; swapping earlier would cut the fade
    // off.
    if (mReplacedMaterial) TweenColor(Color(), Guard(this, [this] { Wear(mConfig->BaseMaterial); }));
}

void BuildingPressedMaterialController::Destroy() { mReplacedMaterial = nullptr; }

void BuildingPressedMaterialController::TweenColor(const Color& to, Callback<void()> onEnd) {
    // Tweens of one controller write to the same material, so an older one must stop before the
    // next begins.
    Tweens::Instance().KillAllOf(this);
    const auto id = ShaderPropertyId("_BaseColor");
    // Starting from the current colour lets a release during the fade continue without a jump.
    const Color from = mReplacedMaterial->GetColor(id);
    TweenValue(Vector4(from.r, from.g, from.b, from.a), Vector4(to.r, to.g, to.b, to.a), mTweenColorDuration,
               Unguarded([material = mReplacedMaterial, id](const Vector4& color) { material->Set(id, color); }))
        .SetTarget(this)
        .OnComplete(std::move(onEnd));
}

void BuildingPressedMaterialController::Wear(const std::shared_ptr<Material>& material) const {
    // Replaces the renderer's whole list, leaving exactly one material.
    for (const Ref<MeshRenderer>& renderer : mConfig->MeshRenderers)
        if (renderer) renderer->materials = {material};
}

// --- A group

BuildingMaterialController* BuildingMaterialConfig::GetBuildingMaterialState(BuildingMaterialState state) const {
    const auto found = mBuildingMaterialControllers.find(state);
    return found == mBuildingMaterialControllers.end() ? nullptr : found->second.get();
}

void BuildingMaterialConfig::DestroyMaterialControllers() {
    for (const auto& [state, controller] : mBuildingMaterialControllers) controller->Destroy();
    mBuildingMaterialControllers.clear();
}

// --- A building

void BuildingMaterialCollector::Awake() {
    for (BuildingMaterialConfig& group : MaterialConfigs)
        group.AddMaterialController<BuildingPressedMaterialController>(BuildingMaterialState::Pressed);
}

void BuildingMaterialCollector::OnDestroy() {
    for (BuildingMaterialConfig& group : MaterialConfigs) group.DestroyMaterialControllers();
}

void BuildingMaterialCollector::AddState(BuildingMaterialState state) {
    // A state that is already active moves to the end instead of appearing twice: pressing A again
    // turns A, B into B, A.
    std::erase(mStates, state);
    mStates.push_back(state);
    for (const BuildingMaterialConfig& group : MaterialConfigs)
        if (auto* controller = group.GetBuildingMaterialState(state)) controller->AddState();
}

void BuildingMaterialCollector::RemoveState(BuildingMaterialState state) {
    // Removing a state that isn't active must not start a fade.
    if (std::erase(mStates, state) == 0) return;
    for (const BuildingMaterialConfig& group : MaterialConfigs)
        if (auto* controller = group.GetBuildingMaterialState(state)) controller->RemoveState();
    // With A and B active, removing B applies A again, even though A was never removed.
    if (!mStates.empty()) AddState(mStates.back());
}

void BuildingMaterialCollector::SetPressedMaterialController(const Color& color, float duration) {
    // Groups without a pressed controller are passed over, because dynamic_cast turns null into
    // null.
    for (const BuildingMaterialConfig& group : MaterialConfigs)
        if (auto* pressed = dynamic_cast<BuildingPressedMaterialController*>(
                group.GetBuildingMaterialState(BuildingMaterialState::Pressed))) {
            pressed->SetPressedColor(color);
            pressed->SetTweenColorDuration(duration);
        }
}

GATHERED(TextTypes& types) { types.AddComponent<BuildingMaterialCollector>("BuildingMaterialCollector"); }
