/*
 * Finds the port's buildings by id, tells where the camera should stand to show one, and projects
 * their button points onto the screen. LobbyBuildings hands the pressed colour and duration to the
 * material collectors once at its start; pressing a building afterwards only adds or removes a
 * state there. The projected positions are stored in each building and stay as they are until the
 * next update.
 */
#include "scenes/lobby_buildings.h"

#include "base/gathered.h"
#include "engine/render/camera.h"
#include "engine/scene/prefab.h"
#include "engine/screen.h"
#include "framework/settings/global_define.h"
#include "scenes/lobby_camera_controller.h"

void BuildingConfig::Start() {
    if (!UIPoint) UIPoint = &Owner();
}

std::optional<CameraFocusInfo> BuildingConfig::GetCameraFocusInfo() const {
    if (!CameraFocusPoint) return std::nullopt;
    return CameraFocusInfo{CameraFocusPoint->Position(), CameraFocusPoint->Rotation(), CameraFocusFov};
}

void BuildingConfig::AddPressedHighlightEffect() {
    if (materialCollector) materialCollector->AddState(BuildingMaterialState::Pressed);
}

void BuildingConfig::RemovePressedHighlightEffect() {
    if (materialCollector) materialCollector->RemoveState(BuildingMaterialState::Pressed);
}

void LobbyBuildings::Start() {
    for (const Ref<BuildingConfig>& building : Buildings)
        if (building && building->materialCollector)
            building->materialCollector->SetPressedMaterialController(BuildingPressedColor,
                                                                      BuildingPressedTweenDuration);
}

BuildingConfig* LobbyBuildings::GetBuildingConfig(int cfgId) const {
    // Empty entries in the list are skipped, and if two buildings share an id, the first one wins.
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
    // The camera measures y from the bottom and the UI from the top: on a screen 1080 high, a
    // point at y 200 lands at 880.
    return {point.x, Screen::Instance().height - point.y};
}

GATHERED(TextTypes& types) {
    types.AddComponent<BuildingConfig>("BuildingConfig");
    types.AddComponent<LobbyBuildings>("LobbyBuildings");
}
