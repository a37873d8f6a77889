// The port's buildings, each the entrance to a feature. A building lights up while its button is pressed.
#pragma once

#include "engine/render/material.h"
#include "engine/render/renderer.h"
#include "engine/scene/mono_singleton.h"
#include "engine/tween.h"

struct CameraFocusInfo {
    Vector3 Pos{0};
    Quaternion Rot = kNoRotation;
    float Fov = 0;
};

// Renderers that share a material, and the copy that they wear while they are pressed.
struct BuildingMaterialConfig {
    std::shared_ptr<Material> BaseMaterial;
    std::vector<Ref<MeshRenderer>> MeshRenderers;
    FIELDS(BaseMaterial, MeshRenderers)

    std::shared_ptr<Material> pressed;
    Ref<Tween> tween;
};

class BuildingMaterialCollector : public Component {
public:
    std::vector<BuildingMaterialConfig> MaterialConfigs;
    FIELDS(MaterialConfigs)

    void SetPressed(bool pressed, const Color& color, float duration);

private:
    void OnDestroy() override;

    bool mPressed = false;
};

class BuildingConfig : public Component {
public:
    int CfgId = 0;                      // its row in building_entrance
    Ref<SceneObject> CameraFocusPoint;  // where the camera stands to look at it; it may have none
    float CameraFocusFov = 40;
    Ref<SceneObject> UIPoint;  // its button stands here; its own place when not set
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

    BuildingConfig* GetBuildingConfig(int cfgId) const;  // null when there is none
    void UpdateBuildingsScreenPosition();
    Vector2 GetUIScreenPosition(const BuildingConfig& building) const;
};
