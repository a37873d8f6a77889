/*
 * Connects names to classes for scene components, scene loaders and scene views. Components are
 * looked up by the names in scene files, while loaders and views are tagged with the names in
 * SceneViewDefine. The two manager functions add their own entries first and then run the
 * registrations gathered from other source files.
 */
#include "scenes/scene_table.h"

#include "base/gathered.h"
#include "engine/box_collider.h"
#include "engine/round_colliders.h"
#include "engine/scene/prefab.h"
#include "scenes/expedition_items_anchor.h"
#include "scenes/lobby_buildings.h"
#include "scenes/lobby_camera_controller.h"
#include "scenes/lobby_scene_load.h"
#include "scenes/lobby_scene_view.h"
#include "scenes/login_scene_view.h"
#include "scenes/player_select_ship_config.h"
#include "scenes/pvp_scene_controller.h"
#include "scenes/render_to_texture.h"
#include "scenes/scene_cameras.h"
#include "scenes/scene_view_define.h"
#include "scenes/tutorial_scene_loads.h"
#include "ui/framework/scene_view.h"

// The strings have to match the scene files, so renaming a class must not change its string. Some
// classes also register themselves in their own source files, and the names in both places must
// agree.
void AddSceneComponents() {
    TextTypes& types = TextTypes::Instance();
    types.AddComponent<AutoCameraSwitcher>("AutoCameraSwitcher");
    types.AddComponent<AutoChangeFovByScreenRatio>("AutoChangeFovByScreenRatio");
    types.AddComponent<BoxCollider>("BoxCollider");
    types.AddComponent<CapsuleCollider>("CapsuleCollider");
    types.AddComponent<SphereCollider>("SphereCollider");
    types.AddComponent<BuildingConfig>("BuildingConfig");
    types.AddComponent<BuildingMaterialCollector>("BuildingMaterialCollector");
    types.AddComponent<DestroyOnPlay>("DestroyOnPlay");
    types.AddComponent<ExpeditionItemsAnchor>("ExpeditionItemsAnchor");
    types.AddComponent<LobbyBuildings>("LobbyBuildings");
    types.AddComponent<LobbyCameraController>("LobbyCameraController");
    types.AddComponent<PlayerSelectShipConfig>("PlayerSelectShipConfig");
    types.AddComponent<PvpSceneController>("PvpSceneController");
    types.AddComponent<RenderToTextureBase>("RenderToTextureBase");
    types.AddComponent<RotateSelf>("RotateSelf");
}

// SceneLoadManager::Init creates its loaders from these entries, so they must be added before it
// runs. A scene without an entry gets a plain SceneLoadBase from GetSceneLoad.
void AddSceneLoads(SceneLoadManager& manager) {
    manager.AddClass<BattleSceneLoad>({SceneViewDefine::Battle});
    manager.AddClass<LobbySceneLoad>({SceneViewDefine::Lobby});
    manager.AddClass<PlayerSelectShipLoad>({SceneViewDefine::PlayerSelectShip});
    RunGathered(manager);
}

void AddSceneViews(SceneViewManager& manager) {
    // The plain base class is enough here; SceneLoadBase enters this view for the time of the
    // load.
    manager.AddClass<SceneView>({SceneViewDefine::Loading});
    manager.AddClass<LobbySceneView>({SceneViewDefine::Lobby});
    manager.AddClass<LoginSceneView>({.Tag = SceneViewDefine::Login, .IsDefault = true});
    RunGathered(manager);
}
