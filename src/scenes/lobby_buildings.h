// The port's buildings, each the entrance to a feature.
#pragma once

#include "engine/scene/mono_singleton.h"
#include "scenes/building_materials.h"

struct CameraFocusInfo {
    Vector3 Pos{0};
    Quaternion Rot = kNoRotation;
    float Fov = 0;
};

class BuildingConfig : public Component {
public:
    int CfgId = 0;                      // row id in building_entrance
    Ref<SceneObject> CameraFocusPoint;  // camera position that shows the building; optional
    float CameraFocusFov = 40;
    Ref<SceneObject> UIPoint;  // position of the building's button; if null, the building itself
    Ref<BuildingMaterialCollector> materialCollector;
    FIELDS(CfgId, CameraFocusPoint, CameraFocusFov, UIPoint, materialCollector)

    Vector2 UIScreenPosition{0};  // pixels from the top left, refreshed every frame
    std::optional<CameraFocusInfo> GetCameraFocusInfo() const;

    void AddPressedHighlightEffect();
    void RemovePressedHighlightEffect();

private:
    void Start() override;
};

class LobbyBuildings : public MonoSingleton<LobbyBuildings> {
public:
    std::vector<Ref<BuildingConfig>> Buildings;
    Color BuildingPressedColor{1, 1, 1, 1};
    float BuildingPressedTweenDuration = 0.25f;
    FIELDS(Buildings, BuildingPressedColor, BuildingPressedTweenDuration)

    BuildingConfig* GetBuildingConfig(int cfgId) const;  // null if there is none
    void UpdateBuildingsScreenPosition();
    Vector2 GetUIScreenPosition(const BuildingConfig& building) const;

private:
    void Start() override;
};
