#include "scenes/scene_table.h"

#include "engine/box_collider.h"
#include "engine/scene/prefab.h"
#include "scenes/lobby_buildings.h"
#include "scenes/lobby_camera_controller.h"
#include "scenes/lobby_scene_view.h"
#include "scenes/scene_cameras.h"
#include "ui/framework/scene_view.h"

void AddSceneComponents() {
    TextTypes& types = TextTypes::Instance();
    types.AddComponent<AutoCameraSwitcher>("AutoCameraSwitcher");
    types.AddComponent<AutoChangeFovByScreenRatio>("AutoChangeFovByScreenRatio");
    types.AddComponent<BoxCollider>("BoxCollider");
    types.AddComponent<BuildingConfig>("BuildingConfig");
    types.AddComponent<BuildingMaterialCollector>("BuildingMaterialCollector");
    types.AddComponent<DestroyOnPlay>("DestroyOnPlay");
    types.AddComponent<LobbyBuildings>("LobbyBuildings");
    types.AddComponent<LobbyCameraController>("LobbyCameraController");
    types.AddComponent<RotateSelf>("RotateSelf");
}

void AddSceneViews(SceneViewManager& manager) {
    manager.AddClass<SceneView>({"Loading"});
    manager.AddClass<LobbySceneView>({"Port"});
}
