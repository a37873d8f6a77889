#include "scenes/lobby_buildings.h"

#include "engine/render/camera.h"
#include "engine/screen.h"
#include "framework/global_define.h"
#include "scenes/lobby_camera_controller.h"

namespace {

void TweenColor(BuildingMaterialConfig& group, const Color& to, float duration, Callback<void()> onEnd = {}) {
    if (group.tween) group.tween->Kill();
    const auto id = ShaderPropertyId("_BaseColor");
    const Color from = group.pressed->GetColor(id);
    group.tween =
        &TweenValue(Vector4(from.r, from.g, from.b, from.a), Vector4(to.r, to.g, to.b, to.a), duration,
                    Unguarded([material = group.pressed, id](const Vector4& color) { material->Set(id, color); }))
             .OnComplete(std::move(onEnd));
}

void Wear(const BuildingMaterialConfig& group, const std::shared_ptr<Material>& material) {
    for (const Ref<MeshRenderer>& renderer : group.MeshRenderers)
        if (renderer) renderer->materials = {material};
}

}  // namespace

void BuildingMaterialCollector::SetPressed(bool pressed, const Color& color, float duration) {
    if (pressed == mPressed) return;
    mPressed = pressed;
    for (BuildingMaterialConfig& group : MaterialConfigs) {
        if (!group.BaseMaterial) continue;
        if (pressed) {
            group.pressed = std::make_shared<Material>(*group.BaseMaterial);
            group.pressed->Set("_BaseColor", Color());
            Wear(group, group.pressed);
            TweenColor(group, color, duration);
        } else {
            TweenColor(group, Color(), duration, Guard(this, [&group] { Wear(group, group.BaseMaterial); }));
        }
    }
}

void BuildingMaterialCollector::OnDestroy() {
    for (const BuildingMaterialConfig& group : MaterialConfigs)
        if (group.tween) group.tween->Kill();
}

void BuildingConfig::Start() {
    if (!UIPoint) UIPoint = &Owner();
}

std::optional<CameraFocusInfo> BuildingConfig::GetCameraFocusInfo() const {
    if (!CameraFocusPoint) return std::nullopt;
    return CameraFocusInfo{CameraFocusPoint->Position(), CameraFocusPoint->Rotation(), CameraFocusFov};
}

void BuildingConfig::AddPressedHighlightEffect() {
    const LobbyBuildings* buildings = LobbyBuildings::Instance();
    if (materialCollector && buildings)
        materialCollector->SetPressed(true, buildings->BuildingPressedColor, buildings->BuildingPressedTweenDuration);
}

void BuildingConfig::RemovePressedHighlightEffect() {
    const LobbyBuildings* buildings = LobbyBuildings::Instance();
    if (materialCollector && buildings)
        materialCollector->SetPressed(false, {}, buildings->BuildingPressedTweenDuration);
}

BuildingConfig* LobbyBuildings::GetBuildingConfig(int cfgId) const {
    for (const Ref<BuildingConfig>& building : Buildings)
        if (building && building->CfgId == cfgId) return building;
    return nullptr;
}

void LobbyBuildings::UpdateBuildingsScreenPosition() {
    for (const Ref<BuildingConfig>& building : Buildings)
        if (building) building->UIScreenPosition = GetUIScreenPosition(*building);
}

Vector2 LobbyBuildings::GetUIScreenPosition(const BuildingConfig& building) const {
    const auto* lobby = LobbyCameraController::Instance();
    const Camera* camera = lobby ? lobby->MainCamera() : nullptr;
    if (!camera || !building.UIPoint) return GlobalDefine::OUT_SCREEN_VIEW_POS;
    const Vector3 point = camera->WorldToScreen(building.UIPoint->Position());
    return {point.x, Screen::Instance().height - point.y};
}
